/*
 * Stacks a node's active children from its top edge down, and sizes nodes to their content.
 * Arrange and PreferredSize both run a child's SizeFitter before measuring it, so nested groups
 * settle from the inside out.
 */
#include "engine/ui/layout.h"

COMPONENT(VerticalGroup);
COMPONENT(SizeFitter);

void VerticalGroup::Arrange() {
  Rect rect = node->LocalRect();
  float y = rect.y + rect.height - top;
  for (Node* child : node->Children()) {
    if (!child->IsActiveSelf()) continue;
    if (auto* fitter = child->Get<SizeFitter>()) fitter->Fit();
    Vec2 size = child->Size() * child->scale.XY();
    float x = align == TextAlign::Left    ? rect.x + left + size.x * child->pivot.x
              : align == TextAlign::Right ? rect.x + rect.width - right - size.x * (1 - child->pivot.x)
                                          : rect.x + (rect.width + left - right) / 2 + size.x * (child->pivot.x - 0.5f);
    // The position is that of the pivot: from y = 100, a child 40 high with pivot 0.5 lands at 80,
    // and the next one starts at 60 less the spacing.
    child->position = {x, y - size.y * (1 - child->pivot.y), 0};
    y -= size.y + spacing;
  }
}

Vec2 VerticalGroup::PreferredSize() {
  Vec2 size{0, top + bottom};
  int shown = 0;
  for (Node* child : node->Children()) {
    if (!child->IsActiveSelf()) continue;
    if (auto* fitter = child->Get<SizeFitter>()) fitter->Fit();
    size.x = std::max(size.x, child->Size().x * child->scale.x + left + right);
    // Spacing goes only between rows: three of 20 with spacing 5 need 70 plus the insets.
    size.y += child->Size().y * child->scale.y + (shown++ ? spacing : 0);
  }
  return size;
}

namespace {
// The picture of a group is only its background.
LayoutElement* ContentOf(Node* node) {
  if (auto* group = node->Get<VerticalGroup>()) return group;
  return node->Get<LayoutElement>();
}
}  // namespace

void SizeFitter::SetLayoutVertical() {
  LayoutElement* element = ContentOf(node);
  if (!element) return;
  node->SetSize({node->Size().x, std::max(least.y, element->PreferredSize().y)});
  // Rows hang from the top edge, which the new height may have moved.
  if (auto* group = node->Get<VerticalGroup>()) group->Arrange();
}

void SizeFitter::SetLayoutHorizontal() {
  if (LayoutElement* element = ContentOf(node))
    node->SetSize({std::max(least.x, element->PreferredSize().x), node->Size().y});
}

void SizeFitter::Fit() {
  // Width first, since the height that a text wants can depend on it.
  if (horizontal) SetLayoutHorizontal();
  if (vertical) SetLayoutVertical();
}
