// Draw order by height: what stands further down in the picture stands in front.
#pragma once
#include "engine/drawable.h"
#include "engine/prefab.h"

// Down the screen, 1000 steps a world unit.
inline int OrderAt(const Node& node, int offset) { return int(float(offset) - 1000 * node.WorldPosition().y); }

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
