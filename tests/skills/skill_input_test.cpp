// From the player's hand to the skill, and from the skill to his hero's figure.
#include <SDL.h>
#include <gtest/gtest.h>

#include "actors/body/actor_data.h"
#include "actors/run/game_util.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/tables/item_tables.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "scene/traps/trap_words.h"
#include "tests/skills/yard.h"
#include "ui/battle/main_ui.h"

namespace {
enum class Device { Finger, Mouse, Keys };  // who plays with the keys aims with the mouse

// What a player has to do for one skill.
struct Trick {
  // Combine taps the elements and then aims with the attack stick, Hold keeps one element's button
  // down, and UseItem pushes the button of the carried item.
  enum How { Combine, Hold, UseItem } how;
  uint32_t skillId;
  List<uint32_t> elements;
  // These are table ids; 0 in the last three means that the trick needs none.
  uint32_t hero = 1, recipe = 0, dress = 0, item = 0;
};

// Gathers the tricks from the tables themselves, so a new combo, recipe, dress or item is tried
// without a change here.
std::vector<Trick> AllTricks() {
  std::vector<Trick> tricks;
  // Combos and recipes share this set: of several ways to one skill only the first is kept.
  // Dresses and items are not checked against it.
  std::set<uint32_t> seen;
  for (const SkillComboVo& row : SkillComboCFG::items)
    if (seen.insert(row.SkillId).second)
      tricks.push_back(
          {row.ComboType ? Trick::Combine : Trick::Hold, row.SkillId, Trap::Numbers(row.Command, ','), row.Career});
  for (const SkillRecipeVo& row : SkillRecipeCFG::items)
    if (seen.insert(row.SkillId).second)
      tricks.push_back({Trick::Combine, row.SkillId, Trap::Numbers(row.Command, ','), 1, row.Id});
  constexpr uint32_t holdsTwice = 3, firstHold = 105200;
  // A dress that holds twice is listed under the plain held skill of its element, so element 3
  // gives 105203. The other dresses name the skill they trigger.
  for (const DressVo& row : DressCFG::items)
    if (row.TriggerSkillType == holdsTwice && row.Element)
      tricks.push_back({Trick::Hold, firstHold + row.Element, {row.Element}, 1, 0, row.Id});
    else if (row.Element) tricks.push_back({Trick::Combine, row.TriggerSkillId, {row.Element}, 1, 0, row.Id});
  // ParamValue has to parse as a number first; dividing by 1000 then keeps the ids from 106000 to
  // 106999.
  for (const ItemVo& row : ItemCFG::items)
    if (uint32_t id = 0; ItemUseCFG::items.Find(row.Id) && ParseField(row.ParamValue, id) && id / 1000 == 106)
      tricks.push_back({Trick::UseItem, id, {1}, 1, 0, 0, row.Id});
  return tricks;
}

// Some skills are over within their frame: only whom they strike can tell of them.
struct Witness : ActorMonster {
  using ActorMonster::ActorMonster;
  using ActorMonster::ReduceHp;
  // Keeps the ids after the skills themselves are gone, until NoteSkills collects them.
  std::set<uint32_t> struckBy;
  void ReduceHp(Ptr<ActorBase> caster, Ptr<SkillData> skill, LVector2 direct, LFloat power) override {
    // Noted before the damage is dealt, which may be the end of him.
    struckBy.insert(skill->Id);
    ActorBase::ReduceHp(caster, skill, direct, power);
  }
};

// A player at the real controls: all that he does reaches the game as the platform's events.
class Player : public Yard {
 public:
  explicit Player(Device device) : Yard(Views::Unseen), device(device) {}
  std::set<uint32_t> cast;  // every skill that was at work
  // Kept by address only to be counted, never followed.
  std::set<SkillAgent*> agents;

