/*
 * Lays a row of arrows from the node to targetPos anew in each frame and shifts it a little
 * further along, so that it seems to crawl. Arrows come from a pool that grows when needed.
 */
#include "ui/world/straight_arrow_guidance.h"

#include "engine/time.h"

COMPONENT(StraightArrowGuidance);

void StraightArrowGuidance::Update() {
  if (!arrowPrefab) return;
  Vec2 from = node->WorldPosition().XY(), way = targetPos - from;
  float length = Length(way);
  // Also keeps a length of 0 from the division below, as long as destroyDistance is not negative.
  if (length <= destroyDistance) return node->Remove(this);
  // Wrapping at one spacing goes unseen, because each arrow then stands where the next one was.
  currentScrollOffset = std::fmod(currentScrollOffset + Time::delta * scrollSpeed, arrowSpacing);
  size_t count = 0;
  // With the default offsets, a length of 1 and a scroll of 0.05, arrows stand at 0.25, 0.45 and
  // 0.65.
  for (float along = startOffset + currentScrollOffset; along < length - endOffset; along += arrowSpacing) {
    if (count == arrowPool.size()) arrowPool.push_back(arrowPrefab->Instantiate(node));
    Node& arrow = *arrowPool[count++];
    Vec2 at = from + way * (along / length);
    arrow.SetActive(true);
    arrow.SetWorldPosition({at.x, at.y, 0});
    // By its own place, not by `way`: a hero who faces left mirrors all that hangs on him.
    arrow.euler.z = std::atan2(arrow.position.y, arrow.position.x) * 57.29578f - 90;
  }
  // Those left over from a longer way are hidden and kept.
  for (; count < arrowPool.size(); count++) arrowPool[count]->SetActive(false);
}

void StraightArrowGuidance::OnDestroyed() {
  for (auto& arrow : std::exchange(arrowPool, {}))
    if (arrow) arrow->Destroy();
}
