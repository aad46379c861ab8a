/*
 * Plays multiplayer battles in one process and checks who is hurt, what place each player gets and
 * what the windows show. Arena starts a chicken-mode room of three, and its RunFrames feeds empty
 * frames while player commands go straight to the lockstep. The order in the room's list matters:
 * players 2, 3 and Room::uid are fighters 0, 1 and 2, so fighter 2 is the one whose camera and
 * windows are looked at. The Hunt and Story cases build their two-player rooms on GameAtHome
 * directly.
 */
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/buffs/buff_type.h"
#include "actors/hits/damages.h"
#include "actors/run/game_util.h"
#include "core/services/camera_manager.h"
#include "data/tables/gear_tables.h"
#include "data/tables/world_tables.h"
#include "map/drops/drops.h"
#include "map/grid/map_grid.h"
#include "map/level/map_manager.h"
#include "map/rooms/chiken_mode.h"
#include "map/rooms/map_room.h"
#include "net/room_notices.h"
#include "skills/skill_util.h"
#include "tests/net/net_fixture.h"

namespace {
// A battle of three whose frames are all there, and empty.
struct Arena : GameAtHome {
  // With doAllSeeIt false nobody reports ReadyToNext, so the fighters stay forbidden until the
  // test sends it for all three.
  explicit Arena(bool doAllSeeIt = true) : GameAtHome(false) {
    Room::roomInfo = RoomOf(RoomMode::Chicken, {2, 3, Room::uid});
    Room::StartBattle();
    Wait(2);
    for (Ptr<ActorData> player : GameData::actorDatas)
      if (doAllSeeIt) Says(player->uid, InputCode::ReadyToNext);
  }
  static void Says(uint64_t player, int32_t code) { LockStepUtil::CheckLockStepInfo(Command(player, code)); }
  // Files frames in batches up to last - 1 and lets Picture play them. From frame 10 with a count
  // of 40, last is 50: the first batch asks for 10 to 40, and later ones are cut at 49. A pause
  // ends the loop early, so fewer than count frames may run.
  void RunFrames(int count) {
    for (int last = GameLogic::gameLogicFrame + count; GameLogic::gameLogicFrame < last && !GameLogic::isPause;
         Picture())
      RoomNotices::FileFrames(Frames(GameLogic::gameLogicFrame, std::min(GameLogic::gameLogicFrame + 30, last - 1)));
  }
  static Ptr<ActorBase> Fighter(size_t index) { return GameData::actorDatas[index]->actorBase; }
  template <class T>
  static std::vector<Ptr<T>> All() {
    std::vector<Ptr<T>> all;
    for (Ptr<BaseObject> object : GameData::baseObjects)
      if (auto found = As<T>(object)) all.push_back(found);
    return all;
  }
};
}  // namespace

TEST(Arena, ThePoisonHurtsOnlyOutsideAndEndsBeyondTheMiddle) {
  Arena game;
  Ptr<MultPlayerChikenMode> mode = game.All<MultPlayerChikenMode>().at(0);
  MapRoom& room = *mode->mapRoom;
  int places = MapSceneAsset::Load("Multi/" + MapManager::currSceneVo->SceneResName).appointGifts.Count();
  EXPECT_EQ(int(game.All<DropBox>().size()), std::min(ParameterInt("120"), places));
  EXPECT_EQ(ClientData::actorData->itemNum, ParameterUInt("126"));
  EXPECT_EQ(GameData::multChikenRank, 3u);

  mode->chikenWidth = mode->chikenHight = 6;
  // With a width of 6, column 5 is outside and column 6 is the first inside. At the far side the
  // edge mirrors this: of 40 rows, 33 is the last inside and 34, which is 40 - 6, is outside. So
  // only fighter 1 keeps his health.
  LVector2 cells[] = {{5, room.mapSizeY / 2}, {6, room.mapSizeY / 2}, {room.mapSizeX / 2, room.mapSizeY - 6}};
  for (size_t i = 0; i < 3; i++) game.Fighter(i)->SetPosition(MapManager::GetPos(room.LevelCell(cells[i])));
  GameData::gameLogicRunTime = 1;
  mode->UpdateLogic();
  for (size_t i = 0; i < 3; i++) {
    const ActorData& player = *GameData::actorDatas[i];
    EXPECT_EQ(player.maxHp - player.currHp, i == 1 ? 0 : ParameterUInt("124"));
  }

  // The poison must pass the middle of the longer side before the mode is removed. For a map of 40
  // by 30, last is 21, so 15 steps follow the first wait, and the tolerance allows 21 ticks of 33
  // for rounding.
  int last = std::max(room.mapSizeX, room.mapSizeY) / 2 + 1, ticks = 0;
  for (; !mode->isRemove; ticks++) mode->UpdateAction();
  EXPECT_EQ(mode->chikenWidth, last);
  EXPECT_NEAR(ticks * 33, ParameterInt("121") + ParameterInt("122") * (last - 6), 33 * last);
}

