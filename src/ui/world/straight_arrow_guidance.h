// A trail of arrows that crawl over the ground, from its node to a place. It ends when he has arrived.
#pragma once
#include "engine/prefab.h"

class StraightArrowGuidance : public Component {
 public:
  const Prefab* arrowPrefab = nullptr;
  Vec2 targetPos;
  float arrowSpacing = 0.2f;
  float startOffset = 0.2f, endOffset = 0.2f;  // left free at both ends
  float destroyDistance = 0.2f;
  float scrollSpeed = 0.3f;  // units a second
  std::vector<Handle<Node>> arrowPool;

  void SetTargetPos(Vec2 value) { targetPos = value; }

  void OnCreated() override { arrowPrefab = Prefab::Load("Prefabs/Map/PathArrow"); }
  void Update() override;
  void OnDestroyed() override;

  FIELDS(targetPos, arrowSpacing, startOffset, endOffset, destroyDistance, scrollSpeed)

 private:
  float currentScrollOffset = 0;
};
