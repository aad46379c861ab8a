/*
 * Plays the home scene with the taps, keys and waits a player would cause, and checks what he then
 * sees, owns and pays. A test puts its conditions into the profile, the settings or the tables,
 * calls EnterHome so that the scene is built from them, and then moves the hero with Visit or GoTo
 * and presses buttons by name. What is set before EnterHome shapes the scene; later changes reach
 * it through an event or a call. Figures are found by the Id of their row, and several tests go on
 * through the gate and look at the level behind it.
 */
#include <gtest/gtest.h>

#include "actors/hero/skill_manager.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/tables/text_keys.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/zone.h"
#include "map/grid/path.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "net/services/network_time.h"
#include "net/services/platform_services_manager.h"
#include "scene/home/npc.h"
#include "tests/ui/menu_play.h"
#include "ui/battle/dialogue.h"
#include "ui/battle/main_ui.h"
#include "ui/effects/short_lived.h"
#include "ui/framework/window_manager.h"
#include "ui/world/camera_util.h"
#include "ui/world/title_render.h"

namespace {
// GoogleTest makes a new fixture object for each test, and with it a new game. Static fields such
// as those of PlatformServicesManager are not part of it and would carry over.
class CampTest : public testing::Test {
 protected:
  // The version test leaves its last offer in these statics. A later homecoming in the same
  // process could then open a question its test does not expect.
  void TearDown() override {
    PlatformServicesManager::LastVersion = "0.0.0";
    PlatformServicesManager::ForceUpdate = false;
  }

  // Asked of the current scene on each call, so that no figure of an earlier scene is handed out.
  static std::vector<Npc*> Folk() { return SceneTree::Current()->GetAll<Npc>(); }
  // Null when nobody has this id. Visit uses the result without asking, so it needs an id that is
  // present and has an npc_Base.
  static Npc* Find(uint32_t id) {
    for (Npc* npc : Folk())
      if (npc->npcVo->Id == id) return npc;
    return nullptr;
  }

  // The hero is put there at once and does not walk, so standing somewhere says nothing about
  // whether he could get there. Where that matters, Path::FindPath has to be asked as well.
  void GoTo(LVector2 place) {
    game.Hero()->SetPosition(place);
    game.Run(10);  // who stands there is seen before he is spoken to
  }
  // From half a body away; the heroes stand close together round the fire.
  void Visit(uint32_t id) { GoTo(Find(id)->npc_Base->logicPosition - LVector2(0, id < 2000 ? 0.1_lf : 0.4_lf)); }
  void Press(const std::string& button) { TapOn(game, button); }
  // The visit has to come first, because the button acts on whoever the hero stands beside. No
  // time passes after the press; a test that needs the window to be ready waits for it itself.
  void SpeakTo(uint32_t id) {
    Visit(id);
    Press("dialogBtn");
  }

  RealGame game{Views::Unseen};
};
}  // namespace

