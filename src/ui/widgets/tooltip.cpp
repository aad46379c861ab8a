/*
 * Fills both labels with the same text and holds their box 60 above the pointer until the pointer
 * is released.
 */
#include "ui/widgets/tooltip.h"

#include "engine/input.h"
#include "engine/prefab.h"

COMPONENT(Tooltip);

void Tooltip::ShowTip(const std::string& str) {
  tip1->text = tip2->text = str;
  tipObj->SetActive(true);
  Vec2 above = Input::PointerPosition() + Vec2{0, 60};
  tipObj->SetWorldPosition({above.x, above.y, 0});
}

void Tooltip::HideTip() { tipObj->SetActive(false); }

void Tooltip::Update() {
  if (Input::PointerUp()) HideTip();
}
