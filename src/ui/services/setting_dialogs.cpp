// The small windows that the settings open: language, the copy found in the cloud, gift codes, the rating.
#include "core/math/lrandom.h"
#include "core/services/event_type.h"
#include "data/player/date_time.h"
#include "data/player/gains.h"
#include "data/player/net_send.h"
#include "data/tables/cells.h"
#include "data/tables/hero_tables.h"
#include "data/tables/language_manager.h"
#include "data/tables/text_keys.h"
#include "engine/device.h"
#include "engine/time.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "map/level/map_manager.h"
#include "net/services/game_services_client.h"
#include "net/services/platform_services_manager.h"
#include "net/services/remote_data.h"
#include "net/services/review.h"
#include "ui/framework/ui_manager.h"
#include "ui/menus/menu.h"

namespace {
// One toggle for each language, copied from a single template. Choosing one changes the language
// at once, tells the rest of the game and closes the window.
class LanguageView : public BaseView {
 public:
  void OnCreated() override {
    for (int i = 0; i < int(Language::Max); i++) {
      if (size_t(i) == languages.size()) languages.push_back(Prefab::Copy(languageBtns->node)->Get<Toggle>());
      Toggle& toggle = *languages[size_t(i)];
      // Set before onChange is attached, so that marking the current language doesn't count as
      // choosing it and close the window.
      toggle.SetOn(Language(i) == LanguageManager::language());
      // Being switched off is ignored: when the choice moves, the toggle that loses it may report
      // a change too.
      toggle.onChange = [this, i](bool isOn) { isOn ? Choose(i) : void(); };
    }
  }
  void OnShown() override {
    constexpr int firstName = 800104;
    // The names stand in the text table one after another from 800104, in the order of the
    // Language enum: the third language is 800106. A new language needs its text at the matching
    // place.
    for (size_t i = 0; i < languages.size(); i++)
      languages[i]->node->GetInChildren<Text>()->text = LanguageManager::GetText(firstName + i);
  }
  void Close() override { Windows::Close(WindowKey::LanguageView); }
  MORE_FIELDS(BaseView, languageBtns)

 private:
  void Choose(int index) {
    LanguageManager::SetLanguage(Language(index));
    // The labels are read again, as their texts come from the table of the language now set.
    OnShown();
    EventSystem::DispatchEvent(EventType::UpdateLanguage);
    EventSystem::DispatchEvent(EventType::ShowDialogue);  // what was said in the old one
    Close();
  }

  Handle<Toggle> languageBtns;
  std::vector<Handle<Toggle>> languages;
};

class RemoteDataView : public BaseView {
 public:
  void OnShown() override { useBtnTxt->ShowKey(Texts::UseIt); }
  void SetParameters(const Parameters& args) override {
    // Opened without parameters, the window says that no copy was found and hides its button. A
    // copy is kept by value, because it is needed again when the player has answered the question.
    userData = args.Empty() ? std::nullopt : std::optional(args.Get<GameOldProto::UserData>(0));
    useBtn->SetActive(userData.has_value());
    desc->text = userData ? RemoteData::Compare(*userData) : Say(Texts::NoSavedCopy);
  }
  void UseData() {
    if (!userData) return Close();
    Menu::Ask(Say(Texts::ReplaceWhatIsHere), [this] {
      // The profile is replaced before home is entered, so that home is built from the new one.
      LocalData::ReplaceProfile(*userData);
      MapManager::EnterHome(false);
      Close();
    });
  }
  void Close() override { Windows::Close(WindowKey::RemoteDataView); }
  MORE_FIELDS(BaseView, desc, useBtnTxt, useBtn)
  MORE_OPERATIONS(BaseView, UseData)

 private:
  Handle<Text> desc, useBtnTxt;
  Handle<Node> useBtn;
  std::optional<GameOldProto::UserData> userData;
};

// Covers the game while an answer is awaited, but never for long.
class NetWaitingView : public BaseView {
 public:
  void OnShown() override { closeTime = Time::now + 8; }
  void Update() override {
    if (Time::now <= closeTime) return;
    ShowToastOfKey(Texts::NoAnswer);
    Close();
  }
  void Close() override {
    // A view standing directly under the UI manager's node is only hidden and can be shown again;
    // one opened as a window goes through Windows.
    if (node->Parent() == UIManager::Instance()->node) node->SetActive(false);
    else Windows::Close(WindowKey::NetWaitingView);
  }

 private:
  double closeTime = 0;
};

class CDKeyView : public BaseView {
 public:
  void OnShown() override {
    title->ShowKey(Texts::GiftCode);
    confirmTxt->ShowKey(Texts::Ok);
    inputField->SetText("");
  }
  void OnClickConfirm() {
    if (inputField->GetText().empty()) return ShowToastOfKey(Texts::CodeNotAccepted);
    // The cover goes up before the request is sent, so that even an immediate answer finds it
    // there to close.
    UIManager::Instance()->OpenView(WindowKey::NetWaitingView);
    // RedeemResult is static and touches no member, so the answer can be handled after this window
    // has been closed.
    GameServicesClient::Instance()->RedeemCDKey(inputField->GetText(), RedeemResult);
  }
  void Close() override { Windows::Close(WindowKey::CDKeyView); }
  MORE_FIELDS(BaseView, inputField, title, confirmTxt)
  MORE_OPERATIONS(BaseView, OnClickConfirm)

