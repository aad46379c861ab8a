// One player's game as a program of its own, in real time, for tests of several. Each line on its input is an order or
// a question, and gets one line as its answer. It ends with its input.
#include <poll.h>

#include <iostream>
#include <thread>

#include "actors/body/actor_factory.h"
#include "actors/body/battle_codes.h"
#include "actors/body/battle_util.h"
#include "actors/commands/lock_step_util.h"
#include "actors/commands/player_control.h"
#include "actors/hero/skill_manager.h"
#include "core/services/event_contents.h"
#include "core/services/event_type.h"
#include "core/simulation/game_data.h"
#include "core/simulation/game_logic.h"
#include "core/simulation/state_hash.h"
#include "data/player/battle_prices.h"
#include "data/tables/cells.h"
#include "data/tables/string_util.h"
#include "data/tables/text_keys.h"
#include "engine/app.h"
#include "engine/input.h"
#include "engine/storage/files.h"
#include "engine/ui/input_field.h"
#include "map/level/level_state.h"
#include "map/level/map_manager.h"
#include "map/rooms/map_room.h"
#include "net/lan/lan_client.h"
#include "net/online/network_client.h"
#include "net/online/network_helper.h"
#include "net/room.h"
#include "tests/net/meet_shop.h"
#include "tests/net/own_network.h"
#include "tests/net/phone_orders.h"
#include "tests/pilot/other_phone.h"
#include "tests/pilot/pilot.h"
#include "tests/pilot/profiles.h"
#include "tests/ui/menu_play.h"
#include "ui/framework/window_manager.h"
#include "ui/home/movement_mulit.h"
#include "ui/windows/loading.h"
#include "ui/windows/make_sure_view.h"

namespace {
using Clock = std::chrono::steady_clock;

std::string Spelt(auto value) { return std::to_string(value); }

// The cast cuts off the fraction, so small differences within a column don't show.
std::string ColumnOf(const Node& figure) { return Spelt(int(figure.position.x / MapManager::textSize.ToFloat())); }

// Serves as a blow and, in NoteFrame, as the healing after each frame.
constexpr uint32_t deadly = 10'000'000;

void Obey(Fate fate, ActorData& player) {
  if (fate == Fate::Fall && !player.isDead) {
    // Immunity goes first, for it could swallow the blows. There are up to three of them, and none
    // after he is dead.
    player.isImmune.Clear();
    for (int tries = 0; tries < 3 && !player.isDead; tries++) player.actorBase->ReduceHpValue(nullptr, deadly);
  } else if (fate == Fate::TakeExit) {
    BattleUtil::DoorEnterNext(player.actorBase, LevelType::Battle);
  } else if (fate == Fate::MeetAltar || fate == Fate::MeetMarket) {
    MeetShop(fate == Fate::MeetAltar ? "altar" : "market", player);
  } else if (fate == Fate::SeeMonsterDie) {
    ActorFactory::CreateActor(1001, player.actorBase->logicPosition, CampType::Monster, player.mapRoom)
        ->ReduceHpValue(nullptr, deadly);
  } else if (fate == Fate::FindEssence) {
    BattleUtil::AddBlueCoin(player.actorBase, 1);
  } else if (fate == Fate::WinRun) {
    // The run is put at its last level before the count of sublevels is asked for, then at the
    // last of those, so that the door leads out of the run.
    MapManager::currLevel = uint32_t(LevelCFG::items.size());
    MapManager::currSubLevel = MapManager::SubLevelCount();
    BattleUtil::DoorEnterNext(player.actorBase, LevelType::Battle);
  } else if (fate == Fate::SeeFoesFall) {
    for (Ptr<ActorBase> foe : List(player.mapRoom->allUnits.Get(CampType::Monster)))
      if (!foe->actorData->isDead) foe->ReduceHpValue(player.actorBase, deadly);
  }
}

class Phone {
 public:
  Phone(int number, const std::string& server, const std::string& saves) : game(Views::Unseen) {
    LanClient::isUnplugged = false;
    if (!saves.empty()) {
      using enum std::filesystem::copy_options;
      // The game has been built by now, so its folder may already hold files: those of the same
      // name are overwritten. Only then are the saves read in again.
      std::filesystem::copy(saves, PersistentFolder(), recursive | overwrite_existing);
      LocalData::Init();
    }
    NetworkClient::pause = std::chrono::milliseconds(500);
    // Written before the network client is initialised further down.
    FileUtils::SaveData("servers = " + server, "settings.txt");
    LocalData::userData->set_nickname("Wick" + Spelt(number));
    BecomeOtherPhone(game, uint32_t(number));
    Room::lanClient->Start();
    NetworkClient::Instance()->Init();
    MapManager::EnterHome(true);
    EventSystem::AddEvent(EventType::ShowMsg, {this, &Phone::NoteToast});
    // The hook is global and holds this object, so the destructor has to take it away again.
    afterLogicFrame = [this] { NoteFrame(); };
  }
  ~Phone() { afterLogicFrame = nullptr; }

