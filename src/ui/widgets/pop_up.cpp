#include "ui/widgets/pop_up.h"

#include "engine/input.h"
#include "engine/screen.h"
#include "engine/ui/layout.h"

COMPONENT(PopUp);
COMPONENT(ItemSelect);

void PlaceOnScreen(Node* tip, Vec3 place) {
  if (auto* fitter = tip->Get<SizeFitter>()) fitter->Fit();
  auto inside = [](float at, float size, float screen) {
    return std::abs(at) + size / 2 > screen / 2 ? std::copysign(screen / 2 - 0.6f * size, at) : at;
  };
  Vec2 size = tip->Size(), screen = Screen::Size();
  tip->SetWorldPosition({inside(place.x, size.x, screen.x), inside(place.y, size.y, screen.y), place.z});
}

void PopUp::ShowAt(Vec3 place) {
  node->SetActive(true);
  PlaceOnScreen(node, place);
}

void PopUp::Update() {
  if (Input::PointerDown()) node->SetActive(false);
}
