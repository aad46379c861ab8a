#include "ui/widgets/update_order.h"

COMPONENT(UpdateOrderStatic);
COMPONENT(UpdateOrderDynamic);

void UpdateOrderStatic::OnFirstFrame() {
  spriteRender = node->Get<Drawable>();
  // Figures hang in the scene's own node, which is no part of them.
  if (!root)
    for (root = node; root->Parent() && root->Parent()->Parent();) root = root->Parent();
  UpdateOrder();
}

void UpdateOrderStatic::UpdateOrder() {
  if (spriteRender && root) spriteRender->order = int(float(offset) - 1000 * root->WorldPosition().y);
}
