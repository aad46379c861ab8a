// Straight looks through the level: where does a line first meet something? It is walked in steps of 0.04 units, a
// fifth of a cell, so anything thinner may be missed.
#pragma once
#include "core/contacts/collider2d.h"

struct EHit2D {
  LVector2 hitPos;
  LVector2 normal;         // zero for circles
  Ptr<BaseObject> hitObj;  // none for a wall
};

class EPhysics2D {
 public:
  // Of a beam's bright core. Beams are aimed at feet, and a fighter's circle only stands on them: a mere line would
  // graze it and go on.
  static constexpr LFloat beamRadius = 0.03_lf;

  // Ends at the first actor, obstacle or obstacle cell, or at the first step beyond the length, which isn't looked at.
  // A beam has a radius, with which it meets actors.
  static EHit2D RaycastLine(LVector2 originPos, LVector2 direct, LFloat length, Ptr<BaseObject> excluded,
                            LFloat radius = 0);
  // Only obstacles; true when one is in the way. needMove puts hitPos one step back.
  static bool RaycastObstacle(LVector2 originPos, LVector2 direct, LFloat length, bool needMove, EHit2D& eHit2D);
  static bool HasCollider(LayerType layerType, LVector2 direct, EHit2D& eHit2D, Ptr<BaseObject> excluded,
                          LFloat radius = 0);
};
