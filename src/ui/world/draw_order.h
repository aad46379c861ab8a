// Draw order by height: what stands further down in the picture stands in front.
#pragma once
#include "engine/graphics/sprite_renderer.h"

class UpdateOrderStatic : public Component {
 public:
  int offset = 0;
  Maybe<Node> root;
  Handle<Drawable> spriteRender;

  void OnFirstFrame() override {
    spriteRender = node->Get<Drawable>();
    if (!root)
      for (root = node; root->Parent() && root->Parent()->Parent();) root = root->Parent();
    Sort();
  }
  void Sort() {
    if (spriteRender && root) spriteRender->order = OrderAt(*root, offset);
  }
  FIELDS(offset, root)
};

class UpdateOrderDynamic : public UpdateOrderStatic {
 public:
  void Update() override { Sort(); }
};
