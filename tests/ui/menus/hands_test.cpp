// What human hands hit in the windows: thumbs land beside what they mean and slip while they tap.
#include <SDL.h>

#include <random>

#include "engine/screen.h"
#include "engine/ui/button.h"
#include "tests/ui/menus/at_the_menus.h"
#include "tests/ui/window_examples.h"

namespace {
// While it lives, the buttons of all windows answer at once, but do nothing.
class Blanks {
 public:
  // Takes the buttons that exist now, so the window must be open already. Each exchange moves the
  // old value into the list and leaves an empty one in the button.
  Blanks() {
    for (Button* button : UIRoot::Instance->window->GetAll<Button>())
      kept.push_back({button, std::exchange(button->click, {}), std::exchange(button->onClick, nullptr),
                      std::exchange(button->pause, 0)});
  }
  ~Blanks() {
    for (auto& [button, click, onClick, pause] : kept)
      button->click = click, button->onClick = onClick, button->pause = pause;
  }

 private:
  std::vector<std::tuple<Handle<Button>, Operation, std::function<void()>, float>> kept;
};

class Hands : public AtTheMenus {
 protected:
  Hands() {
    Screen::SetPixels({2340, 1080});
    OwnEverything();
    // The target is static, so the lambda captures nothing and doesn't depend on one fixture.
    PointerHandler::afterTap = [](Node& widget) { tapped = &widget; };
    Windows::Ask("", "", "", "", false, {});  // or the window would still have the answer to another test's question
    Windows::CloseAll();
  }
  // The size is global and would reach the next tests.
  ~Hands() override { Screen::SetPixels(Screen::smallest); }

  // SDL gives fingers as shares of the window, with y from the top, while places have y upwards.
  // On 2340 by 1080, pixel (585, 810) becomes (0.25, 0.25).
  void Finger(uint32_t type, Vec2 place) {
    Vec2 pixel = Screen::ToPixels().Apply(place), all = Screen::Pixels();
    SDL_Event event{.type = type};
    event.tfinger.x = pixel.x / all.x;
    event.tfinger.y = 1 - pixel.y / all.y;
    game.Picture(event);
  }
  void Wheel(Vec2 place, float notches) {
    Vec2 pixel = Screen::ToPixels().Apply(place);
    // The wheel event below carries just the notches, so the mouse is moved there first. Unlike a
    // finger, it counts in whole pixels.
    SDL_Event event{.type = SDL_MOUSEMOTION};
    event.motion.x = int(pixel.x);
    event.motion.y = int(Screen::Pixels().y - pixel.y);
    game.Picture(event);
    event = {.type = SDL_MOUSEWHEEL};
    event.wheel.preciseY = notches;
    game.Picture(event);
    game.Wait(0.5f);
  }

  // Returns what answered, if anything did.
  Node* Tap(Vec2 aim) {
    constexpr float unitsPerMillimetre = 11.7f;  // on a screen of six inches
    // About 17 units of spread on each axis. The slip is at most 15 units, in any direction.
    std::normal_distribution<float> miss(0, 1.45f * unitsPerMillimetre);
    std::uniform_real_distribution<float> slip(0, 1.3f * unitsPerMillimetre), direction(0, 6.28f);
    Vec2 place = aim + Vec2{miss(chance), miss(chance)};
    float angle = direction(chance);
    Vec2 way = Vec2{std::cos(angle), std::sin(angle)} * slip(chance);
    // Otherwise a tap that hits nothing would return what the last one hit.
    tapped = nullptr;
    Finger(SDL_FINGERDOWN, place);
    // The finger slides in three moves and lifts where the last one ended.
    for (float share : {0.3f, 0.7f, 1.f}) Finger(SDL_FINGERMOTION, place + way * share);
    Finger(SDL_FINGERUP, place + way);
    return tapped;
  }

  // The nodes belong to the open window, so the list is of use until that closes.
  std::vector<Node*> ButtonsInReach() {
    std::vector<Node*> buttons;
    for (Button* button : UIRoot::Instance->window->GetAll<Button>())
      if (button->interactable && !button->isQuiet && button->IsShown() && IsReachable(button->node))
        buttons.push_back(button->node);
    return buttons;
  }

  std::mt19937 chance{1};
  static inline Node* tapped = nullptr;
};
}  // namespace

