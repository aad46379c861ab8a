// The local player's hand: sticks, buttons and keys become commands. Directions are sent as whole numbers, so that
// every phone gets the same, and only when they have changed.
#pragma once
#include <optional>

#include "core/math/lfloat.h"
#include "core/simulation/memory.h"
#include "engine/geometry.h"
#include "engine/input.h"
#include "engine/singleton.h"

class ActorPlayer;

class PlayerControl : public Singleton<PlayerControl> {
 public:
  static inline Ptr<ActorPlayer> controlActor;  // set with the local hero; without him no key moves anybody
  static inline LFloat attackCdTime;            // engine seconds; the attack button is refused until then
  static inline int32_t AttackX = 0, AttackY = 0, MoveX = 0, MoveY = 0;  // the last ones sent

  // For the hero's new body: what was held before counts no more.
  static void TakeOver(Ptr<ActorPlayer> hero);
  // He has been called to a place that the player doesn't know yet: a direction counts only once it is pressed anew.
  static void LetGo();
  static void MoveState(bool value);           // the move stick is held
  static void MoveDirect(float x, float y);    // 80 is full speed
  static void AttackDirect(float x, float y);  // the aim
  static void Attack(bool value);              // the attack button is held

  void Update() override;  // the keys

 private:
  static void Walk(bool value);
  static void WalkTowards(float x, float y);
  void ReadMoveKeys();

  static inline bool isStickHeld = false;
  static inline std::vector<Key> spentKeys;           // held since before he was called away
  static inline std::optional<double> moveHeldSince;  // engine seconds
  static inline bool mustMoveAgain = false;           // the hero stopped while the stick was held on
  static inline bool mustAttackAgain = false;         // the attack button is held, and he couldn't yet
  static inline Vec2 aim;                             // of the attack stick, while it is held
  static inline bool moveStatus = false;              // move keys were held in the last picture
};