TEST_F(CampTest, EverybodyCanBeReachedSpeaksAndOpensHisWindow) {
  using K = WindowKey;
  // Who opens which window at a press of dialogBtn. Those missing here are checked for reach and
  // speech alone, such as 2016, whose button is pickupBtn.
  const std::map<uint32_t, const char*> windows = {
      {1002, K::ActorView},     {2001, K::MultNetView},   {2002, K::ItemView},       {2003, K::DressView},
      {2004, K::SkillView},     {2005, K::ShopView},      {2006, K::SkillTreeView},  {2007, K::RankView},
      {2008, K::StelaInfoView}, {2011, K::PackageView},   {2012, K::StoryLevelView}, {2013, K::RewardOrderView},
      {2014, K::MysteryView},   {2017, K::WeaponCardView}};
  // Without a used key 2012 has no npc_Base, as the test of the keys shows, and Visit would have
  // no place to go to.
  Profile().add_usedworldkeys(50001);
  game.EnterHome();
  // Kept before the first visit, since the visits move the hero; the paths below all begin at his
  // first place.
  LVector2 fire = game.Hero()->logicPosition;
  EXPECT_EQ(Folk().size(), 22u);
  for (Npc* npc : Folk()) {
    uint32_t id = npc->npcVo->Id;
    // The figure of the hero being played: a hero's view and his camp figure are the same node, so
    // there is nobody to visit.
    if (id == 1001) continue;
    Visit(id);
    EXPECT_TRUE(Path::FindPath(fire, game.Hero()->logicPosition)) << id;
    EXPECT_TRUE(ClientData::actorData->actionItem == npc->npc_Base) << id;
    // Whoever has no bubble is done here, before the window table is looked at. An entry there
    // counts only for somebody who speaks.
    if (npc->npcVo->Bubble.empty()) continue;
    const std::string& said = SceneTree::Find<Dialogue>()->dialogueTxt->node->Get<Text>()->text;
    // The line has to occur in the text but need not be all of it, so the dialogue may put
    // something around it.
    EXPECT_NE(said.find(LanguageManager::GetText(npc->npcVo->Bubble)), std::string::npos) << id;
    EXPECT_EQ(SceneTree::Find<Dialogue>()->headIcon->sprite, FindSprite("Texture/BigIcon/" + npc->npcVo->Icon)) << id;
    if (!windows.contains(id)) continue;
    Press("dialogBtn");
    ClientData::UpdateActorData();  // he puts something on
    game.Wait(1);
    EXPECT_TRUE(IsOpen(windows.at(id))) << id;
    EXPECT_FALSE(Dialogue::isShowing) << id;
    Windows::Close(windows.at(id));
  }
  Npc* maren = Find(1002);
  // Visit stops 0.1 from a hero. Here he is addressed from 0.4, the distance used for the others,
  // to show that the short one is owed to the crowd and not to his hearing.
  GoTo(maren->npc_Base->logicPosition - LVector2(0, 0.4_lf));
  EXPECT_TRUE(ClientData::actorData->actionItem == maren->npc_Base) << "heroes hear as far as the others";
}

TEST_F(CampTest, FromHisFirstPlaceStraightUpLeadsIntoTheJar) {
  game.EnterHome();
  game.Run(10);
  EXPECT_FALSE(ClientData::actorData->actionItem) << "a neighbour speaks to him";
  // The key is never released, so the hero keeps walking through the loop below. That ends with
  // the first frame outside Home; after 180 frames without one the last check fails.
  game.Picture("1 key W down");
  for (int i = 0; i < 180 && MapManager::sceneType == SceneType::Home; i++) game.Picture();
  EXPECT_EQ(MapManager::sceneType, SceneType::Level);
}

// The chosen shelf is recognised by the name of the good it shows, which has to be the same after
// the window was closed and opened again.
TEST_F(CampTest, TheShopkeeperOpensTheShelfChosenLast) {
  game.EnterHome();
  SpeakTo(2005);
  // A press right after a window opens may be ignored, as the test of the impatient press shows,
  // so the shelf is chosen a little later.
  game.Wait(0.3f);
  Press("toggles2");
  std::string good = Label("itemName");
  Windows::Close(WindowKey::ShopView);
  game.Wait(0.3f);
  SpeakTo(2005);
  game.Wait(0.3f);
  EXPECT_EQ(Label("itemName"), good);
}

// Hero and camp figure share one node. A change of hero hands nodes over and keeps both, while a
// change of dress replaces the node, and then both owners must point at the new one.
TEST_F(CampTest, AFigureHasTwoOwnersThroughChangesOfHeroAndDress) {
  OwnEverything();
  game.EnterHome();
  // A handle turns false once its node is destroyed, so it can still be asked about a node that
  // may be gone.
  Handle<Node> pip = game.Hero()->view;
  // Counted before the changes: neither a new hero nor a new dress may leave an additional body in
  // the simulation.
  int objects = GameData::baseObjects.Count();
  Visit(1003);
  NetSend::ChangeRole(3);
  game.Run(3);
  EXPECT_TRUE(game.Hero()->view == Find(1003)->node);
  EXPECT_EQ(pip->position, HomePlaceOf(PlayerCFG::items[1]).ToVector3());
  // The figure he stood beside is now himself, so it must no longer be something he can act on.
  EXPECT_FALSE(ClientData::actorData->actionItem);

  Handle<Node> undressed = game.Hero()->view;
  Visit(2003);
  ClientDataUtil::ChangeDress(DressCFG::items[3002], *ClientData::GetActor(3));
  game.Run(3);
  EXPECT_FALSE(undressed);
  EXPECT_TRUE(game.Hero()->view == Find(1003)->node);
  EXPECT_TRUE(game.Hero()->headSkill);
  EXPECT_EQ(GameData::baseObjects.Count(), objects);

  // Taken anew, because the node held before the change of dress no longer exists.
  Handle<Node> bodkin = game.Hero()->view;
  NetSend::ChangeRole(1);
  game.Run(3);
  // The very node from the beginning, handed back, not a new one that looks the same.
  EXPECT_TRUE(game.Hero()->view == pip.Get());
  EXPECT_EQ(bodkin->position, HomePlaceOf(PlayerCFG::items[3]).ToVector3());
}

