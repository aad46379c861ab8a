// A window that the player makes full or small looks as if it had always been so.
#include "core/services/event_contents.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "tests/ui/window_examples.h"

namespace {
using Places = std::map<std::string, Vec2>;  // of all that is shown, by its way through the tree

Places ShownPlaces() {
  Places places;
  UIRoot::Instance->window->Visit([&](Node* node) {
    std::string way;
    for (Node* at = node; at != UIRoot::Instance->window; at = at->Parent())
      way = "/" + at->name + ":" + std::to_string(at->Index()) + way;
    if (node->IsActive()) places[way] = node->WorldPosition().XY();
  });
  return places;
}

// Opens every window of the game on a screen of one size, and looks at it on one of another.
std::map<std::string, Places> LookThrough(Vec2 before, Vec2 after) {
  RealGame game(Views::Unseen);
  game.EnterHome();
  std::map<std::string, Places> windows;
  for (const std::string& key : AllWindows()) {
    WindowManager::Instance()->CloseAllWindow();
    Screen::SetPixels(before);
    game.Picture();
    Windows::Open(key, ExampleOf(key).parameters());
    EventSystem::DispatchEvent(EventType::ShowDialogue, DialogueLine{"?", "3a2b2a", "", "UI_DialogBg"});
    game.Wait(1);
    Screen::SetPixels(after);
    game.Wait(1 + ExampleOf(key).seconds);
    windows[key] = ShownPlaces();
  }
  return windows;
}
}  // namespace

TEST(ResizedScreen, LooksAsIfItHadAlwaysBeenSo) {
  constexpr float bobbing = 15;
  for (Vec2 size : {Vec2{1280, 1024}, Vec2{1667, 750}}) {
    auto resized = LookThrough(Screen::smallest, size);
    for (auto& [key, places] : LookThrough(size, size))
      for (auto& [way, place] : places)
        if (resized[key].contains(way)) {
          EXPECT_LT(Length(resized[key][way] - place), bobbing) << key << way << " " << size.x << " x " << size.y;
        }
  }
}