  void Run() {
    // Lines are answered between two pictures, never within one. An order that plays pictures
    // itself, such as walk or touch, answers only when they are over.
    while (AnswerWaitingLines()) {
      // Only a phone that hosts a room has the server. The seed is set again before every picture,
      // so a drawn one doesn't last into the battle.
      if (Room::lanServer && Room::roomInfo) Room::roomInfo->set_random_seed(testSeed);
      // NoteFrame makes the pilot in frame 1, so there is one from frame 2 on.
      if (isPiloted && GameData::isMultPlayer && GameLogic::gameLogicFrame > 1) pilot->Play();
      Picture();
    }
  }

 private:
  void Picture(const std::string& happens = "") {
    // About 60 pictures a second. After a slow one there is no sleep, and the lost time isn't made
    // up with extra pictures: if 40 ms have passed, the next frame is told 0.04 seconds.
    std::this_thread::sleep_until(lastPicture + std::chrono::microseconds(16'667));
    Clock::time_point before = std::exchange(lastPicture, Clock::now());
    Input::BeginFrame();
    if (!happens.empty()) InputScript(happens).Play(1);
    RunFrame(std::chrono::duration<double>(lastPicture - before).count(), FrameDrawing::Skipped);
  }

  // Milliseconds from a thumb that pulls the stick to the picture in which the hero has moved.
  long Touch(int towards) {
    // The thumb is laid down in a picture of its own, so that only the pull is timed.
    Picture("1 down 1 -400 -150");
    Ptr<ActorPlayer> hero = ClientData::actorPlayer;
    Vec2 stood = hero->view->position.XY();
    // The stick is pulled 90 to the side: with 1 from -400 to -310, with -1 to -490.
    Picture("0 down 1 -400 -150\n1 move 1 " + Spelt(-400 + 90 * towards) + " -150");
    Clock::time_point touched = lastPicture;
    // Gives up after 20 pictures. A hero who never moves thus yields about 333 ms or more, not an
    // error.
    for (int i = 0; i < 20 && hero->view->position.XY() == stood; i++) Picture();
    long delay = (Clock::now() - touched) / std::chrono::milliseconds(1);
    Picture("1 up 1");
    return delay;
  }

  // To the right with the stick, to the left with the keys.
  void Walk(bool isByKeys) {
    Picture(isByKeys ? "1 key A down" : "1 down 1 -400 -150");
    // The keys have nothing to do here, but the empty picture makes both ways equally long.
    Picture(isByKeys ? "" : "0 down 1 -400 -150\n1 move 1 -310 -150");
    // With the stick or the key held, that is about two thirds of a second.
    for (int i = 0; i < 40; i++) Picture();
    Picture(isByKeys ? "1 key A up" : "1 up 1");
  }

  // As fast as a finger can.
  void Cast() {
    // At most five casts a second. An order that comes sooner is dropped, yet still gets its empty
    // answer.
    if (Clock::now() < lastPress + std::chrono::milliseconds(200)) return;
    lastPress = Clock::now();
    SkillManager::AddElement(ClientData::actorData->elements[0]);
    PlayerControl::Attack(true);
    PlayerControl::Attack(false);
  }

  // The stroke ends each toast, so that Refusals can split them again and count whole ones.
  void NoteToast(const EventData& event) { toasts += event.data.Get<Notice>().text + "|"; }

  void NoteFrame() {
    if (!GameData::isMultPlayer) return;
    // A new battle begins: what was noted of the last one goes. The pilot takes over the number of
    // revives here, so that order must come before the first frame.
    if (GameLogic::gameLogicFrame == 1) {
      hashes.clear();
      casts = mostCasts = 0;
      pilot.emplace(Room::uid, uint32_t(Room::uid)).revives = revives;
    }
    // Noted before the fates and the healing below, so what these change shows in the next frame's
    // hash at the earliest.
    hashes += Spelt(GameLogic::stateHash) + " ";
    FrameInfo frame = GameData::frameInfos[GameLogic::gameLogicFrame];
    int castsNow = 0;
    for (const InputInfo& input : frame.input_infos())
      castsNow += input.type() == InputCode::Attack && input.player_id() == Room::uid;
    casts += castsNow;
    // Tells whether several of his casts were put into one frame, which the sum alone would hide.
    mostCasts = std::max(mostCasts, castsNow);
    for (const InputInfo& input : frame.input_infos())
      for (Ptr<ActorData> player : GameData::actorDatas)
        if (input.type() == fateCommand && player->nickName == "Wick" + Spelt(input.values(1)) && !GameLogic::isPause)
          Obey(Fate(input.values(0)), *player);
    // Comes after the fates, so whoever has fallen by one stays dead, and all others start the
    // next frame healed.
    for (Ptr<ActorData> player : GameData::actorDatas)
      if (!player->isDead) player->AddHp(deadly);
  }

  bool AnswerWaitingLines() {
    // Polls without waiting, so that the pictures go on while nobody asks. The other end has to
    // await each answer before its next line: a second line could lie in the buffer of cin, where
    // poll doesn't see it.
    for (pollfd input{0, POLLIN}; poll(&input, 1, 0) > 0;) {
      std::string line, order, word;
      if (!std::getline(std::cin, line)) return false;
      int number = 0;
      // What a line leaves out stays an empty word and the number 0.
      std::istringstream(line) >> order >> word >> number;
      // The line must be flushed, since the other end blocks until it has come. An order without a
      // result is answered with an empty line.
      std::cout << Answer(order, word, number) << std::endl;
    }
    return true;
  }

  std::string Answer(const std::string& order, const std::string& word, int number) {
    // Spelt turns a truth value into "1" or "0", which is what RemotePhone::Tap looks for.
    if (order == "tap") return Spelt(Tap(ShownNode(word)));
    if (order == "sees") return Spelt(IsUncovered() && WindowManager::Instance()->HasWindow(word));
    if (order == "touch") return Spelt(Touch(std::stoi(word)));
    if (order == "misses") return Spelt(!ShownNode(word));
    // The names end in a digit that counts from zero, the question counts from one: "chose 2" is
    // true of a name that ends in 1.
    if (order == "chose") return Spelt(ShownNode("select")->Parent()->name.back() + 1 == word[0]);
    if (order == "has") return Spelt(Tell("members") == word);
    if (order == "reached") return Spelt(std::stoi(Tell("frame")) >= std::stoi(word));
    if (order == "newId") return Spelt(Room::uid >= std::stoul(word) && NetworkHelper::players.size() == 2);
    if (order == "toasted") return Spelt(toasts.find(Words(word, number)) != toasts.npos);
    if (order == "asks") return Spelt(Answer("sees", "MakeSureView", 0) == "1" && Question() == Words(word, 0));
    if (order == "open") Windows::Open(word);
    else if (order == "close") WindowManager::Instance()->CloseAllWindow(WindowKey::MainUI);
    else if (order == "patch") const_cast<ActorVo&>(ActorCFG::items[1001]).MaxHp++;
    else if (order == "cast") Cast();
    else if (order == "order") LockStepUtil::FreshBlackMarket();
    else if (order == "walk") Walk(word == "keys");
    else if (order == "type") ShownNode("inputField")->Get<InputField>()->SetText(word);
    else if (order == "pilot") isPiloted = word == "on";
    else if (order == "grow") PrepareProfile(ProfileKind::Grown, 1, 0, uint32_t(std::stoi(word)));
    else if (order == "revives") revives = std::stoi(word);
    else if (order == "fate") SendFate(std::stoi(word), number);
    else return Tell(order);
    return "";
  }

  std::string Tell(const std::string& question) {
    bool isHome = MapManager::sceneType == SceneType::Home && !GameData::isMultPlayer && !GameLogic::isStartPause;
    Ptr<ActorPlayer> hero = ClientData::actorPlayer;
    if (question == "home") return Spelt(isHome && IsUncovered() && !GameLogic::isPause);
    if (question == "online") return Spelt(NetworkHelper::players.contains(Room::uid));
    if (question == "visitors") return Spelt(NetworkHelper::playerObjs.size());
    if (question == "column") return ColumnOf(*hero->view);
    // Needs a visitor to be there, so ask for "visitors" first.
    if (question == "visitorsColumn") return ColumnOf(*NetworkHelper::playerObjs.begin()->second->node);
    if (question == "paid") return Spelt(hero->actorData->goldCoin > 0 && hero->actorData->goldCoin < fullPurse);
    // Counts orders that were filled as well as those refused, so a wait for it ends either way.
    if (question == "answered") return Spelt(hero->actorData->blackShopCount + Refusals());
    if (question == "bill") return Spelt(Bill());
    if (question == "diamonds") return Spelt(LocalData::userData->diamond());
    if (question == "found") return Spelt(Room::roomInfos.size());
    if (question == "members") return Spelt(Room::roomInfo ? Room::roomInfo->player_infos_size() : 0);
    if (question == "room") return Spelt(Room::roomInfo.value().room_id());
    // Zero in a game of his own and under the loading screen, so "reached" waits for a battle that
    // can be seen.
    if (question == "frame") return Spelt(GameData::isMultPlayer && IsUncovered() ? GameLogic::gameLogicFrame : 0);
    if (question == "newest") return Spelt(GameLogic::gameLogicMaxFrame);
    // The flag alone would miss a player who has already gone on to the next sublevel.
    if (question == "agreed") return Spelt(ClientData::actorData->isReadyToNext || MapManager::currSubLevel > 1);
    // Level 2 with sublevel 3 gives 203.
    if (question == "level") return Spelt(MapManager::currLevel * 100 + MapManager::currSubLevel);
    if (question == "rich") return Spelt(hero->actorData->blueCoin > 0);
    if (question == "carries") return Spelt(hero->actorData->blueCoin);
    if (question == "owns") return Spelt(LocalData::ElementEnergy());
    if (question == "fight") return Foes() + pilot->Doing();
    if (question == "cleared") return Spelt(MapManager::levelOver);
    if (question == "won") return Spelt(Answer("sees", "LevelResultDetailView", 0) == "1" && ShownNode("winObj"));
    if (question == "state") return State();
    if (question == "casts") return Spelt(casts);
    if (question == "mostCasts") return Spelt(mostCasts);
    if (question == "ghost") return Spelt(hero->isGhost);
    if (question == "dead") return Spelt(hero->actorData->isDead);
    if (question == "rank") return Spelt(ClientData::actorData->multChikenRank);
    if (question == "hashes") return hashes;
    if (question == "folder") return PersistentFolder();
    if (question == "saved") return LocalData::Init(), LocalData::userData->nickname();
    // Nothing here catches this: the program ends, and RemotePhone::Ask reports the phone as dead
    // along with the line it had sent.
    throw std::runtime_error("no such order: " + question);
  }

  // For all that he has ordered.
  static uint32_t Bill() {
    uint32_t sum = 0;
    // Each order has a price of its own, by how many went before: three cost the prices 0, 1 and 2
    // together.
    for (uint32_t i = 0; i < ClientData::actorData->blackShopCount; i++) sum += BattlePrices::MarketDiamonds(i);
    return sum;
  }

  // Of a peddler who is sold out.
  long Refusals() const { return std::ranges::count(Split(toasts, '|'), Words(Texts::SoldOut, 0)); }

  static std::string Foes() {
    std::string list;
    for (Ptr<ActorBase> foe : ClientData::actorData->mapRoom->allUnits.Get(CampType::Monster))
      list += Spelt(foe->actorData->cfgId) + " at " + Spelt(foe->actorData->currHp) + " HP; ";
    return list;
  }

  // For whoever has waited in vain.
  std::string State() {
    // There may be no room at all, and the state is asked for just when something went wrong, so
    // this mustn't throw.
    std::string room = Room::roomInfo ? "status " + Spelt(Room::roomInfo->room_status()) : "none";
    return "room: " + room + ", " + Tell("members") + " members; " + (GameData::isMultPlayer ? "shared" : "own") +
           " frame " + Spelt(GameLogic::gameLogicFrame) + " of " + Tell("newest") +
           (GameData::frameInfos.Contains(GameLogic::gameLogicFrame) ? ", which is there" : "") + "; toasts: " + toasts;
  }

  static bool IsUncovered() { return !Loading::Instance->node->IsActive(); }
  static std::string Question() { return SceneTree::Find<MakeSureView>()->node->FindDeep("desc")->Get<Text>()->text; }
  static std::string Words(const std::string& key, int wick) {
    return StringUtil::replace(LanguageManager::GetText(key), {"Wick" + Spelt(wick)});
  }

  bool Tap(Node* button) {
    // A button that isn't there yet is no error: the answer is 0, and the other end may tap again.
    if (!button || !IsUncovered()) return false;
    TapAt(game, button->WorldPosition().XY());
    return true;
  }

  // Nothing happens here and now. The command goes out with the frames, and NoteFrame acts on it
  // when it comes back. It reads the fate as the first value and the player's number as the
  // second.
  static void SendFate(int fate, int wick) {
    InputInfo input;
    input.set_type(fateCommand);
    input.add_values(fate);
    input.add_values(wick);
    NetSend::SendInputFrame(input);
  }

  // Stands first, so it is built before the constructor's body uses it and goes after all other
  // members.
  RealGame game;
  Clock::time_point lastPicture = Clock::now(), lastPress;
  std::optional<Pilot> pilot;
  bool isPiloted = true;
  int revives = 0, casts = 0, mostCasts = 0;  // his own; the most in one frame
  std::string toasts, hashes;
};
}  // namespace

// phone NUMBER [SERVER [FOLDER]]: with the saves that lie there
int main(int argc, char** argv) {
  if (argc < 2 || !getenv("OWN_NETWORK")) return std::cerr << "phone: tests start this, in a network of its own\n", 2;
  // The phone is gone at the end of this statement, so errors logged while it is taken down count
  // below too.
  Phone(std::stoi(argv[1]), argc > 2 ? argv[2] : "", argc > 3 ? argv[3] : "").Run();
  // Whether a battle's channel times out after its server has gone is a matter of how long the test goes on.
  return std::ranges::any_of(TakeLoggedErrors(),
                             [](auto& error) { return !error.starts_with("[KCP] Error: Timeout"); });
}