TEST_F(CampTest, ATrinketGoesAlongIntoADressAndAGlowDoesNotOutliveItsBuff) {
  constexpr uint32_t fireproof = 46301, lessFire = 40601;
  game.EnterHome();
  game.Hero()->Revive();
  // Reviving brings an Immune buff, and effect1 is the node of its glow.
  Handle<Node> glow = game.Hero()->GetBuffByType(BuffType::Immune)->effect1;
  ASSERT_TRUE(glow);
  NetSend::EquipItem(fireproof, 0);
  // No step is run in between, so the glow has to be gone by the time EquipItem returns.
  EXPECT_FALSE(glow);
  Handle<Node> undressed = game.Hero()->view;
  ClientDataUtil::ChangeDress(DressCFG::items[1002], *ClientData::GetActor(1));
  EXPECT_TRUE(!undressed && game.Hero()->view);
  // The trinket's buff is found by its own id. After the change of dress it must exist and still
  // have the hero as its target.
  EXPECT_TRUE(game.Hero()->GetBuffById(lessFire)->target == game.Hero());
}

TEST_F(CampTest, AKeyFindsItsHoleAndBringsTheClimber) {
  // The keys are used in the order they are added: the first talk sets 50003, the second 50001.
  for (uint32_t key : {50003, 50001}) Profile().add_worldkeys(key);
  game.EnterHome();
  EXPECT_FALSE(Find(2012)->npc_Base);
  // Before a key is set the climber's node is there already, but shrunk to nothing and without a
  // body to talk to.
  EXPECT_EQ(Find(2012)->node->scale.x, 0);
  // A title counts only while its alpha is above 0. One that exists with the right text but is
  // faded out does not.
  auto isNamed = [](const std::string& place) {
    auto names = UIRoot::Instance->scene->GetAll<TitleRender>();
    return std::ranges::any_of(names, [&](auto* name) { return name->desc->text == place && name->node->alpha > 0; });
  };
  game.Wait(0.5f);
  EXPECT_TRUE(isNamed("Shop"));
  // Measured from the middle of the screen: with a width of 1280, x has to lie between -640 and
  // 640 to be in sight.
  float gateKeeper = CameraUtil::WorldToScreenPoint(Find(2001)->node->WorldPosition()).x;
  EXPECT_TRUE(isNamed("Play together") && std::abs(gateKeeper) < Screen::Size().x / 2) << "friends look for him";
  EXPECT_FALSE(isNamed("Challenge"));
  EXPECT_FALSE(isNamed("The cork stone")) << "its name would peep out from behind the buttons";
  SpeakTo(2008);
  // Held so that the second key can be shown to leave the same climber standing and not to bring
  // another.
  Ptr<Npc_Base> climber = Find(2012)->npc_Base;
  EXPECT_TRUE(climber);
  game.Wait(0.1f);
  EXPECT_TRUE(isNamed("Challenge"));
  EXPECT_TRUE(isNamed("The cork stone"));
  // 3.3 seconds after the press the cork sits in its hole but no tip is open; at 3.8 seconds it
  // is. The tip must not cover the setting of the cork.
  game.Wait(3.2f);
  EXPECT_TRUE(Find(2008)->node->Child("WorldKey_50003")->IsActive());
  EXPECT_FALSE(Find(2008)->node->Child("WorldKey_50001")->IsActive());
  EXPECT_FALSE(IsOpen(WindowKey::TipShowView));
  game.Wait(0.5f);
  EXPECT_TRUE(IsOpen(WindowKey::TipShowView));
  Windows::Close(WindowKey::TipShowView);
  SpeakTo(2008);
  EXPECT_TRUE(Find(2012)->npc_Base == climber);
  game.Wait(0.6f);
  EXPECT_TRUE(Find(2008)->node->Child("WorldKey_50001")->IsActive()) << "his next one";
}

