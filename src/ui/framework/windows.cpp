/*
 * Passes the static calls of Windows on to the window manager, the interface manager, the question
 * dialog and the loading cover. Most go through WithWindows, which needs a UIRoot and runs the
 * call under Guard. The loading calls depend on the Loading instance instead.
 */
#include "core/services/windows.h"

#include "core/services/audio_manager.h"
#include "engine/guard.h"
#include "map/level/map_manager.h"
#include "ui/framework/ui_manager.h"
#include "ui/framework/window_manager.h"
#include "ui/windows/loading.h"
#include "ui/windows/make_sure_view.h"

namespace {
// Without an interface the call is dropped, and as nothing is returned, the caller doesn't learn
// of it.
void WithWindows(const std::function<void(WindowManager&)>& call) {
  if (UIRoot::Instance) Guard("windows", [&] { call(*WindowManager::Instance()); });
}
}  // namespace

void Windows::Open(const std::string& key, const Parameters& parameters) {
  WithWindows([&](WindowManager& windows) { windows.OpenWindow(key, parameters); });
}

void Windows::Push(const std::string& key, const Parameters& parameters) {
  WithWindows([&](WindowManager& windows) { windows.PushWindow(key, parameters); });
}

void Windows::OpenView(const std::string& key, const Parameters& parameters) {
  WithWindows([&](WindowManager&) { UIManager::Instance()->OpenView(key, parameters); });
}

void Windows::Close(const std::string& key) {
  WithWindows([&](WindowManager& windows) { windows.CloseWindow(key); });
}

void Windows::CloseView(const std::string& key) {
  WithWindows([&](WindowManager&) { UIManager::Instance()->CloseView(key); });
}

// The interface manager keeps its views in a map of its own, which CloseAllWindow doesn't touch,
// so this one is closed separately.
void Windows::CloseAll() {
  WithWindows([](WindowManager& windows) { windows.CloseAllWindow(); });
  CloseView(WindowKey::WorldBossAppear);
}

void Windows::CloseDialogs() {
  WithWindows([](WindowManager& windows) { windows.CloseDialogs(); });
}

// Only counted windows matter here: MainUI, for one, can be shown while this is false. The root is
// checked first, so the manager isn't asked without an interface.
bool Windows::IsAnyOpen() { return UIRoot::Instance && WindowManager::Instance()->WindNum() > 0; }

void Windows::Ask(const std::string& title, const std::string& content, const std::string& okText,
                  const std::string& cancelText, bool showCancel, std::function<void()> sure) {
  // Every scene but the login and the home counts as a fight.
  bool isInFight = MapManager::sceneType != SceneType::Login && MapManager::sceneType != SceneType::Home;
  WithWindows(
      [&](WindowManager&) { MakeSureView::Open(title, content, okText, cancelText, showCancel, sure, {}, isInFight); });
}

void Windows::ShowLoading() {
  if (Loading::Instance) Loading::Instance->ResetLoading();
}

// The last map's music goes with the cover: whatever is heard in the next one begins from silence.
void Windows::FadeLoading(std::function<void()> then) {
  if (Loading::Instance) {
    AudioManager::Instance()->musicAudioPlayer->FadeOut(Loading::fadeSeconds);
    Loading::Instance->FadeDisable(std::move(then));
  } else if (then) {
    // Without a cover there is nothing to wait for, so the next step runs at once and isn't lost.
    then();
  }
}
