// What the battle screen shows only in battles with others.
#include "actors/body/actor_data.h"
#include "actors/body/view_factory.h"
#include "actors/commands/lock_step_util.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "data/tables/tuning.h"
#include "engine/time.h"
#include "map/level/map_manager.h"
#include "net/room.h"
#include "ui/menus/menu.h"

// A friend has taken an exit: the others follow when all are ready, or when the time is up.
class MultReadyToNext : public Hearing<> {
 public:
  // The panel starts hidden. It comes up through OnChooseNextDoor or Ready, and both go through
  // Show.
  void OnShown() override {
    main->SetActive(false);
    readyTxt->ShowKey(Texts::Ready);
    heard.Add(EventType::ChooseNextDoor, {this, &MultReadyToNext::OnChooseNextDoor});
  }

  void Update() override {
    // The panel may stay up only while the room is fighting and a next level has been chosen. In
    // any other frame Update hides it, whatever Show did before.
    bool isDecided = Room::IsFighting() && GameData::gotoNextLevelType != LevelType::None;
    if (!isDecided) main->SetActive(false);
    // The cast cuts off the fraction: 2.9 seconds left reads 2, and the last second reads 0.
    if (isOpen && Time::now < readyTime) timer->text = std::to_string(int(readyTime - Time::now));
  }

  // The isOpen flag falls before the text is cleared, or Update would write the remaining seconds
  // back in the next frame. Show gets a plain true instead of reading isReadyToNext, so the panel
  // changes at once, whenever that flag is set.
  void Ready() {
    LockStepUtil::ReadyToNext();
    isOpen = false;
    timer->text.clear();
    Show(true);
  }

  FIELDS(main, timer, desc, readyTxt, readyBtn)
  OPERATIONS(Ready)

 private:
  void OnChooseNextDoor() {
    isOpen = true;
    // The tuning value is in milliseconds. Dividing by 1000.0 and not 1000 keeps the fraction:
    // 2500 would give 2.5 seconds.
    readyTime = Time::now + ParameterUInt(Tuning::ExitWait) / 1000.0;
    Show(ClientData::actorData->isReadyToNext);
  }

  void Show(bool isReady) {
    main->SetActive(true);
    readyBtn->SetActive(!isReady);
    desc->ShowKey(isReady ? Texts::ReadyWaitingForOthers : Texts::FriendThroughTheGate);
  }

  Handle<Node> main, readyBtn;
  Handle<Text> timer, desc, readyTxt;
  double readyTime = 0;  // engine time
  bool isOpen = false;   // the countdown runs
};
COMPONENT(MultReadyToNext);

// How many are left in the arena, once all see it.
class MultRoomPlayer : public Hearing<> {
 public:
  void OnShown() override {
    UpdatePlayer();
    main->SetActive(MapManager::sceneType == SceneType::MultBattle);
    heard.Add(EventType::UpdateRoomPlayer, {this, &MultRoomPlayer::UpdatePlayer});
  }

  FIELDS(main, playerNum)

 private:
  void UpdatePlayer() {
    // Leavers count for neither number. Of four players, with one gone and one at 0 health, two
    // are alive. The fallen one still counts as unseeing until he is ready.
    int alive = 0, unseeing = 0;
    for (Ptr<ActorData> player : GameData::actorDatas) {
      alive += !player->isLeave && player->currHp > 0;
      unseeing += !player->isLeave && !player->isReadyToNext;
    }
    // One unready player is enough for the waiting text. The number shown is at least 1, even when
    // nobody has health left.
    playerNum->text = unseeing ? Say(Texts::WaitingForFriends) : Say(Texts::StillBurning, {std::max(alive, 1)});
  }

  Handle<Node> main;
  Handle<Text> playerNum;
};
COMPONENT(MultRoomPlayer);

// How a friend is, who may be in another room.
class FriendState : public Component {
 public:
  void Show(const ActorData& player) {
    constexpr Color well{0.718f, 0.608f, 0.961f, 1}, inPeril{1, 0.29f, 0.235f, 1};
    bool hasFallen = player.HasFallen();
    Menu::ShowIcon(ring, ViewFactory::RoleTag(player), "MainTexture2");
    playerName->text = player.nickName;
    bar->SetActive(!hasFallen);
    fallen->SetActive(hasFallen);
    // The divisor is at least 1, so a maximum of 0 gives an empty bar and no division by zero.
    health->fillAmount = float(player.currHp) / float(std::max(player.maxHp, 1u));
    // The quarter is a whole-number division: with a maximum of 10 the limit is 2, so 2 is in
    // peril and 3 is well.
    health->color = player.currHp <= player.maxHp / 4 ? inPeril : well;
  }

  FIELDS(ring, playerName, bar, health, fallen)

 private:
  Handle<Text> playerName;
  Handle<Node> bar, fallen;
  Handle<Image> ring, health;
};
COMPONENT(FriendState);

class FriendStates : public Component {
 public:
  void Update() override {
    std::vector<Ptr<ActorData>> friends;
    bool isGateTaken = GameData::gotoNextLevelType != LevelType::None;  // its panel stands here
    if (GameData::isMultPlayer && MapManager::sceneType != SceneType::MultBattle && !isGateTaken)
      for (Ptr<ActorData> player : GameData::actorDatas)
        if (player != ClientData::actorData && !player->isLeave) friends.push_back(player);
    // An empty list is handed on too. Returning early would leave the cells as the last frame
    // filled them.
    Menu::FillFixed(states, friends, [](FriendState& state, Ptr<ActorData> player) { state.Show(*player); });
  }

  FIELDS(states)

 private:
  std::vector<Handle<FriendState>> states;
};
COMPONENT(FriendStates);