TEST_F(CampTest, AnImpatientSecondPressIsTheSamePress) {
  // The second press comes 0.3 seconds after the first, and only if the button is still there to
  // be pressed.
  auto pressTwice = [this](uint32_t id) {
    SpeakTo(id);
    game.Wait(0.3f);
    if (ShownNode("dialogBtn")) Press("dialogBtn");
  };
  // One key, so the first press uses it up. If the second counted as a new talk it would open
  // StelaInfoView in the middle of the setting.
  Profile().add_worldkeys(50001);
  game.EnterHome();
  pressTwice(2008);
  game.Wait(1);
  EXPECT_FALSE(IsOpen(WindowKey::StelaInfoView)) << "the first cork is being set";
  game.Wait(3);
  EXPECT_TRUE(IsOpen(WindowKey::TipShowView));
  Windows::Close(WindowKey::TipShowView);

  Profile().set_randomweaponcount(2);
  Visit(2017);
  // Taken before the first tap, while the button is shown. All taps below go to this same point,
  // 20 left of its centre, whatever lies there by then.
  const Vec2 talk = ShownNode("dialogBtn")->WorldPosition().XY() - Vec2{20, 0};
  TapAt(game, talk);
  EXPECT_TRUE(IsOpen(WindowKey::WeaponEquipView));
  // The window just opened has a button under this point. A tap at once must not reach it, while
  // the same tap 0.3 seconds later opens WeaponCardView.
  TapAt(game, talk);
  EXPECT_FALSE(IsOpen(WindowKey::WeaponCardView)) << "its button came under his finger";
  game.Wait(0.3f);
  TapAt(game, talk);
  EXPECT_TRUE(IsOpen(WindowKey::WeaponCardView));
  for (const char* window : {WindowKey::WeaponCardView, WindowKey::WeaponEquipView}) Windows::Close(window);

  // A second press that was merely put off would open the window again within the second after its
  // closing. The second round shows the same for a window that has been open before.
  for (int visit = 1; visit <= 2; visit++) {
    pressTwice(2003);
    game.Wait(0.6f);
    ASSERT_TRUE(IsOpen(WindowKey::DressView)) << visit;
    Windows::Close(WindowKey::DressView);
    game.Wait(1);
    EXPECT_FALSE(IsOpen(WindowKey::DressView)) << visit;
  }
}

TEST_F(CampTest, WhatIsTypedIntoAWindowDoesNothingBehindIt) {
  Profile().add_worldkeys(50001);
  game.EnterHome();
  Visit(2008);
  // Down and up come in separate frames, so a call ends with both keys released and the next one
  // can press them afresh. E speaks to 2008, which uses the key, and 1 chooses an element.
  auto type = [this] {
    game.Picture("1 key E down\n1 key 1 down");
    game.Picture("1 key E up\n1 key 1 up");
  };
  Windows::Open(WindowKey::ModifyNameView);
  type();
  EXPECT_TRUE(Profile().usedworldkeys().empty());
  EXPECT_TRUE(ClientData::elements.IsEmpty());
  Windows::Close(WindowKey::ModifyNameView);
  // The same keys at the same place, now without a window. That they work here shows that the
  // window stopped them before.
  type();
  EXPECT_FALSE(Profile().usedworldkeys().empty());
  EXPECT_FALSE(ClientData::elements.IsEmpty());
}

