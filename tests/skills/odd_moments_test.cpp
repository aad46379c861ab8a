// Every item, syrup, flask and spell of a hero at every odd moment: he pays for the whole of it, or for nothing.
#include <gtest/gtest.h>

#include "actors/body/accessory_type.h"
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "actors/run/game_util.h"
#include "core/contacts/collider2d.h"
#include "core/services/camera_manager.h"
#include "data/tables/item_tables.h"
#include "map/doors/next_level_door.h"
#include "map/drops/drops.h"
#include "monsters/actor_boss.h"
#include "tests/skills/yard.h"

namespace {
// Items and syrups are used by their id, flasks are pressed, spells are cast with their elements.
// Only spells go by a moment's canCast, the others by canUse.
enum class Kind { Item, Syrup, Flask, Spell };

struct Deed {
  Kind kind;
  uint32_t id;                       // an item's, or a skill's
  List<uint32_t> elements;           // that make it
  const SkillRecipeVo* recipe = {};  // that he needs for it

  // The skill behind it, if there is one.
  const SkillVo* Skill() const {
    // An item names its skill in ParamValue; the others are looked up by their own id.
    return SkillCFG::items.Find(kind == Kind::Item ? ToUInt(ItemCFG::items[id].ParamValue) : id);
  }
};

List<uint32_t> ElementsOf(const std::string& command) {
  List<uint32_t> elements;
  for (std::string_view element : Split(command, ',')) elements.Add(ToUInt(element));
  return elements;
}

// A combo without a ComboType is a flask; one with it is a spell, and is taken only if Switch is
// set. Recipes aren't chosen by hero, and keep their row so that FillPurse can equip it. The order
// must be the same in each run, since the shares count through it.
std::vector<Deed> AllDeeds(uint32_t heroId) {
  std::vector<Deed> deeds = {{Kind::Syrup, ItemId::HeartSyrup}, {Kind::Syrup, ItemId::SparkSyrup}};
  for (const ItemVo& item : ItemCFG::items)
    if (item.Type == ItemType::Item) deeds.push_back({Kind::Item, item.Id});
  for (const SkillComboVo& row : SkillComboCFG::items)
    if (row.Career == heroId && (row.Switch || !row.ComboType))
      deeds.push_back({row.ComboType ? Kind::Spell : Kind::Flask, row.SkillId, ElementsOf(row.Command)});
  for (const SkillRecipeVo& row : SkillRecipeCFG::items)
    deeds.push_back({Kind::Spell, row.SkillId, ElementsOf(row.Command), &row});
  return deeds;
}

struct Star : StarMonster {
  using StarMonster::StarMonster;
  void Enter() {
    ShowBossAppear("1", [] {});
  }
};

// A state in which the hero tries a deed. Trial calls come to bring it about, and the two flags
// say what has to work in it.
struct Moment {
  const char* name;
  int frames;            // until it is over
  bool canUse, canCast;  // what he carries, and spells
  void (*come)(Yard& yard);
  bool strikes = false;  // by itself, so nobody can tell what another spell does to his foe
};

void Fall(Yard& yard) {
  // Static, because the hero's list gets its address and outlasts this call.
  static const AccessoryVo rope{.Type = 71, .Group = AccessoryGroup::SpareRope, .Parameter1 = "150"};
  yard.Hero()->actorData->accessorys.Add(&rope);
  yard.Hero()->DropDie(LVector2::zero);
}
void EnterGate(Yard& yard) {
  Ptr<NextLevelDoor> gate = Make<NextLevelDoor>(yard.CurrentRoom());
  gate->SetData(LevelType::Battle, yard.At(-6, 5));
  GameData::isMultPlayer = true;  // or the next level would begin at once
  gate->ColliderEnter(yard.Hero()->m_collider2DBase);
  GameData::isMultPlayer = false;
}
void BecomeGhost(Yard& yard) {
  yard.Hero()->KillActor(nullptr);
  BattleUtil::ChangeActorToGhost(yard.Hero());
}
// As a template it still fits the plain function pointer in Moment, which couldn't carry a buff's
// id.
template <uint32_t buff>
void Carry(Yard& yard) {
  yard.Hero()->AddBuff(nullptr, buff, certainBuffFigure);
}
template <uint32_t spell>
void Vanish(Yard& yard) {
  yard.Cast(Yard::Row(spell), 2);
  // If the spell failed to hide him, the trial would test some other moment.
  EXPECT_TRUE(yard.Hero()->actorData->isHidden);
}

// "At peace" must stay first: its result is the measure for the moments after it.
const Moment moments[] = {
    {"at peace", 60, true, true, [](Yard&) {}},
    {"in a cast", 60, true, true, [](Yard& yard) { yard.Press(Yard::Row(102014)); }},
    {"in a snowball", 200, true, false, Vanish<102035>, true},
    {"in an egg", 90, true, false, Vanish<104219>, true},
    {"between two places", 60, true, true, Vanish<102046>, true},
    {"stunned", 60, true, false, Carry<10801>},
    {"frozen", 90, true, false, Carry<10401>},
    {"in a boss's entrance", 180, true, false, [](Yard& yard) { As<Star>(yard.Dummy<Star>(-7, 0))->Enter(); }},
    {"after a revival", 110, true, true, [](Yard& yard) { yard.Hero()->KillActor(nullptr), yard.Hero()->Revive(); }},
    {"back from a ghost's form", 110, true, true,
     [](Yard& yard) { BecomeGhost(yard), BattleUtil::ChangeGhostToActor(yard.Hero()); }},
    {"falling on a spare rope", 60, false, false, Fall},
    {"dead", 30, false, false, [](Yard& yard) { yard.Hero()->KillActor(nullptr); }},
    {"a ghost", 30, false, false, BecomeGhost},
    {"in a gate", 30, false, false, EnterGate},
};

// Half of everything: he can pay, and gain.
void FillPurse(ActorData& hero, const Deed& deed) {
  // Without this, sparks and health that come back by themselves would count as gifts.
  hero.recoverHp = hero.recoverMp = 0;
  hero.maxMp = 4000;
  hero.currMp = hero.maxMp / 2;
  // A dead hero keeps the health he has, or the purse would undo the moment.
  hero.currHp = hero.isDead ? hero.currHp : hero.maxHp / 2;
  hero.goldCoin = 1000;
  hero.itemId = deed.kind == Kind::Item ? deed.id : 0;
  hero.itemNum = 1;
  hero.elements = deed.elements;
  hero.equippedRecipes = {};
  if (deed.recipe) hero.equippedRecipes = {deed.recipe};
  LRandom::SetSeed(1);  // or he would find other things
}

void Begin(const Deed& deed) {
  if (deed.kind == Kind::Item || deed.kind == Kind::Syrup) return LockStepUtil::UseItem(deed.id);
  if (deed.kind == Kind::Flask) return LockStepUtil::PressSkill(deed.id, deed.elements[0]);
  // Attack takes three elements, so 2, 5 becomes 2, 5, 0.
  List<uint32_t> elements = deed.elements;
  while (elements.Count() < 3) elements.Add(0);
  LockStepUtil::Attack(deed.id, elements[0], elements[1], elements[2]);
}

struct Result {
  std::string paid;  // in the frame in which he acts
  std::set<std::string> given;
};

// One deed at one moment: the constructor brings the moment about, Play acts and watches,
// ExpectNothingLeft looks at what remains. It only refers to the yard and the deed, so both must
// outlive it.
class Trial {
 public:
  Trial(Yard& yard, const Deed& deed, const Moment& moment) : yard(yard), deed(deed) {
    yard.Open();
    // A friend in another room far away, whom the deed must not reach; ExpectNothingLeft checks
    // him.
    Yard::Friend({300, 300}, Make<MapRoom>(RoomType::Normal, 1000, 1000));
    foe = yard.Dummy(deed.Skill() ? Yard::DistanceFor(*deed.Skill()) : 2, 0);
    yard.Run(1);  // at the time 0 nothing is ready
    moment.come(yard);
    // The moment gets three frames to take hold. The purse is filled after them, so what the
    // moment itself has cost isn't counted.
    yard.Run(3);
    FillPurse(Hero(), deed);
  }

