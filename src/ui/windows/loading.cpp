#include "ui/windows/loading.h"

#include "actors/body/battle_feedback.h"
#include "core/services/event_type.h"
#include "data/player/client_data.h"
#include "data/player/local_data.h"
#include "data/player/profile_checks.h"
#include "data/tables/gear_tables.h"
#include "data/tables/home_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/animation/tween.h"
#include "engine/app.h"
#include "engine/guard.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "map/level/map_manager.h"
#include "net/online/network_client.h"
#include "net/services/remote_data.h"
#include "ui/framework/window_manager.h"
#include "ui/menus/menu.h"
#include "ui/windows/make_sure_view.h"

COMPONENT(Loading);

namespace {
// A profile that was kept under another id of this device moves along, with its run or none. Where it can't, on a full
// disk, he goes on under that id until the next start.
bool CarryOverProfile(std::string& account) {
  constexpr int signedIn = 2;
  std::string previous = SafeFileName(Preferences::GetString("AccountId"));
  if (Preferences::GetInt("AccountType") < signedIn || previous.empty() || previous == account) return true;
  bool hasMoved = false;
  Guard("saves", [&] {
    auto profile = FileUtils::LoadData(previous + "_u");
    hasMoved = !profile || (FileUtils::SaveData(FileUtils::LoadData(previous + "_b").value_or(""), account + "_b") &&
                            FileUtils::SaveData(*profile, account + "_u"));
  });
  if (!hasMoved) account = previous;
  return hasMoved;
}

// None where there is no whole profile, or where it can't be read now.
std::optional<std::string> NickNameOf(const std::string& account) {
  std::optional<std::string> name;
  Guard("saves", [&] {
    GameOldProto::UserData profile;
    std::optional<std::string> bytes = FileUtils::LoadData(account + "_u");
    if (bytes && profile.ParseFromString(*bytes) && AdmitProfile(profile)) name = profile.nickname();
  });
  return name;
}

// Where nothing of his own ever lay under this device's name, he goes on with the profile of another device that was
// played here last, or with the only one: he has copied it here, or this device's name is lost. A sync program may
// bring his own later.
std::string AccountWithProfile(const std::string& own) {
  std::vector<std::string> others;
  for (const std::string& name : FileUtils::Names()) {
    std::string account = name.substr(0, name.rfind('_'));
    bool isProfile = name.ends_with("_u"), isNameless = isProfile && NickNameOf(account) == "";
    if (account == own && !isNameless) return own;
    if (account.starts_with(RemoteData::devicePrefix) && isProfile && !isNameless) others.push_back(account);
  }
  std::string last = Preferences::GetString("AccountId");
  if (std::ranges::count(others, last)) return last;
  return others.size() == 1 ? others[0] : own;
}

// The hero beside the jar that he goes into, and postcards of the others.
class JarsOnTheWay : public Component {
 public:
  // In every picture: the cover comes before it is known where he goes.
  void LateUpdate() override {
    constexpr uint32_t first = 1;
    uint32_t world = MapManager::currWorld, other = first;
    auto show = [](Image* picture, uint32_t jar) { Menu::ShowBigIcon(picture, "World" + std::to_string(jar)); };
    show(jar, world);
    for (Image* postcard : postcards) show(postcard, ++other == world ? first : other);
    Menu::ShowBigIcon(hero, ClientData::DressOf(Profile().actorid()).ShowIcon);
  }
  FIELDS(jar, hero, postcards)

 private:
  Handle<Image> jar, hero;
  std::vector<Handle<Image>> postcards;
};
COMPONENT(JarsOnTheWay);
}  // namespace

void Loading::OnCreated() { Instance = this; }

void Loading::OnShown() {
  bool isStart = MapManager::sceneType == SceneType::Login;
  loadView->SetActive(!isStart);
  loginView->SetActive(isStart);
  EventSystem::AddEvent(EventType::GameInitComplete, {this, &Loading::OnGameInitComplete});
}

void Loading::OnHidden() {
  EventSystem::RemoveEvent(EventType::GameInitComplete, {this, &Loading::OnGameInitComplete});
}

void Loading::OnGameInitComplete(const EventData&) {
  isGameInitComplete = true;
  CheckInit();
}

void Loading::CheckInit() {
  if (!isGameInitComplete) return;
  waitingObj->SetActive(false);
  if (isSecondGame) return StartRoutine(this, SayThatItIsOpen());
  RemoteData::AccountId = RemoteData::devicePrefix + RemoteData::DeviceName();
  if (CarryOverProfile(RemoteData::AccountId)) {
    RemoteData::AccountId = AccountWithProfile(RemoteData::AccountId);
    Preferences::SetInt("AccountType", 1);
    Preferences::SetString("AccountId", RemoteData::AccountId);
    Preferences::Save();
  }
  LocalData::Init();
  if (LocalData::userData->nickname().empty()) return WelcomeNewPlayer();
  NetworkClient::Instance()->Init();
  MapManager::LoginEnter();
}

void Loading::RefuseSecondGame() { isSecondGame = true; }

Routine Loading::SayThatItIsOpen() {
  node->position.z = -1;  // the title stays behind the notice
  MakeSureView::Open(Say(Texts::Confirm), Say(Texts::AlreadyOpen), Say(Texts::Ok), "", false);
  co_await Until([] { return !WindowManager::Instance()->HasWindow(WindowKey::MakeSureView); });
  QuitApp();
}

bool Loading::GoOnWithLateProfile() {
  std::string account = AccountWithProfile(RemoteData::devicePrefix + RemoteData::DeviceName());
  if (NickNameOf(account).value_or("").empty()) return false;
  ResetLoading();
  CheckInit();
  return true;
}

// The camp's tune plays while he thinks of a name. Others are past the title within a second, and hear it in the camp.
void Loading::WelcomeNewPlayer() {
  BattleFeedback::Music("", AudioCFG::items[Sounds::HomeMusic].Value);
  FadeDisable([] { WindowManager::Instance()->OpenWindow(WindowKey::NickNameView); });
}

void Loading::FadeDisable(std::function<void()> callback) {
  Tween::Value(this, 1, 0, fadeSeconds, [this](float alpha) { node->alpha = alpha; })
      .Ease(Easing::ExpoIn)
      .OnComplete([this, callback = std::move(callback)] {
        node->SetActive(false);
        if (callback) callback();
      });
}

void Loading::ResetLoading() {
  Tween::Stop(this);
  node->alpha = 1;
  node->SetActive(true);
}

void Loading::Logout() { QuitApp(); }