TEST_F(CampTest, DecorationsHangOnlyInTheirSeason) {
  // Home is built with one table value replaced, and the names of the decorations found are
  // joined. An empty result means that nothing hangs; two at once would give a longer string than
  // any expected below.
  auto hung = [this](const char* key, const char* value) {
    std::string& season = const_cast<ParameterVo&>(ParameterCFG::items[key]).Value;
    std::string usual = std::exchange(season, value);
    game.EnterHome();
    // The table is shared by the whole process, so the usual value returns before anything else
    // reads it.
    season = usual;
    std::string names;
    for (const char* name : {"pumpkin", "fir", "lantern"})
      if (SceneTree::FindNode(name)) names += name;
    return names;
  };
  EXPECT_EQ(hung("240", "1"), "");
  EXPECT_EQ(hung("241", "1"), "pumpkin");
  EXPECT_EQ(hung("242", "1"), "fir");
  // The same row as for the fir, but with 2: the value has to be right, not merely present.
  EXPECT_EQ(hung("242", "2"), "");
  EXPECT_EQ(hung("243", "1"), "lantern");
}

TEST_F(CampTest, BadgesShowWhatIsReadyToBeFetched) {
  using namespace std::chrono_literals;
  // Collects the sprites of the effects within 0.2 of 2002, leaving depth aside. A name is added
  // once for each sprite that shows it, so two equal signs appear twice. Home is entered anew
  // because the signs are to follow the changed profile.
  auto sign = [this] {
    game.EnterHome();
    std::string names;
    for (Node* effect : SceneTree::Current()->Children())
      if (Length((effect->position - Find(2002)->node->WorldPosition()).XY()) < 0.2f)
        for (SpriteRenderer* part : effect->GetAll<SpriteRenderer>())
          for (std::string name : {"Effects/bubble", "Effects/button", "MainTexture/badge"})
            if (part->sprite == FindSprite(name)) names += name + " ";
    return names;
  };
  EXPECT_EQ(sign(), "Effects/bubble ");
  for (auto& slot : *Profile().mutable_unlockingitems()) {
    slot.set_itemid(AccessoryCFG::items.begin()->Id);
    slot.set_deadlinetime(PackTime(NetworkTime::Now() + 1h));
  }
  EXPECT_EQ(sign(), "Effects/button Effects/button ");
  // One slot is an hour past its time and the rest are not. The badge then stands alone, without
  // the buttons of what is still running.
  Profile().mutable_unlockingitems(1)->set_deadlinetime(PackTime(NetworkTime::Now() - 1h));
  EXPECT_EQ(sign(), "MainTexture/badge ");

  constexpr uint32_t parcel = 401;
  Profile().mutable_packagelist(0)->set_itemid(parcel);
  // One point short first, then exactly enough: for a need of 20 the profile holds 19 and the
  // badge is off, then 20 and it is on.
  for (uint32_t missing : {1, 0}) {
    Profile().set_packagepoint(ToUInt(ItemCFG::items[parcel].ParamValue) - missing);
    EventSystem::DispatchEvent(EventType::UpdatePackageSlot);
    EXPECT_EQ(Find(2011)->node->Child("newObj")->IsActive(), missing == 0);
  }
  for (bool isDue : {false, true}) {
    // The time is when the reward falls due, so an hour ahead hides the sign and an hour ago shows
    // it.
    Profile().set_shopadrewardtime(PackTime(NetworkTime::Now() + (isDue ? -1h : 1h)));
    EventSystem::DispatchEvent(EventType::UpdateShopReward);
    EXPECT_EQ(bool(ShownNode("shopRewardObj")), isDue);
  }
}

TEST_F(CampTest, TheTalentKeepersAlarmNeverEndsItself) {
  game.EnterHome();
  Node* keeper = Node::Create("keeper");
  // The alarm carries its DelayDestroy before SetData sees it. Afterwards it must be switched off
  // but still exist.
  Handle<Node> alarm = Node::Create("NewAlarm", keeper);
  alarm->Add<DelayDestroy>();
  Make<Npc_Talent>()->SetData(keeper, NpcCFG::items[2006], 0.2_lf, 0, {});
  game.Wait(0.1f);
  ASSERT_TRUE(alarm);
  EXPECT_FALSE(alarm->IsActive());
}