  // Sets up a fresh battle with just what the trick needs. The hero's data is written directly, so
  // the order counts: first the data, then the event, then the pictures in which the game takes it
  // in.
  void Prepare(const Trick& trick) {
    Open();
    ActorData& hero = *Hero()->actorData;
    hero.cfgId = trick.hero, hero.elements = trick.elements, hero.goldCoin = 1000;
    if (trick.recipe) hero.equippedRecipes = {&SkillRecipeCFG::items[trick.recipe]};
    // Without a dress of its own a trick gets the plain one, so that no dress adds a skill to the
    // record.
    hero.dressVo = &DressCFG::items[hero.dressId = trick.dress ? trick.dress : plainDress];
    if (trick.item) GameUtil::GetItem(Hero(), trick.item, 1);
    // The elements were changed behind the game's back; this tells its listeners to catch up.
    EventSystem::DispatchEvent(EventType::UpdateElement);
    // Cleared before the waiting, so that the last trick's skills are not counted for this one.
    cast.clear(), agents.clear();
    Watch(40);
  }

  // Presses, waits and lets go. Each Send plays a picture too, so a button is down for one picture
  // more than the number given.
  void Push(Node* button, Key key, int pictures) {
    for (bool down : {true, false}) {
      if (device == Device::Keys)
        Send({.key = {.type = down ? SDL_KEYDOWN : SDL_KEYUP, .keysym = {.scancode = SDL_Scancode(key)}}});
      else Point(down ? TouchPhase::Began : TouchPhase::Ended, button->WorldPosition().XY());
      Watch(down ? pictures : 1);
    }
  }