TEST(Arena, NobodyIsHurtOrMovesOrUsesHisItemBeforeAllSeeIt) {
  Arena game(false);
  // Really uses an item when the fighter is free, so each call may cost him one. The negated flag
  // counts as 1 or 0: 3 items become 2 when he is free and stay 3 while he is forbidden.
  auto isFree = [&] {
    const ActorData& fighter = *game.Fighter(0)->actorData;
    EXPECT_EQ(fighter.isForbid, fighter.isImmune);
    uint32_t before = fighter.itemNum;
    GameUtil::UseItem(game.Fighter(0), fighter.itemId);
    EXPECT_EQ(fighter.itemNum, before - !fighter.isForbid);
    return !fighter.isForbid;
  };
  game.Says(2, InputCode::ReadyToNext);
  game.Says(Room::uid, InputCode::ReadyToNext);
  game.RunFrames(300);
  game.Fighter(0)->ReduceHpValue(game.Fighter(1), 1'000'000);
  // isFree runs only if he is alive, since the || stops at a true isDead.
  EXPECT_FALSE(game.Fighter(0)->actorData->isDead || isFree());
  EXPECT_EQ(ShownNode("playerNum")->Get<Text>()->text, "Waiting for friends");
  game.Says(3, InputCode::ReadyToNext);
  game.RunFrames(2);
  EXPECT_TRUE(isFree());
  EXPECT_EQ(ShownNode("playerNum")->Get<Text>()->text, "3 still burning");
}

TEST(Arena, WhoLeavesHasHisPlaceAndHisTime) {
  Arena game;
  game.RunFrames(40);
  game.Fighter(1)->actorData->isDead = game.Fighter(1)->actorData->isFalling = true;  // on his rope
  game.Says(3, InputCode::PlayerLeave);
  game.RunFrames(40);
  game.Says(2, InputCode::PlayerLeave);
  // Places are given from the back: the first to leave gets 3, the next 2, and the one who stays
  // 1. Fighter 1 lasted 40 frames, the others 80, hence 1 and 2 whole seconds. The first entry
  // names std::tuple because the braced ones take their type from it.
  for (auto [index, place, seconds] : {std::tuple(2, 1u, 2), {0, 2u, 2}, {1, 3u, 1}}) {
    EXPECT_EQ(GameData::actorDatas[size_t(index)]->multChikenRank, place);
    EXPECT_EQ(GameData::actorDatas[size_t(index)]->surviveTotalTime.ToInt(), seconds);
  }
}

TEST(Arena, TheFallenWatchesHisKillerAndThenSeesEverybodysPlace) {
  Arena game;
  game.RunFrames(5);
  Windows::Open(WindowKey::SettingView);
  game.Fighter(2)->ReduceHpValue(game.Fighter(1), 1'000'000);
  EXPECT_EQ(ShownNode("resultTxt")->Get<Text>()->text, "Lost");
  EXPECT_FALSE(game.Shows(WindowKey::SettingView));
  game.Wait(1.6f);
  EXPECT_EQ(CameraManager::Instance()->targetTransform, game.Fighter(1)->view.Get());
  TapAt(game, ShownNode("exitBtn")->WorldPosition().XY());
  auto label = [](const char* name) { return ShownNode(name)->Get<Text>()->text; };
  // Two labels are joined in each check, so "Place 300:00:00" is "Place 3" followed by a time of
  // "00:00:00". Fighter 0 still lives and has neither place nor time.
  EXPECT_EQ(label("rankTxt:0") + label("surviveTimeValue:0"), "No place yet--:--:--");
  EXPECT_EQ(label("rankTxt:2") + label("surviveTimeValue:2"), "Place 300:00:00");
  EXPECT_EQ(ShownNode("selfObj")->Parent(), ShownNode("rankTxt:2")->Parent());
  game.Fighter(0)->ReduceHpValue(game.Fighter(1), 1'000'000);
  EXPECT_EQ(label("rankTxt:0") + label("rankTxt:1"), "Place 2Place 1") << "he still learns who has won";
  game.Wait(0.3f);
  TapOn(game, "homeBtn");
  EXPECT_TRUE(MapManager::sceneType == SceneType::Home && !Room::roomInfo && !GameData::isMultPlayer);
}