TEST_F(CampTest, TheThirdHomecomingAsksForARatingOnce) {
  FileUtils::SaveData("store_address = https://store.invalid/game", "settings.txt");
  // Nothing here closes the window of the third visit, so the fourth also shows that it is not
  // carried into the new scene.
  for (int visit = 1; visit <= 5; visit++) {
    game.EnterHome(false);
    EXPECT_EQ(IsOpen(WindowKey::GameScoreView), visit == 3) << visit;
  }
}

TEST_F(CampTest, TheDailyGiftIsGivenOnce) {
  game.EnterHome();
  game.Wait(1.1f);
  uint32_t diamonds = LocalData::Diamond();
  // Made while the button is still there, so that it can be fired after the button has gone, like
  // a second tap that arrives late. The gift must then still come to 10 diamonds, not 20.
  Operation pressAgain(ShownNode("dailyBtn"), "OpenDailySign");
  Press("dailyBtn");
  EXPECT_TRUE(IsOpen(WindowKey::ItemRewardView));
  EXPECT_FALSE(ShownNode("dailyBtn"));
  pressAgain();
  EXPECT_EQ(LocalData::Diamond(), diamonds + 10);
}

TEST_F(CampTest, AnElementToTryStaysThere) {
  game.EnterHome();
  Visit(2016);
  Press("pickupBtn");
  game.Run(3);
  // 2016 gives element 4, which takes the free third place behind 1 and 2.
  EXPECT_EQ(game.Hero()->actorData->elements.Entries(), (std::vector<uint32_t>{1, 2, 4}));

  // Now all three places are taken, so the next pickup has to ask. The list is written directly,
  // and the event tells the display about it.
  game.Hero()->actorData->elements = {1, 2, 3};
  EventSystem::DispatchEvent(EventType::UpdateElement);
  Press("pickupBtn");
  game.Run(3);
  EXPECT_TRUE(ShownNode("replaceObj"));
  Press("elementNormal");
  game.Run(3);
  // The first flask was pressed, so 4 takes the place of 1 and the others stay where they are.
  EXPECT_EQ(game.Hero()->actorData->elements.Entries(), (std::vector<uint32_t>{4, 2, 3}));
  EXPECT_FALSE(ShownNode("replaceObj")) << "he has answered";

  GoTo({9.1_lf, 9.6_lf});
  game.Picture("1 key W down");
  game.Wait(1);
  ASSERT_EQ(MapManager::sceneType, SceneType::Level);
  // The run begins with the hero's own 1 and 2. Neither the 4 he tried nor the 3 from above goes
  // with him.
  EXPECT_EQ(game.Hero()->actorData->elements.Entries(), (std::vector<uint32_t>{1, 2}));
}

TEST_F(CampTest, AChangeOfGearTakesAnElementToTryAndItsFlask) {
  // Asks for the shown flasks by index until one is missing: with 0, 1 and 2 present it returns 3.
  auto flasks = [] {
    int count = 0;
    while (ShownNode("elementNormal", count)) count++;
    return count;
  };
  game.EnterHome();
  // Each round has to begin with three flasks again, which needs the element of the round before
  // to have been taken away.
  for (bool isTrinket : {true, false}) {
    Visit(2016);
    Press("pickupBtn");
    game.Run(3);
    ASSERT_EQ(flasks(), 3);
    // Chosen on purpose, so that the change of gear has a choice to clear as well.
    SkillManager::AddElement(4);
    if (isTrinket) NetSend::EquipItem(46301, 0);
    else NetSend::AddTalentTree(*ClientData::actorData->actor->mutable_actortalent(), 1);
    EXPECT_EQ(flasks(), game.Hero()->actorData->elements.Count());
    EXPECT_TRUE(ClientData::elements.IsEmpty()) << "nor is it chosen";
  }
}

