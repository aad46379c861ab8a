/*
 * Shows the settings, switches sound and stick, and leads out of the game or out of a run. What is
 * offered depends on whether the scene is home: the buttons, the width of the paper, the caption
 * of the way out and what that way does all follow the same test. The switches flip settings kept
 * by LocalManager, and hiding the window writes the preferences. Cloud actions share one account
 * id, which stays empty until a sign-in succeeds. In a run, leaving goes through a question first
 * unless the game is already over.
 */
#include "ui/services/setting_view.h"

#include "actors/body/actor_data.h"
#include "actors/body/battle_util.h"
#include "core/services/audio_manager.h"
#include "core/services/event_type.h"
#include "core/services/local_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/version.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/app.h"
#include "engine/device.h"
#include "engine/storage/preferences.h"
#include "map/level/map_manager.h"
#include "net/farewell.h"
#include "net/room.h"
#include "net/services/http.h"
#include "net/services/remote_data.h"
#include "net/settings.h"
#include "ui/windows/loading.h"
#include "ui/windows/make_sure_view.h"

COMPONENT(SettingView);

namespace {
bool IsAtHome() { return MapManager::sceneType == SceneType::Home; }

// The last of the three parts of this device's account id; empty for an id of another form.
std::string DevicePart() {
  // "a_b_c" gives "c"; two parts or four give nothing. The part is copied into a string of its
  // own, since the views only point into the account id.
  std::vector<std::string_view> parts = Split(RemoteData::AccountId, '_');
  return parts.size() == 3 ? std::string(parts[2]) : "";
}

// The battle runs on the host's phone, and ends with him.
std::string LeaveQuestion() {
  // Stays empty for a guest, who gets the plain question. The host gets the names of those still
  // in, joined as "A, B", leaving out himself and whoever has left.
  std::string others;
  if (Room::lanServer)
    for (Ptr<ActorData> player : GameData::actorDatas)
      if (!player->isLeave && player->uid != Room::uid) others += (others.empty() ? "" : ", ") + player->nickName;
  return others.empty() ? Say(Texts::EndThisRun) : Say(Texts::EndThisRunForOthersToo, {others});
}

void LeaveForHome() {
  Windows::Close(WindowKey::SettingView);  // the results may wait for that, and must not follow him
  Farewell::GoHome();
}

void DeleteOwnFilesAndQuit() {
  LocalData::DeleteAll();
  QuitApp();
}
}  // namespace

void SettingView::OnCreated() {
  gmBtn->SetActive(false);
  // The toggles are set before their handlers are attached. The handlers ignore the value they get
  // and flip the stored setting, so a call caused by this setup would turn each setting around.
  musicToggle->SetOn(LocalManager::isBackgroundMusic());
  soundToggle->SetOn(LocalManager::isSoundEffect());
  joystickToggle->SetOn(LocalManager::isAutoJoystic());
  musicToggle->onChange = [](bool) {
    LocalManager::SetBackgroundMusic(!LocalManager::isBackgroundMusic());
    // Applied after the setting is stored, so that the sound follows the new value.
    AudioSourceType::ProcessBackGroundMusic();
  };
  soundToggle->onChange = [](bool) {
    LocalManager::SetSoundEffect(!LocalManager::isSoundEffect());
    AudioSourceType::ProcessSoundEffect();
  };
  joystickToggle->onChange = [](bool) {
    LocalManager::SetAutoJoystic(!LocalManager::isAutoJoystic());
    EventSystem::DispatchEvent(EventType::SwitchAutoJoystic);
  };
}

void SettingView::OnShown() {
  PausingView::OnShown();
  version->text = applicationVersion;
  ShowButtons();
  OnUpdateLanguage();
  UpdateAccountId();
  // The language window opens over this one, so the captions have to change while it stays shown.
  heard.Add(EventType::UpdateLanguage, {this, &SettingView::OnUpdateLanguage});
}

void SettingView::OnHidden() {
  PausingView::OnHidden();
  PauseAudio(false);  // a shared battle may close them in the background
  Preferences::Save();
}

void SettingView::OnBackground(bool isInBackground) { PauseAudio(isInBackground); }

// The paper is only as wide as what stands on it.
void SettingView::ShowButtons() {
  // These change the profile or the language and are offered at home only, not during a run.
  for (Node* button : {languageBtn, modifyNameBtn, saveDataBtn, getDataBtn, cdkeyBtn}) button->SetActive(IsAtHome());
  // Mail and website also need an address in the settings; without one their buttons would open
  // nothing useful.
  emailBtn->SetActive(IsAtHome() && !Settings::Get("support_mail").empty());
  websiteBtn->SetActive(IsAtHome() && !Settings::WebAddress("website_address").empty());
  deleteBtn->SetActive(false);
  pingJiaBtn->SetActive(false);
  // The grid is laid out after the buttons have been shown or hidden, so that hidden ones leave no
  // gaps.
  btnGrid->ResetPosition();
  paper->SetSize({IsAtHome() ? 1060.f : 500.f, paper->Size().y});
}

