// What a hero picks up.
#include "actors/body/accessory_type.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/battle_util.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/ghost_soul.h"
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "data/player/local_data.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/tuning.h"

void ActorPlayer::ShowGain(const char* effect, uint32_t num, ShowMsgColorType color) {
  BattleFeedback::Effect(logicPosition, effect);
  // The effect is for everyone, the sound, the message and the money display only for the hero's
  // own player.
  if (!IsLocalPlayer()) return;
  EventSystem::DispatchEvent(EventType::UpdateMoney);
  BattleFeedback::SoundOfKey(Sounds::Coins);
  EventSystem::DispatchEvent(EventType::ShowMoneyMsg, Notice{"+" + std::to_string(num), color});
}

void ActorPlayer::PickUpGoldCoin(uint32_t num) {
  // The rate applies to the found coins alone, and the flat extras of the accessories come on top:
  // 10 coins at a rate of 0.5 with an extra of 2 give 17.
  uint32_t gained = uint32_t((num * (1 + actorData->addCoinNumRate)).ToLong()), heal = 0;
  for (Ptr<const AccessoryVo> worn : actorData->accessorys) {
    if (worn->Type == AccessroyType::AddMoney) gained += ToUInt(worn->Parameter1);
    if (worn->Type == AccessroyType::GetMoneyAddHp) heal += ToUInt(worn->Parameter1);
  }
  AddHp(heal);
  BattleUtil::AddGoldCoin(this, gained);
  ShowGain("Gain_Gold", gained, ShowMsgColorType::Gold);
}

void ActorPlayer::PickUpBlueCoin(uint32_t num) {
  actorData->blueCoin += num;
  ShowGain("Gain_Elem", num, ShowMsgColorType::ElementEnergy);
}

void ActorPlayer::PickUpExp(uint32_t num) {
  // At the highest level, which equals the number of rows, nothing is booked, though the gain is
  // still shown.
  if (actorData->level < PlayerLevelCFG::items.size()) {
    actorData->exp += num;
    // Levels start at 1 and rows at 0. One pickup raises him by one level at most, and RaiseLevel
    // drops the surplus: at 90 of 100, a gain of 30 leaves him one level up with 0.
    if (actorData->exp >= PlayerLevelCFG::items[actorData->level - 1].Exp) RaiseLevel();
    UpdateLevel();
  }
  ShowGain("Gain_Gold", num, ShowMsgColorType::Gold);
}

void ActorPlayer::RaiseLevel() {
  actorData->level++;
  actorData->exp = 0;
  BattleFeedback::Effect(logicPosition, "Env_LevelUp");
  if (IsLocalPlayer()) LocalData::SaveActorLevel();
}

void ActorPlayer::CheckGhost() {
  if (monsterSoulNum < ParameterUInt(Tuning::SoulsToReturn)) return GhostSoul::ShowWayBack(*this);
  // Cleared first, so that his next time as a ghost starts without souls.
  monsterSoulNum = 0;
  BattleUtil::ChangeGhostToActor(this);
}