TEST_F(CampTest, AFlaskThatIsTakenBackWhileHeldIsHeldNoLonger) {
  game.EnterHome();
  // A cast is recognised by its cost: the mana is lower at the end than at the beginning.
  auto hasCast = [this](float seconds) {
    LFloat before = game.Hero()->actorData->currMp;
    game.Wait(seconds);
    return game.Hero()->actorData->currMp < before;
  };
  auto takeLightning = [this] {
    Visit(2016);
    Press("pickupBtn");
  };
  takeLightning();
  game.Run(3);
  game.Picture("1 key 3 down");
  // The flask goes while its key is down, so the release that follows finds no flask to report to.
  // The hold must have ended with the flask.
  NetSend::EquipItem(46301, 0);
  game.Picture("1 key 3 up");
  game.Wait(0.5f);
  takeLightning();
  EXPECT_FALSE(hasCast(0.5f)) << "by itself";
  // Pressed anew, the flask does cast, so the quiet before was not for want of mana or of a flask.
  game.Picture("1 key 3 down");
  EXPECT_TRUE(hasCast(0.5f));
  game.Picture("1 key 3 up");
}

TEST_F(CampTest, OnlyThePlayedHeroStartsARun) {
  game.EnterHome();
  // A body on the exit itself, which has the steps of GoTo to set off the gate. Nothing may happen
  // until the hero walks in.
  Node* visitor = Node::Create("visitor", SceneTree::FindNode("Exit")->position);
  AddBody(*visitor);
  GoTo({9.1_lf, 9.6_lf});
  ASSERT_EQ(MapManager::sceneType, SceneType::Home);
  game.Picture("1 key W down");
  game.Wait(1);
  EXPECT_EQ(MapManager::sceneType, SceneType::Level);
}

TEST_F(CampTest, WhoHoldsAKeyOrTheStickThroughTheGateWalksOn) {
  for (const char* hand : {"key W", "thumb"}) {
    const bool isThumb = hand[0] == 't';
    game.EnterHome();
    GoTo({9.1_lf, 9.6_lf});
    game.Picture(isThumb ? "1 down 1 -400 -150" : "1 key W down");
    // The thumb goes from -150 to -100, so the stick is pushed upwards, the direction that W
    // gives.
    if (isThumb) game.Picture("0 down 1 -400 -150\n1 move 1 -400 -100");
    // Nothing is pressed anew during these seconds; the walking in the level can come only from
    // the hold begun at home.
    game.Wait(3);
    ASSERT_EQ(MapManager::sceneType, SceneType::Level) << hand;
    EXPECT_TRUE(game.Hero()->actorData->moveState) << hand;
    EXPECT_GT(game.Hero()->actorData->moveDirect.y, 0) << hand;
    game.Picture(isThumb ? "1 up 1" : "1 key W up");
    game.Wait(1);
    EXPECT_FALSE(game.Hero()->actorData->moveState) << hand;
  }
}

TEST_F(CampTest, ANewerVersionIsOfferedOnceUnlessItIsForced) {
  struct {
    const char *published, *website;
    bool isForced, isAsked;
  } visits[] = {{"soon", "", true, false}, {"0.9.9", "", true, false}, {"1.10", "", true, true},
                {"1.10", "", true, false}, {"1.11", "", false, true},  {"1.11", "https://localhost", true, true}};
  for (auto [published, website, isForced, isAsked] : visits) {
    FileUtils::SaveData(std::string("website_address = ") + website, "settings.txt");
    PlatformServicesManager::LastVersion = published;
    PlatformServicesManager::ForceUpdate = isForced;
    // Makes each homecoming the first of a day; EnterHome has to write the time even when it asks
    // about the version.
    Profile().set_loginlasttime(0);
    game.EnterHome();
    EXPECT_NE(Profile().loginlasttime(), 0) << "the day begins behind the question too";
    EXPECT_EQ(IsOpen(WindowKey::MakeSureView), isAsked) << published;
    // The question can be declined unless the update is forced and there is an address to get it
    // from. Forced without an address, as in the third row, still shows the button.
    EXPECT_EQ(bool(ShownNode("cancelBtn")), isAsked && !(isForced && *website)) << published;
  }
  // A homecoming that ends in the question is not counted: the first, second and fourth visits
  // were not asked, which makes 3.
  EXPECT_EQ(Profile().pingjiacount(), 3u);  // whoever has declined it is at home as ever
}

