/*
 * Shows tips and shifts them in from the edges of the screen; a press of the pointer hides them
 * again.
 */
#include "ui/widgets/pop_up.h"

#include "engine/input.h"
#include "engine/screen.h"
#include "engine/ui/layout.h"

COMPONENT(PopUp);
COMPONENT(ItemSelect);

void PlaceOnScreen(Node* tip, Vec3 place) {
  if (auto* fitter = tip->Get<SizeFitter>()) fitter->Fit();
  auto inside = [](float at, float size, float pivot, float screen) {
    // Places count from the screen's middle. On a width of 1000, a tip 200 wide with its pivot at
    // 0.5 that is wanted at 450 would reach 550, so it goes to 500 - 20 - 100 = 380.
    float below = pivot * size, above = size - below, edge = screen / 2, margin = size / 10;
    return at + above > edge ? edge - margin - above : at - below < -edge ? margin + below - edge : at;
  };
  Vec2 size = tip->Size(), pivot = tip->pivot, screen = Screen::Size();
  tip->SetWorldPosition(
      {inside(place.x, size.x, pivot.x, screen.x), inside(place.y, size.y, pivot.y, screen.y), place.z});
}

void PopUp::ShowAt(Vec3 place) {
  node->SetActive(true);
  PlaceOnScreen(node, place);
}

void PopUp::Update() {
  if (Input::PointerDown()) node->SetActive(false);
}