 private:
  static constexpr uint32_t diamonds = 1, hero = 2;  // kinds of reward

  // A code that isn't accepted stays to be corrected or sent again. One that is accepted is used up, and pays however
  // late the answer comes.
  static void RedeemResult(const CDKeyRedeemResult* result, const std::string&) {
    // Has to be asked before the next line takes the view away. A refusal is only told to a player
    // who is still waiting for it.
    bool isAwaited = UIManager::Instance()->HasView(WindowKey::NetWaitingView);
    UIManager::Instance()->CloseView(WindowKey::NetWaitingView);
    // No result, a refused one and an unreadable reward all end as an empty list, which Take is
    // never given.
    std::vector<uint32_t> reward = result && result->ok ? ReadReward(result->reward) : std::vector<uint32_t>();
    if (!reward.empty()) return Take(reward[0], reward[1]);
    if (isAwaited)
      ShowToastOfKey(GameServicesClient::Instance()->IsSetUp() ? Texts::CodeNotAccepted : Texts::NoGiftCodes);
  }

  // His at once, though he may have set out already: nobody can send it again.
  static void Take(uint32_t kind, uint32_t value) {
    // Unlocking a hero may draw from the random numbers that a running battle uses. Their state is
    // copied before and put back after, so the battle's sequence isn't shifted.
    Random battle = LRandom::_i;
    if (kind == hero) NetSend::UnlockRole(value);
    LRandom::_i = battle;  // whose draws go on as if nothing had come
    if (kind == diamonds) SaveGain([=](auto& profile) { profile.set_diamond(Gained(profile.diamond(), value)); });
    Windows::Close(WindowKey::CDKeyView);
    if (kind == diamonds) Menu::ShowRewardAtHome(ItemId::Diamond, value);
  }

  // Kind and value; empty when they make no sense. Kinds that this version doesn't know pass in silence.
  static std::vector<uint32_t> ReadReward(const std::string& text) {
    std::vector<uint32_t> reward;
    try {
      reward = Menu::NumbersOf(text, '_');
    } catch (const std::invalid_argument&) {
    }
    // "1_50" is 50 diamonds. "2_7" is hero 7 and passes only if the hero table has a 7, so Take
    // never unlocks an unknown hero. "3_5" passes too: Take then closes the window and gives
    // nothing. Text that isn't numbers throws above and leaves the list empty.
    bool makesSense = reward.size() == 2 && (reward[0] != hero || PlayerCFG::items.ContainsKey(reward[1]));
    return makesSense ? reward : std::vector<uint32_t>();
  }

  Handle<InputField> inputField;
  Handle<Text> title, confirmTxt;
};

class GameScoreView : public BaseView {
 public:
  void OnShown() override {
    // Each opening starts with no star chosen, and 0 is what OpenScore refuses.
    OnClickStar(0);
    pingjiaBtnTxt->ShowKey(Texts::RateTheGame);
    showDesc->ShowKey(Texts::DoYouLikeIt);
  }
  void OnClickStar(int count) {
    star = size_t(count);
    UpdateStar();
  }
  void OpenScore() {
    if (star == 0) return ShowToastOfKey(Texts::ChooseFirst);
    PlatformServicesManager::LogEvent("AppScore", std::to_string(star));
    // Five stars lead on to the store page or the review dialog, as the flag says; fewer are only
    // logged.
    if (star == 5)
      PlatformServicesManager::OpenRateUsUrl ? InAppReviewManager::OpenStorePage() : InAppReviewManager::ShowReview();
    Close();
  }
  void Close() override { Windows::Close(WindowKey::GameScoreView); }
  MORE_FIELDS(BaseView, showDesc, pingjiaBtnTxt, stars, starStatus)
  MORE_OPERATIONS(BaseView, OnClickStar, OpenScore)

 private:
  void UpdateStar() {
    // For three stars the first three are lit, but of the status nodes only the third is shown.
    // With 0 neither list shows anything.
    for (size_t i = 0; i < stars.size(); i++) stars[i]->SetActive(i < star);
    for (size_t i = 0; i < starStatus.size(); i++) starStatus[i]->SetActive(i + 1 == star);
  }

  Handle<Text> showDesc, pingjiaBtnTxt;
  std::vector<Handle<Node>> stars, starStatus;
  size_t star = 0;
};

// Adds nothing to MenuView, but needs a type of its own to be registered below.
class GMView : public MenuView {};

COMPONENT(LanguageView);
COMPONENT(RemoteDataView);
COMPONENT(NetWaitingView);
COMPONENT(CDKeyView);
COMPONENT(GameScoreView);
COMPONENT(GMView);
}  // namespace