TEST_F(CampTest, WithoutTheTimeTheBoardsKeeperSaysSo) {
  // Static because the handler is a plain function pointer, made by the plus sign, and such a
  // lambda can capture nothing.
  static std::string said;
  EventHandler hear(+[](const EventData& event) { said = event.data.Get<Notice>().text; });
  EventSystem::AddEvent(EventType::ShowMsg, hear);
  game.EnterHome();
  // Taken away after home is built, so that the talk alone has to cope with the missing time.
  NetworkTime::isGetServerTime = false;
  SpeakTo(2007);
  EXPECT_EQ(said, LanguageManager::GetText(Texts::CouldNotLoad));
  EXPECT_FALSE(Windows::IsAnyOpen());
  EventSystem::RemoveEvent(EventType::ShowMsg, hear);
}

TEST_F(CampTest, FrequentGuestsAreOfferedTheWheelOrNothing) {
  // Past the third homecoming, so the question for a rating does not come in between.
  Profile().set_pingjiacount(5);
  game.Wait(3);  // an advert is ready
  game.EnterHome(false);
  EXPECT_FALSE(Windows::IsAnyOpen());
  // With no window open there is nothing to close, so the hero must be free to move.
  EXPECT_FALSE(ClientData::actorData->isForbid);
  Profile().set_adscount(1);
  LocalData::SetDiamond(49);
  game.EnterHome(false);
  EXPECT_TRUE(IsOpen(WindowKey::TurnRewardView));
}

TEST_F(CampTest, StayingCostsNoMemory) {
  auto nodes = [] {
    int count = 0;
    for (Node* root : {SceneTree::Permanent(), SceneTree::Current()}) root->Visit([&](Node*) { count++; });
    return count;
  };
  auto stroll = [this] {
    // Ends where it began, with 2002, and the wait lets what the visits set off run out, so that
    // the state after one stroll can be compared with that after another.
    for (uint32_t id : {2002, 1004, 2008, 2002}) Visit(id);
    game.Wait(6);
  };
  Profile().set_randomweaponcount(2);
  game.EnterHome();
  // One stroll before the measuring, so that what is made at first use is already counted. Ten
  // more must then leave both numbers exactly as they were.
  stroll();
  auto before = std::pair(nodes(), BattleMemory::UsedBytes());
  for (int i = 0; i < 10; i++) stroll();
  EXPECT_EQ(std::pair(nodes(), BattleMemory::UsedBytes()), before);
}

TEST_F(CampTest, TheBossHuntOpensEverySixHoursForAQuarter) {
  game.EnterHome();
  Node* button = MainUI::Instance->node->FindDeep("battleBossBtn");
  auto shownAt = [&](int hour, int minute, int second) {
    std::tm local{.tm_sec = second, .tm_min = minute, .tm_hour = hour, .tm_mday = 9, .tm_year = 131, .tm_isdst = -1};
    // The clock is set to the same moment before each frame, so it stands still while the display
    // has 70 frames to catch up.
    for (int i = 0; i < 70; i++) {
      NetworkTime::Sync(std::chrono::sys_seconds(std::chrono::seconds(std::mktime(&local))));
      game.Picture();
    }
    return button->GetInChildren<Text>()->text;
  };
  // Half a minute before six. At 6:15:00 the quarter is over and the next opening is at twelve,
  // hence 05:45:00; 6:14:59 is still within it.
  EXPECT_EQ(shownAt(5, 59, 30), "00:00:30");
  EXPECT_EQ(shownAt(6, 15, 0), "05:45:00");
  // Called directly, without regard to how the button looks, so the refusal has to come from the
  // operation itself.
  Operation(button, "EnterBattleBoss")();
  EXPECT_EQ(MapManager::sceneType, SceneType::Home);
  EXPECT_EQ(shownAt(6, 14, 59), LanguageManager::GetText(Texts::BossHuntIsOpen));
  Operation(button, "EnterBattleBoss")();
  EXPECT_EQ(MapManager::sceneType, SceneType::Boss);
}
