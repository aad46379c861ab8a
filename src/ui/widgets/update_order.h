// Draw order by height: what stands further down in the picture stands in front.
#pragma once
#include "engine/graphics/sprite_renderer.h"
#include "engine/prefab.h"

class UpdateOrderStatic : public Component {
 public:
  int offset = 0;
  Maybe<Node> root;  // whose place counts; unset: the whole figure's
  Handle<Drawable> spriteRender;

  void OnFirstFrame() override;

  FIELDS(offset, root)

 protected:
  void UpdateOrder();
};

class UpdateOrderDynamic : public UpdateOrderStatic {
 public:
  void LateUpdate() override { UpdateOrder(); }
};