void SettingView::OnUpdateLanguage() {
  const std::pair<Text*, const char*> captions[] = {{languageTxt, Texts::LanguageCaption},
                                                    {modifyNameTxt, Texts::ChangeName},
                                                    {musicTxt, Texts::Music},
                                                    {soundTxt, Texts::Sounds},
                                                    {saveDataBtnTxt, Texts::SaveGameOnline},
                                                    {getDataBtnTxt, Texts::LoadSavedGame},
                                                    {pingJiaBtnTxt, Texts::RateTheGame},
                                                    {joystickTxt, Texts::FixedStick},
                                                    {deleteBtnTxt, Texts::DeleteAccount},
                                                    {cdKeyBtnTxt, Texts::GiftCode},
                                                    {emailBtnTxt, Texts::Mail},
                                                    {websiteBtnTxt, Texts::Website},
                                                    {backTxt, IsAtHome() ? Texts::QuitGame : Texts::GoHome}};
  for (auto [label, key] : captions) label->ShowKey(key);
}

void SettingView::UpdateAccountId() {
  std::string id = DevicePart();
  uid->node->SetActive(!id.empty());
  // An id of 20 characters is shown whole; one of 21 becomes its first 17 and three dots, 20
  // again. CopyId takes the full id, not this text.
  uid->text = "uid:" + (id.size() > 20 ? id.substr(0, 17) + "..." : id);
}

void SettingView::OnChangeLanguage() { Windows::Open(WindowKey::LanguageView); }

void SettingView::OpenModifyNameView() { Windows::Open(WindowKey::ModifyNameView); }
void SettingView::OpenCdkey() { Windows::Open(WindowKey::CDKeyView); }

void SettingView::SignIn() {
  // A failed sign-in leaves accountId as it was, and the message goes by accountId.
  if (std::optional<std::string> account = RemoteData::SignIn()) accountId = *account;
  ShowToastOfKey(accountId.empty() ? Texts::NoCloud : Texts::SignedIn);
  UpdateAccountId();
}

void SettingView::SaveData() {
  // Without an account the press only signs in; the player has to press again to save. GetData
  // works the same way.
  if (accountId.empty()) return SignIn();
  RemoteData::SaveLocalToRemote(accountId);
}

void SettingView::GetData() {
  if (accountId.empty()) return SignIn();
  // The callback captures nothing of this window, so it may be closed before the answer comes. A
  // null profile opens the dialog without parameters, which it reads as no copy found.
  RemoteData::LoadDataFromRemote(accountId, [](const GameOldProto::UserData* profile) {
    Windows::Open(WindowKey::RemoteDataView, profile ? Parameters{*profile} : Parameters());
  });
}

void SettingView::CopyId() {
  Device::CopyText(DevicePart());
  ShowToastOfKey(Texts::Copied);
}

void SettingView::OpenEmail() {
  // The blank lines leave room to write above the version. The body is escaped because line breaks
  // and spaces can't stand in an address as they are.
  std::string body = std::string(6, '\n') + "APP Version：" + applicationVersion;
  Device::OpenAddress("mailto:" + Settings::Get("support_mail") + "?subject=&body=" + Http::Escape(body));
}

void SettingView::OpenWebsite() { Device::OpenAddress(Settings::WebAddress("website_address")); }

void SettingView::EnterHome() {
  Menu::Sound(Sounds::Leave);
  // The order of the checks matters: at home the button logs out, after the end there is nothing
  // left to lose and no question is asked, and only a running game reaches the question.
  if (IsAtHome()) return Loading::Instance->Logout();
  if (GameData::isGameOver) return LeaveForHome();  // from the results
  Menu::Ask(LeaveQuestion(), [this] { GiveUpRun(); });
}

void SettingView::GiveUpRun() {
  // A shared battle is simply left. A run played alone is ended as a failure instead, so that its
  // results are shown.
  if (GameData::isMultPlayer) return LeaveForHome();
  Windows::Close(WindowKey::SettingView);
  Windows::Close(WindowKey::LevelResultView);  // the offer to revive, which would hold up the statistics
  // The survival time is counted before the result is shown, while the run is still the current
  // one.
  BattleUtil::CountSurviveTime();
  BattleUtil::ShowResult(LevelResultEnum::Fail, MapManager::currLevel, MapManager::currSubLevel);
}

void SettingView::Close() {
  Menu::Sound(Sounds::Leave);
  Windows::Close(WindowKey::SettingView);
}

void SettingView::OpenGM() { Windows::Open(WindowKey::GMView); }

void SettingView::OpenPingJiaView() {
  Windows::Open(WindowKey::GameScoreView);
  Close();
}

void SettingView::DeleteAccount() {
  MakeSureView::Open(Say(Texts::DeleteAccount), Say(Texts::ReallyDeleteEverything), Say(Texts::Ok), Say(Texts::Cancel),
                     true, [this] {
                       // Account type 0 goes straight to the local files. For the others the cloud
                       // deletion comes first and is handed the local one as its callback, so the
                       // game doesn't quit before the request is made.
                       if (RemoteData::AccountType() == 0) DeleteOwnFilesAndQuit();
                       else RemoteData::DeleteAccount(accountId, DeleteOwnFilesAndQuit);
                     });
}
