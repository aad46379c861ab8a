// What a monster leaves behind.
#include "actors/body/battle_util.h"
#include "actors/body/heroes.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/ghost_soul.h"
#include "actors/hits/damage_math.h"
#include "actors/run/drop_util.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/simulation/constants.h"
#include "core/simulation/game_data.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/item_tables.h"
#include "map/drops/drops.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "monsters/actor_boss.h"
#include "net/room.h"
#include "skills/skill_util.h"

namespace {
constexpr LFloat lyingTime = 2;           // seconds
constexpr int orderTokenChance = 50;      // of 10,000
// Orders 1 to 199 are served by DropLoot, those from 200 up by ActorBoss::Die.
constexpr uint32_t firstBossOffer = 200;  // the orders below ask for a world's goods

bool IsWholeRun() {
  bool isAlone =
      !GameData::isMultPlayer && LocalData::battleData && LocalData::battleData->gamemode() == GameOldProto::Pass;
  return isAlone || Room::roomMode == RoomMode::Story;
}

// Callers take 0 for no order. Any other value also proves that userData is there, which
// DropForOffer relies on.
uint32_t OfferInHand() {
  return GameData::isMultPlayer || !LocalData::userData ? 0 : LocalData::userData->rewardoffertaskid();
}

// Whoever stands nearest would draw them all to himself. Potions he may.
void ShareHeaps() {
  List<Ptr<ActorPlayer>> standing;
  ForEachHero([&](ActorBase& hero) {
    if (!hero.actorData->isDead) standing.Add(As<ActorPlayer>(&hero));
  });
  // With nobody alive the heaps stay without an owner, and the modulo below is spared a zero.
  if (standing.IsEmpty()) return;
  // A random start keeps the odd heap from going to the same hero each time: with three heroes and
  // a turn of 1, the owners run 1, 2, 0, 1.
  int turn = LRandom::Range(0, standing.Count());
  for (Ptr<BaseObject> object : GameData::baseObjects)
    if (Ptr<DropChip> heap = As<DropChip>(object); heap && !heap->ownerPlayer && !As<DropH2E>(object))
      heap->ownerPlayer = standing[turn++ % standing.Count()];
}
}  // namespace

void ActorMonster::Die() {
  if (HasBuffType(BuffType::EightClawsSpirit)) {
    bool isRigid = HasBuffType(BuffType::Frozen) || HasBuffType(BuffType::Petrified);
    EventSystem::DispatchEvent(isRigid ? EventType::EightClawsDie : EventType::EightClawsOut, Ptr<ActorBase>(this));
  }
  ActorBase::Die();
  DelayDo(lyingTime, [this] { Kill(); });
  BattleUtil::CheckLevelResult(this);
  if (headBar) headBar->SetBarVisible(false);  // the last hit's number still rises
  // Summoned monsters leave no soul, experience or loot, but their DeadSkill and the event below
  // still come.
  if (!actorData->isCallActor) {
    if (Room::roomMode == RoomMode::Story) Make<GhostSoul>(actorData->mapRoom)->SetData(logicPosition);
    DropExperience();
    DropLoot();
  }
  if (const SkillVo* lastWord = SkillCFG::items.Find(actorData->cfgVo->DeadSkill))
    SkillUtil::UseSkill(this, Make<SkillData>(*lastWord), SkillUtil::instantly);
  EventSystem::DispatchEvent(EventType::KillRoomMonster);
}

void ActorMonster::DropExperience() {
  if (MapManager::sceneType == SceneType::Home || !IsWholeRun()) return;
  // The division drops the rest: MaxHp 250 gives 2.
  uint32_t amount = actorData->cfgVo->MaxHp / 100, level = MapManager::currLevel;
  // The chance grows with the level: 4000 of 10,000 at level 3, and the full 10,000 at level 9.
  if (Happens(level * 1000 + 1000)) amount += LRandom::Range(1u, level);
  DropUtil::CreateDropItem(ItemId::Experience, amount, logicPosition, actorData->mapRoom);
}

void ActorMonster::DropLoot() {
  // A row in the table of the current mode replaces the monster's own Drop, and further down it
  // also rules out the token and the order's goods.
  const DropBossVo* hoard = (IsWholeRun() ? DropBossCFG::items : DropHuntCFG::items).Find(actorData->cfgId);
  const std::string& drops = hoard ? hoard->Reward : actorData->cfgVo->Drop;
  if (drops.empty()) return;
  for (std::string_view id : Split(drops, '|'))
    DropUtil::RandomDrop(ToUInt(id), logicPosition, false, actorData->mapRoom);
  // Comes after the draws, since it deals out heaps that already lie in baseObjects.
  if (Room::roomMode == RoomMode::BattleBoss) ShareHeaps();
  if (hoard) return;
  if (Happens(orderTokenChance)) DropUtil::CreateDropItem(ItemId::OrderToken, 1, logicPosition, actorData->mapRoom);
  if (OfferInHand() != 0 && OfferInHand() < firstBossOffer) DropForOffer(MapManager::currWorld);
}

// The goods of the player's order, if it names this world or boss. Every kill without them raises the chance.
void ActorMonster::DropForOffer(uint32_t taskValueId) {
  const RewardOfferVo& offer = RewardOfferCFG::items[OfferInHand()];
  // For orders below 200 the caller passes the world, for the others the boss's Id.
  if (offer.TaskValueId != taskValueId) return;
  GameOldProto::UserData& profile = *LocalData::userData;
  bool isFound = Happens(profile.rewardoffertaskrate());
  // The roll above used the old rate. With a BaseRate of 500 and a KillAddRate of 100, misses lead
  // to 600 and 700, and a find goes back to 500.
  profile.set_rewardoffertaskrate(isFound ? offer.BaseRate : profile.rewardoffertaskrate() + offer.KillAddRate);
  if (isFound) DropUtil::CreateDropItem(offer.ItemId, 1, logicPosition, actorData->mapRoom);
}

void ActorBoss::Die() {
  StarMonster::Die();
  if (mood) mood->Destroy();
  // Stands outside DropLoot, whose early returns therefore can't hold these goods back.
  if (LeavesGoods() && OfferInHand() >= firstBossOffer) DropForOffer(actorData->cfgVo->Id);
}