  Result Play(int frames) {
    uint32_t sparks = Hero().currMp, health = Hero().currHp;
    Begin(deed);
    yard.Run(1);
    Result result{Paid(sparks), {}};
    // Gains count from what is left after paying: if 300 of 2000 sparks are paid, a rise from 1700
    // to 1750 is a gift.
    sparks = std::min(sparks, Hero().currMp);
    // When the moment's frames are over, it goes on while something of the deed is still about, up
    // to 1200 frames in all.
    for (int frame = 0; frame < frames || (frame < 40 * 30 && !Yard::Leftovers().empty()); frame++) {
      if (frame == heldFrames) LockStepUtil::StopAttack();
      Look(result.given, sparks, health);
      yard.Run(1);
    }
    return result;
  }

  void ExpectNothingLeft() const {
    EXPECT_EQ(Yard::Leftovers(), "");
    for (Ptr<ActorBase> actor : {Ptr<ActorBase>(yard.Hero()), Ptr<ActorBase>(foe)}) Yard::ExpectFree(*actor);
    const ActorData& friendly = *GameData::actorDatas[1];
    EXPECT_TRUE(friendly.currHp == friendly.maxHp && friendly.buffValues.IsEmpty())
        << "it has reached a friend elsewhere";
    Yard::ExpectFree(*friendly.actorBase);
  }

