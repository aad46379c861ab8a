/*
 * Carries its node round the target on a flat ellipse, 5 degrees per update, so 72 updates make a
 * turn, and destroys the node once the target is gone.
 */
#include "ui/world/circle_move.h"

COMPONENT(CircleMove);

void CircleMove::Update() {
  if (!target) return node->Destroy();
  constexpr float degreesPerPicture = 5, degree = 3.14159265f / 180, height = 0.17f;
  node->alpha = target->IsActive() ? 1 : 0;
  angle += degreesPerPicture;
  float x = radiusX * std::sin(angle * degree), y = radiusY * std::cos(angle * degree);
  // With the parent at height 2 this is -2000, and the orb gets -2010 or -1990.
  float order = -1000 * target->Parent()->WorldPosition().y;
  for (Drawable* renderer : renderers) renderer->order = int(order + (y > 0 ? -10 : 10));  // behind the head, before it
  node->SetWorldPosition(target->WorldPosition() + Vec3{x, y + height, 0});
}
