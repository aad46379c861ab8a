#include "ui/framework/window_manager.h"

#include "actors/hero/actor_player.h"
#include "core/services/resource_manager.h"
#include "core/simulation/game_data.h"
#include "data/player/client_data.h"
#include "engine/guard.h"
#include "engine/ui/pointer.h"

namespace {
using K = WindowKey;
using KeyTable = std::set<std::string>;

// They lie over the running game and never count as open.
const KeyTable type1Windows = {K::UIRoot, K::MainUI, K::GuideView, K::RewardOrderView, K::MysteryView, K::TestView};
// Pop-ups that the game waits for.
const KeyTable type2Windows = {K::NickNameView, K::WorldBossAppear, K::LevelRewardView};
// Results: the back key opens the settings over them.
const KeyTable type3Windows = {K::LevelResultView, K::LevelResultDetailView};
// Dialogs that the back key closes.
const KeyTable type4Windows = {K::SettingView,        K::ItemView,
                               K::ActorView,          K::ShopView,
                               K::MakeSureView,       K::WorldKeyView,
                               K::TipShowView,        K::ItemUnlockView,
                               K::BuyAccessoryView,   K::DressView,
                               K::SkillView,          K::ItemRewardView,
                               K::BuyShopSuccessView, K::ComposeRepiceDiamondView,
                               K::StelaInfoView,      K::StoryLevelView,
                               K::RankView,           K::TalentTreeView,
                               K::PackageView,        K::OptionalBoxView,
                               K::ItemBagView,        K::ProtectedNewUserView,
                               K::SkillTreeView,      K::SaveNoticeView};

// A cork is won in the middle of a fight, and friends fight on.
bool Counts(const std::string& key) {
  return !type1Windows.contains(key) && !(key == K::WorldKeyView && GameData::isMultPlayer);
}

void MoveToEnd(std::vector<std::string>& keys, const std::string& key) {
  std::erase(keys, key);
  keys.push_back(key);
}

// In a battle with others nobody waits for a window.
void HoldHero(bool isHeld) {
  Ptr<ActorPlayer> hero = ClientData::actorPlayer;
  constexpr bool endsHisWalk = true;
  if (hero && !GameData::isMultPlayer) hero->SetForbid(isHeld, endsHisWalk, WindowManager::Instance());
}
}  // namespace

BaseView* WindowManager::Show(const std::string& key, const Prefab* prefab, Node* root) {
  if (Handle<BaseView> known = windowDic[key]) {
    known->node->SetActive(true);
    if (!type1Windows.contains(key)) known->node->MoveToFront();
    return known;
  }
  Node* made = prefab->Instantiate(root ? root : UIRoot::Instance->window.Get());
  auto* view = made->Get<BaseView>();
  if (!view) throw std::runtime_error("the window " + key + " has no view");
  view->uiKey = key;
  windowDic[key] = view;
  return view;
}

void WindowManager::NoteOpen(const std::string& key) {
  if (Counts(key)) {
    MoveToEnd(windowType1Keys, key);
    HoldHero(true);
  }
  if (type2Windows.contains(key)) MoveToEnd(windowType2Keys, key);
  if (type3Windows.contains(key)) MoveToEnd(windowType3Keys, key);
  if (type4Windows.contains(key)) MoveToEnd(windowType4Keys, key);
}

void WindowManager::OpenWindow(const std::string& wanted, const Parameters& given, Node* root, const Opened& onOpened) {
  std::string key = wanted;  // both may stand in the queue that is shortened here
  Parameters parameters = given;
  if (auto waiting = std::find(pushWindow.begin(), pushWindow.end(), key); waiting != pushWindow.end()) {
    pushWindowObjs.erase(pushWindowObjs.begin() + (waiting - pushWindow.begin()));
    pushWindow.erase(waiting);
  }
  if (!root && !UIRoot::Instance) return;  // a battle without an interface
  const Prefab* prefab = nullptr;
  if (!ContainWindow(key)) {
    ResourceManager::Instance()->LoadGUI(key, [&](const Prefab* loaded) { prefab = loaded; });
    if (!prefab) return LogError("there is no window " + key);
  }
  if (type3Windows.contains(key) || key == K::BattleResultView)  // they don't lie across a dialog
    for (const std::string& dialog : Keys(windowType4Keys)) CloseWindow(dialog);
  NoteOpen(key);
  bool isOpen = Guard("window " + key, [&] {
    BaseView* view = Show(key, prefab, root);
    PointerHandler::Opened(view->node);
    view->SetParameters(parameters);
    if (onOpened) onOpened(view);
  });
  // Rules open windows too: a broken one neither stops them nor holds the hero.
  if (!isOpen) CloseWindow(key);
}

void WindowManager::PushWindow(const std::string& key, const Parameters& objs) {
  if (key.empty()) {
    if (WindNum() == 0 && !pushWindow.empty()) OpenWindow(pushWindow[0], pushWindowObjs[0]);
    return;
  }
  if (WindNum() == 0) return OpenWindow(key, objs);
  if (std::find(pushWindow.begin(), pushWindow.end(), key) != pushWindow.end()) return;
  pushWindow.push_back(key);
  pushWindowObjs.push_back(objs);
}

void WindowManager::CloseWindow(const std::string& wanted) {
  std::string key = wanted;  // may stand in a list of open windows
  Handle<BaseView> view = HasWindow(key) ? windowDic[key] : nullptr;
  if (view) view->node->SetActive(false);
  for (Keys* open : {&windowType1Keys, &windowType2Keys, &windowType3Keys, &windowType4Keys}) std::erase(*open, key);
  if (windowType2Keys.empty() && windowType3Keys.empty() && windowType4Keys.empty()) HoldHero(false);
  PushWindow();
  if (view) view->OnClosed();
}

void WindowManager::CloseAllWindow(const std::string& ex) {
  for (Keys* open : {&windowType1Keys, &windowType2Keys, &windowType3Keys, &windowType4Keys}) open->clear();
  HoldHero(false);
  auto known = windowDic;  // hidden windows may open others
  for (auto& [key, view] : known)
    if (key != ex && view) view->node->SetActive(false);
}

void WindowManager::CloseDialogs() {
  for (const std::string& key : Keys(windowType1Keys))
    if (!type3Windows.contains(key)) CloseWindow(key);
}

bool WindowManager::HasWindow(const std::string& key) const {
  return ContainWindow(key) && windowDic.at(key)->node->IsActiveSelf();
}

bool WindowManager::ContainWindow(const std::string& key) const {
  auto known = windowDic.find(key);
  return known != windowDic.end() && known->second;
}

// Only the topmost window hears it. Some, like an advert, have no other way out than their own.
void WindowManager::Update() {
  if (!Input::BackDown() || windowType1Keys.empty()) return;
  const std::string& top = windowType1Keys.back();
  if (type4Windows.contains(top)) windowDic[top]->Escape();
  else if (type3Windows.contains(top)) OpenWindow(WindowKey::SettingView);
}