 private:
  static constexpr int heldFrames = 12;
  ActorData& Hero() const { return *yard.Hero()->actorData; }

  // The price in words, so that two moments can be compared as text: 300 sparks and a cooldown
  // give "300 sparks a rest ".
  std::string Paid(uint32_t sparks) const {
    const ActorData& hero = Hero();
    std::string paid;
    if (hero.currMp < sparks) paid += std::to_string(sparks - hero.currMp) + " sparks ";
    if (hero.itemNum < 1) paid += "a charge ";
    if (hero.goldCoin < 1000) paid += std::to_string(1000 - hero.goldCoin) + " buttons ";
    if (hero.itemCD.Get(deed.id) > Now() || hero.attackCdTime > Now()) paid += "a rest ";
    return paid;
  }
  // Called before each frame of Play. The set keeps a gift that was there for a single frame, and
  // counts a lasting one once.
  void Look(std::set<std::string>& given, uint32_t sparks, uint32_t health) const {
    const ActorData& hero = Hero();
    if (Yard::Wounds(foe)) given.insert("a wound");
    if (foe->isRemove) given.insert("another foe");
    for (Ptr<BuffData> buff : foe->actorData->buffValues)
      given.insert("his foe's buff " + std::to_string(buff->buffVo->Id));
    for (Ptr<BuffData> buff : hero.buffValues) given.insert("buff " + std::to_string(buff->buffVo->Id));
    if (hero.currShield) given.insert("a shield of " + std::to_string(hero.currShield));
    if (hero.currHp > health) given.insert("health");
    if (hero.currMp > sparks) given.insert("sparks");
    if (!Yard::All<DropBase>().IsEmpty()) given.insert("a drop");
    // The hero himself is one of them; the far friend is in another room and isn't counted.
    if (yard.CurrentRoom()->allUnits.Get(CampType::Camp1).Count() > 1) given.insert("an ally");
  }

  Yard& yard;
  const Deed& deed;
  Ptr<ActorMonster> foe;
};

class OddMoments : public testing::TestWithParam<int> {
 public:
  // Deeds are dealt out in turn: share 1 gets the numbers 1, 5, 9 and so on. Each share is a test
  // of its own, so they can run side by side.
  static constexpr int shares = 4;
};
}  // namespace

