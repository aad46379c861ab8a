// One of the orbs that circle a hero's head, one for every element he has chosen.
#pragma once
#include "engine/drawable.h"
#include "engine/prefab.h"

class CircleMove : public Component {
 public:
  Maybe<Node> target;
  float angle = 0;  // degrees; orbs start spread over the circle
  float radiusX = 0.2f, radiusY = 0.06f;

  void OnCreated() override { renderers = node->GetAll<Drawable>(); }
  void Update() override;

  FIELDS(target, angle, radiusX, radiusY)

 private:
  std::vector<Drawable*> renderers;
};