TEST_F(Hands, PressWhatTheyMeanInEveryWindow) {
  int taps = 0, missed = 0, wrong = 0;
  for (const std::string& key : AllWindows()) {
    if (key == WindowKey::MainUI || key == WindowKey::NetWaitingView) continue;
    WindowManager::Instance()->CloseAllWindow();
    Open(key, ExampleOf(key).parameters());
    game.Wait(ExampleOf(key).seconds);
    // Ends with this round, so the buttons get their actions back before the next window replaces
    // this one. As taps do nothing meanwhile, the collected nodes stay valid for all 20 tries.
    Blanks blanks;
    for (Node* button : ButtonsInReach()) {
      game.Wait(0.4f);  // he knows what he presses next
      for (int tap = 0; tap < 20; tap++) {
        Node* hit = Tap(button->WorldPosition().XY());
        taps++;
        // A tap without an answer is missed, one answered by another button is wrong, and a right
        // one is neither.
        missed += !hit;
        wrong += hit && hit != button;
      }
    }
  }
  // Without enough taps the shares would say little. Of 5000, fewer than 20 may go wrong and fewer
  // than 50 be missed.
  EXPECT_GT(taps, 4000);
  EXPECT_LT(wrong, taps * 0.004) << "on a neighbour";
  EXPECT_LT(missed, taps * 0.01) << "most of them so soon after a wrong one that they were taken for its second";
}

TEST_F(Hands, PressTwiceWithoutDoingWhatTheyHaveNotSeen) {
  int taps = 0, unseen = 0;
  for (const std::string& key : AllWindows()) {
    if (key == WindowKey::MainUI || key == WindowKey::NetWaitingView) continue;
    // Here the buttons do their work, and a tap may change or close the window. So it is opened
    // afresh for each pair of taps, and the nodes are collected anew.
    auto open = [&] {
      WindowManager::Instance()->CloseAllWindow();
      Open(key, ExampleOf(key).parameters());
      game.Wait(ExampleOf(key).seconds);
      return ButtonsInReach();
    };
    for (size_t i = 0, count = open().size(); i < count; i++) {
      std::vector<Node*> buttons = open();
      // A window may show fewer buttons this time than when they were counted.
      if (i >= buttons.size()) break;
      // Kept as a place, because the button may be gone after the first tap. The second tap aims
      // there again with a miss of its own.
      const Vec2 place = buttons[i]->WorldPosition().XY();
      Node* first = Tap(place);
      game.Wait(0.1f);
      Node* second = Tap(place);
      taps++;
      // Counts pairs in which both taps were answered, by different things. The nodes are compared
      // and not read, as the first may no longer exist.
      unseen += first && second && second != first;
    }
  }
  EXPECT_GT(taps, 200);
  EXPECT_LT(unseen, taps * 0.01);
}

TEST_F(Hands, StopAGlidingListBeforeTheyPressSomethingOnIt) {
  Open(WindowKey::ItemView);
  Blanks blanks;
  Node* cell = ShownNode("itemPrefab:5");
  auto* list = cell->GetInParents<ScrollRect>();
  Vec2 middle = list->node->WorldPosition().XY();
  Finger(SDL_FINGERDOWN, middle);
  // Six moves of 20 units, with no rest before the finger lifts, leave the list with speed.
  for (int step = 1; step <= 6; step++) Finger(SDL_FINGERMOTION, middle + Vec2{0, 20.f * float(step)});
  Finger(SDL_FINGERUP, middle + Vec2{0, 120});
  game.Wait(0.2f);
  EXPECT_GT(list->velocity.y, 100);
  // The first tap just stops the list and presses nothing. The same tap on the resting list gets
  // an answer.
  EXPECT_FALSE(Tap(middle));
  EXPECT_EQ(list->velocity.y, 0);
  EXPECT_TRUE(Tap(middle));
}

TEST_F(Hands, TurnTheWheelOverTheListThatTheySee) {
  Open(WindowKey::ItemView);
  auto* list = ShownNode("itemPrefab")->GetInParents<ScrollRect>();
  Vec2 middle = list->node->WorldPosition().XY();
  auto place = [&] { return list->NormalizedPosition().y; };
  // This place is beside the list, which must stay at its top, where the position is 1.
  Wheel({-500, 0}, -1);
  EXPECT_EQ(place(), 1);
  Wheel(middle, -1);
  float after = place();
  EXPECT_LT(after, 1);
  // Ends what is left of the glide, so that a later change can only come from the wheel.
  list->StopMovement();
  Press({"qaBtn"});
  // Read again with the page open, as the press takes time and may scroll.
  after = place();
  Wheel(middle, -1);
  EXPECT_EQ(place(), after) << "a page lies on it";
}