TEST(Arena, AftershocksAndFlashesSpareOnlyWhoMadeThem) {
  constexpr uint32_t dressOfAftershocks = 3001, flash = 106204, earth = 3;
  Arena game;
  game.RunFrames(5);
  // Fighter 2 is the anchor and must be moved last, or the others would be placed from his new
  // position. They end 0, 0.1 and 0.2 along one line, close enough to share a blast.
  for (int i = 0; i < 3; i++)
    game.Fighter(size_t(i))->SetPosition(game.Fighter(2)->logicPosition + LVector2(0, 0.1_lf * i));
  auto hasLost = [&](size_t i) { return game.Fighter(i)->actorData->currHp < game.Fighter(i)->actorData->maxHp; };

  ActorData& striker = *game.Fighter(0)->actorData;
  striker.dressVo = &DressCFG::items[striker.dressId = dressOfAftershocks];
  Damages blow;
  blow.GetOrAdd(earth) = 100;
  // The blow is aimed at fighter 1 alone, so what fighter 2 loses comes from the aftershock. The
  // striker must come out unhurt, and without immunity left on him.
  game.Fighter(1)->ReduceHp(game.Fighter(0), blow, earth, {}, "", "", true);
  EXPECT_TRUE(!hasLost(0) && hasLost(1) && hasLost(2));
  EXPECT_FALSE(striker.isImmune);

  // The camera belongs to fighter 2, who is blinded by the flash of fighter 1: its size halves,
  // then returns once the buff has run out.
  float seen = CameraManager::Instance()->mainCamera->size;
  SkillUtil::TriggerSkill(game.Fighter(1), flash);
  game.RunFrames(20);
  EXPECT_EQ(CameraManager::Instance()->mainCamera->size, seen / 2);
  EXPECT_FALSE(game.Fighter(1)->HasBuffType(BuffType::PlayBlind));
  game.RunFrames(100);
  EXPECT_EQ(CameraManager::Instance()->mainCamera->size, seen);
}

TEST(Hunt, TwoFriendsAtTheExitInTheSameMomentReadTheirResult) {
  GameAtHome game(false);
  Room::roomInfo = RoomOf(RoomMode::BattleBoss, {7, Room::uid});
  Room::StartBattle();
  game.Wait(2);
  for (Ptr<ActorData> friendly : GameData::actorDatas)
    BattleUtil::DoorEnterNext(friendly->actorBase, LevelType::Battle);
  EXPECT_TRUE(game.Shows(WindowKey::LevelResultDetailView));
}

TEST(Story, WhoReadsIsAskedToFollowToo) {
  GameAtHome game(false);
  Room::roomInfo = RoomOf(RoomMode::Story, {7, Room::uid});
  Room::StartBattle();
  game.Wait(2);
  Windows::Open(WindowKey::SettingView);
  BattleUtil::DoorEnterNext(GameData::actorDatas[0]->actorBase, LevelType::Battle);
  game.Wait(0.5f);
  TapOn(game, "readyBtn");
  EXPECT_FALSE(ShownNode("readyBtn"));
  // Clearing the level type by hand takes the place of the level change, and the next picture has
  // to drop the timer.
  GameData::gotoNextLevelType = LevelType::None;  // they have gone on
  game.Picture();
  EXPECT_FALSE(ShownNode("timer"));
}

TEST(Arena, NobodyComesBack) {
  Arena game;
  game.RunFrames(5);
  game.Fighter(0)->ReduceHpValue(game.Fighter(1), 1'000'000);
  // Player 2 is fighter 0, who has just died. Neither the revival nor giving it up may change him:
  // he stays dead and does not become a ghost.
  LockStepUtil::CheckLockStepInfo(Command(2, InputCode::Revive, {GameOldProto::Ads}));
  game.Says(2, InputCode::ReviveGiveUp);
  EXPECT_TRUE(game.Fighter(0)->actorData->isDead);
  EXPECT_FALSE(As<ActorPlayer>(game.Fighter(0))->isGhost);
}

TEST(Arena, WhoseKillerHasFallenTooWatchesASurvivor) {
  Arena game;
  game.RunFrames(5);
  game.Fighter(2)->ReduceHpValue(game.Fighter(1), 1'000'000);
  // The killer dies with no attacker before the wait is over, which leaves fighter 0 as the only
  // one to watch.
  game.Fighter(1)->ReduceHpValue(nullptr, 1'000'000);
  game.Wait(1.6f);
  EXPECT_EQ(CameraManager::Instance()->targetTransform, game.Fighter(0)->view.Get());
}
