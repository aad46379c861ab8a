// How much of a shield is left.
#pragma once
#include "engine/ui/image.h"

class ShieldBar : public Component {
 public:
  Handle<Image> image;

  void SetDate(float fillCount) { image->fillAmount = std::min(fillCount, 1.f); }

  FIELDS(image)
};