TEST_P(OddMoments, WhatIsPaidIsGiven) {
  Yard yard(Views::None);
  yard.Open();
  int index = 0;
  for (const Deed& deed : AllDeeds(yard.Hero()->actorData->cfgId)) {
    if (index++ % shares != GetParam()) continue;
    Result whole;
    for (const Moment& moment : moments) {
      if (moment.strikes && deed.kind == Kind::Spell) continue;
      SCOPED_TRACE((deed.kind == Kind::Item || deed.kind == Kind::Syrup ? "item " : "skill ") +
                   std::to_string(deed.id) + " " + moment.name);
      Trial trial(yard, deed, moment);
      Result result = trial.Play(moment.frames);
      bool isAtPeace = &moment == moments, can = deed.kind == Kind::Spell ? moment.canCast : moment.canUse;
      if (isAtPeace) whole = result;
      // Where he can act he pays exactly what he pays at peace, otherwise nothing.
      EXPECT_EQ(result.paid, can ? whole.paid : "");
      // This works both ways: a gift seen at peace must come when he can act, and must be missing
      // when he can't. If the moment strikes by itself, the foe's buffs are let pass. Gifts not
      // seen at peace aren't checked.
      for (const std::string& gift : whole.given)
        EXPECT_TRUE(result.given.contains(gift) == can || (moment.strikes && gift.starts_with("his foe's"))) << gift;
      // A deed without price or gift at peace would leave the other moments nothing to compare.
      EXPECT_TRUE(!isAtPeace || (!whole.paid.empty() && !whole.given.empty()));
      if (moment.come != EnterGate) trial.ExpectNothingLeft();
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Deeds, OddMoments, testing::Range(0, OddMoments::shares));

TEST(ComingBack, HeGlowsWhileNothingHurtsHim) {
  Yard yard(Views::Unseen);
  yard.Open();
  for (bool isByGhost : {false, true}) {
    if (isByGhost) BecomeGhost(yard), BattleUtil::ChangeGhostToActor(yard.Hero());
    else yard.Hero()->KillActor(nullptr), yard.Hero()->Revive();
    yard.Run(2);
    Node* glow = yard.Hero()->GetBuffByType(BuffType::Immune)->effect1;
    EXPECT_TRUE(glow && glow->Parent() == yard.Hero()->view.Get()) << isByGhost;
  }
}

TEST(ComingBack, NothingThatDimmedHisSightFollowsHimHome) {
  Yard yard(Views::Unseen);
  WorldCamera& camera = *CameraManager::Instance()->mainCamera;
  // Something hung on the camera changes the first number, a zoom the second.
  auto sight = [&] { return std::pair(camera.node->Children().size(), camera.size); };
  yard.EnterHome();
  auto clear = sight();
  for (uint32_t buff : {11201u, 11602u, 11801u, 60101u}) {
    yard.Open();
    yard.Hero()->AddBuff(nullptr, buff, plainBuffFigure);
    // Shows that the buff does change his sight, or the check at home would prove nothing.
    EXPECT_NE(sight(), clear) << buff;
    yard.EnterHome();
    EXPECT_EQ(sight(), clear) << buff;
  }
}

TEST(ComingBack, WhoHidesInTwoWaysIsSeenAfterBoth) {
  constexpr uint32_t pocketShadow = 17201;
  Yard yard(Views::Unseen);
  yard.Open();
  Ptr<ActorPlayer> other = Yard::Friend(yard.At(1, 0), yard.CurrentRoom());
  auto isSeen = [&] { return other->view->IsActive() || other->headBar->node->IsActive(); };
  // The buff and SetVisible each hide him. One is ended first, and he must stay hidden; then both
  // are ended, the first of them a second time, and he must be seen. Each round leaves him visible
  // for the next.
  for (bool isShadowFirst : {true, false}) {
    other->AddBuff(other, pocketShadow, plainBuffFigure);
    other->ReduceHpValue(nullptr, 1);
    EXPECT_FALSE(isSeen()) << "a blow betrays him";
    // The yard's address stands for the one who hides him, and is given again to end it.
    other->SetVisible(false, &yard);
    isShadowFirst ? other->DeleteBuff(pocketShadow) : other->SetVisible(true, &yard);
    EXPECT_FALSE(isSeen()) << isShadowFirst;
    other->DeleteBuff(pocketShadow), other->SetVisible(true, &yard);
    EXPECT_TRUE(isSeen()) << isShadowFirst;
  }
}

// He would go on with the way that he has left, through every wall.
TEST(ComingBack, WhoIsCalledAwayInFrightStaysWhereHeIsCalled) {
  Yard yard(Views::None);
  yard.Open();
  Ptr<ActorPlayer> hero = yard.Hero();
  hero->movement->MoveTo(yard.At(-6, 0));  // as fear does
  BattleUtil::MoveTeleport(hero, hero->logicPosition, yard.At(5, 0), yard.CurrentRoom());
  // Time enough for the old way to lead him off, if he still had it.
  yard.Run(60);
  EXPECT_EQ(hero->logicPosition, yard.At(5, 0));
}