  void Point(TouchPhase phase, Vec2 place) {
    // The screen's own places start at its centre with y upwards, while the platform counts from
    // the upper left corner with y downwards. The centre (0, 0) becomes (0.5, 0.5), and the top
    // edge gets a y of 0.
    Vec2 share{0.5f + place.x / Screen::Size().x, 0.5f - place.y / Screen::Size().y};
    // A finger event takes shares of the window, a mouse event whole pixels.
    int x = int(share.x * Screen::Pixels().x), y = int(share.y * Screen::Pixels().y);
    bool begins = phase == TouchPhase::Began, moves = phase == TouchPhase::Moved;
    if (device == Device::Finger)
      Send({.tfinger = {.type = begins  ? SDL_FINGERDOWN
                                : moves ? SDL_FINGERMOTION
                                        : SDL_FINGERUP,
                        .x = share.x,
                        .y = share.y}});
    else if (moves) Send({.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = y}});
    else
      Send({.button = {
                .type = begins ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
  }

  void Watch(int pictures) {
    // Looks after each single picture, because a skill may come and go between two longer looks.
    for (int i = 0; i < pictures; i++) Picture(), NoteSkills();
  }

 private:
  static constexpr uint32_t plainDress = 7001;

  void Send(const SDL_Event& event) {
    Picture(event);
    NoteSkills();
  }
  void NoteSkills() {
    // Finds what is at work at this moment; what was over sooner is known only from the witnesses
    // in the next line.
    for (Ptr<SkillAgent> agent : All<SkillAgent>()) cast.insert(agent->skillData->Id), agents.insert(&*agent);
    for (Ptr<Witness> foe : All<Witness>()) cast.merge(foe->struckBy);
  }

  Device device;
};

class EverySkill : public testing::TestWithParam<Device> {};
}  // namespace

TEST_P(EverySkill, IsCastThroughTheControlsWhereItIsAimed) {
  constexpr uint32_t freezingSalt = 106212, dewCharm = 106218;  // neither last nor strike
  Player player(GetParam());
  // Each device starts 40 degrees on from the last, and each trick turns by 67 more. As 67 and 360
  // share no divisor, no direction returns before all 360 have been used.
  int degrees = 40 * int(GetParam());
  std::set<uint32_t> tried;
  for (const Trick& trick : AllTricks()) {
    SCOPED_TRACE("skill " + std::to_string(trick.skillId) + ", dress " + std::to_string(trick.dress));
    tried.insert(trick.skillId);
    player.Prepare(trick);
    MainUI& screen = *MainUI::Instance;
    LVector2 aim = Turned(LVector2::right, degrees += 67);
    // A dress may need a hit. Otherwise a foe stands behind him, whom the aim has to be pulled away from.
    for (LFloat cells : trick.dress ? List<LFloat>{1.5_lf, 3} : List<LFloat>{-2})
      player.Dummy<Witness>(aim.x * cells, aim.y * cells);

    if (trick.how == Trick::UseItem) player.Push(screen.carryItemObj->node, Key::Q, 2);
    else
      for (int i = 0; i < trick.elements.Count(); i++)
        player.Push(screen.skillItems[size_t(i)]->node, Key(int(Key::Number1) + i), trick.how == Trick::Hold ? 26 : 2);
    if (trick.how == Trick::Combine) {
      Vec2 stick = screen.attackJoystick->node->WorldPosition().XY(), pulled = stick + aim.ToVector2() * 70;
      player.Point(TouchPhase::Began, stick);
      player.Point(TouchPhase::Moved, pulled);
      player.Watch(20);
      // The next line follows this pointer, so the test has to stop here if nothing was begun.
      ASSERT_TRUE(player.Hero()->skillBase);
      // Both are of length 1, so a gap of 0.1 is less than six degrees. An aim drawn to the foe
      // behind him would be off by 2.
      EXPECT_LT((player.Hero()->skillBase->endDirect.Normalized() - aim).Magnitude().ToFloat(), 0.1f);
      player.Point(TouchPhase::Ended, pulled);
    }
    // What a dress triggers may take a while to come, so it is given more pictures.
    player.Watch(trick.dress ? 40 : 6);
    // A dress that holds twice shows in the number of agents, as both have the same skill id.
    // Other dresses may add their skill to the one that was cast, so it only has to be among them,
    // while a plain trick must cast its own skill and nothing else.
    if (trick.dress && trick.how == Trick::Hold) EXPECT_EQ(player.agents.size(), 2u);
    else if (trick.dress) EXPECT_TRUE(player.cast.contains(trick.skillId));
    else if (trick.skillId == freezingSalt) EXPECT_TRUE(Yard::All<Witness>()[0]->actorData->isFrozen);
    else if (trick.skillId == dewCharm) EXPECT_TRUE(Yard::All<Witness>().IsEmpty());
    else EXPECT_EQ(player.cast, std::set{trick.skillId});
  }
  for (const DressVo& row : DressCFG::items)
    tried.insert(row.TriggerSkillId);  // who holds twice casts no row of his own
  // A hero's skill that no table leads to fails here, so a new row cannot go untested unnoticed.
  for (const SkillVo& row : SkillCFG::items) EXPECT_TRUE(!Yard::IsOfHeroes(row) || tried.contains(row.Id)) << row.Id;
}
INSTANTIATE_TEST_SUITE_P(SkillInput, EverySkill, testing::Values(Device::Finger, Device::Mouse, Device::Keys));

TEST(SkillInput, AKeyChoosesTheStickAimsAndLettingGoEndsIt) {
  Yard yard(Views::Unseen);
  yard.Open();
  yard.Wait(1);
  // The foe ahead is the nearer, at 4 against 5, which is what the first check depends on.
  Ptr<ActorMonster> ahead = yard.Dummy(4, 0), above = yard.Dummy(0, 5);
  Vec2 stick = MainUI::Instance->attackJoystick->node->WorldPosition().XY();
  auto at = [&](int up) { return std::to_string(int(stick.x)) + " " + std::to_string(int(stick.y) + up) + "\n"; };
  // The key is tapped, the stick is pressed at picture 3 and rests at its centre until 45, is
  // pushed up by 48, and is let go at 110.
  InputScript hand("1 key 1 down\n2 key 1 up\n3 down 1 " + at(0) + "45 move 1 " + at(0) + "48 move 1 " + at(70) +
                   "110 up 1");
  int picture = 0;
  // Goes on from where the last call stopped, up to and including the picture given.
  auto playUntil = [&](int last) {
    while (picture < last) yard.Picture(hand, ++picture);
  };

  playUntil(45);
  EXPECT_GT(Yard::Wounds(ahead), 0u) << "it begins at the nearest";
  EXPECT_EQ(Yard::Wounds(above), 0u);

  // The last picture before the stick is let go, so the wounds above come from turning the skill
  // while it runs.
  playUntil(109);
  EXPECT_GT(Yard::Wounds(above), 0u);

  playUntil(170);
  EXPECT_TRUE(Yard::All<SkillAgent>().IsEmpty());
}

TEST(SkillInput, AKeyTappedWithinOnePictureChoosesAndOneHeldForASecondCasts) {
  Yard yard(Views::Unseen);
  yard.Open();
  const ActorData& hero = *yard.Hero()->actorData;
  // Press and release arrive together, and neither may be lost: the tap still has to choose the
  // element.
  yard.Picture("1 key 1 down\n1 key 1 up");
  yard.Wait(0.5f);
  EXPECT_EQ(ClientData::elements, List<uint32_t>{hero.elements[0]});
  EXPECT_TRUE(Yard::All<SkillAgent>().IsEmpty());

  yard.Picture("1 key 2 down");
  yard.Wait(1.1f);
  yard.Picture("1 key 2 up");
  EXPECT_LT(hero.currMp, hero.maxMp);
  // Holding the second key spends energy but leaves the choice alone, which still has the first
  // element only.
  EXPECT_EQ(ClientData::elements, List<uint32_t>{hero.elements[0]});
}

// The mouse is let go over another window, of which this one never hears.
TEST(SkillInput, WhoTurnsToAnotherWindowHasLetGo) {
  Yard yard(Views::Unseen);
  yard.Open();
  Vec2 stick = MainUI::Instance->moveJoystick->joystick->WorldPosition().XY();
  yard.Picture("1 down 1 " + std::to_string(stick.x) + " " + std::to_string(stick.y));
  yard.Picture("0 down 1 0 0\n1 move 1 " + std::to_string(stick.x + 80) + " " + std::to_string(stick.y));
  yard.Run(5);
  LVector2 place = yard.Hero()->logicPosition;
  EXPECT_GT(place.x, yard.At(0, 0).x);
  // No release is sent for the button, so only the loss of focus can end the walk.
  yard.Picture({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
  yard.Run(3);
  // The place is taken again after three frames, since he may still move a little before he stops.
  place = yard.Hero()->logicPosition;
  yard.Run(10);
  EXPECT_EQ(yard.Hero()->logicPosition, place);
}

TEST(SkillInput, HeWindsUpUntilTheReleaseAndThenStrikes) {
  constexpr uint32_t frostFan = 101005, sledCharge = 103356;
  Yard yard(Views::Unseen);
  for (uint32_t skill : {frostFan, sledCharge}) {
    yard.Open();
    ActorPlayer& hero = *yard.Hero();
    auto pose = [&] { return hero.animationManager->animator[0]->state; };
    hero.actorData->elements = {3, 5, 6};
    hero.StartAttack(skill, 5, 0, 0);
    // Nobody has let go yet, so the pose of winding up has to last through the wait.
    yard.Wait(0.6f);
    EXPECT_EQ(pose(), AnimationName::Skill_Attack1_Ready) << skill;
    // Walking changes the pose but must not end the winding up, which has to return when he stops.
    hero.SetMoveState(true);
    EXPECT_EQ(pose(), AnimationName::HeroSkillAttackMove) << skill;
    hero.SetMoveState(false);
    EXPECT_EQ(pose(), AnimationName::Skill_Attack1_Ready) << skill;
    hero.StopAttack();
    EXPECT_EQ(pose(), AnimationName::Skill_Attack1) << skill;
    yard.Wait(1);
    EXPECT_EQ(pose(), AnimationName::Idle) << skill;
  }
}

TEST(SkillInput, NineLivesShowsTheCatAsLongAsItLasts) {
  Yard yard(Views::Unseen);
  yard.Open();
  ViewFactory::ChangeView(yard.Hero(), Prefab::Instantiate("Prefabs/Avatar/Hero7001", nullptr));
  // A figure can be hidden by its node or by its renderer, so it counts as shown only if both are
  // on.
  auto shows = [&](const char* look) {
    Node* figure = yard.Hero()->view->Child(look);
    return figure->IsActive() && figure->Get<SpriteRenderer>()->isEnabled;
  };
  yard.Press(Yard::Row(107207));
  // Hiding and showing him during the skill must not bring his usual figure back beside the cat.
  yard.Hero()->SetVisible(false, this);
  yard.Hero()->SetVisible(true, this);
  yard.Run(2);
  EXPECT_TRUE(shows("Cat_Sprite") && !shows("Sprite"));
  // Long enough for the skill to run out, after which the two figures have to change places again.
  yard.Run(200);
  EXPECT_TRUE(shows("Sprite") && !shows("Cat_Sprite"));
}
