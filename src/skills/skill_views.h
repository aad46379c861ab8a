// What is seen and heard of skills. Nothing here changes the battle, and all of it bears a view that isn't there.
#pragma once
#include <string>

#include "core/math/lvector.h"
#include "core/services/audio_manager.h"
#include "engine/prefab.h"

// On effects that show how far something reaches. Skills of different reach share them.
class DrawnRadius : public Component {
 public:
  float radius = 1;            // for which it is drawn, in world units
  float reach = 0;             // that it shows instead; 0: the drawn one
  void LateUpdate() override;  // the place of a view is set anew in each picture, and its size with it
  FIELDS(radius)
};

// An effect at a point; the caller ends it. None for an empty name, and in a battle without views. One that shows a
// reach shows this one.
Node* CreateEffect(const std::string& resName, LVector2 pos, LFloat reach = 0);
// The same, and it ends by itself. A mark on the ground fills until then.
Node* ShowReach(const std::string& resName, LVector2 pos, LFloat reach, LFloat seconds = 2);
void FillWithin(Node* mark, LFloat seconds);
void DestroyView(Node* view);
// No more particles come, and the last ones get some seconds to end by themselves.
void FadeOut(Node* view, float seconds);

void PlaceView(Node* view, LVector2 pos);
void PlaceView(Node* view, LVector2 lastPos, LVector2 pos, float interpolation);

// Effects are drawn pointing up, and mirrored when they point to the right. These Euler angles turn one along a
// direction.
LVector3 AnglesAlong(LVector2 direct);
void TurnView(Node* view, LVector3 lastAngles, LVector3 angles, float interpolation);
// The pictures of particles don't turn with their view. They are drawn pointing left, those of projectiles up.
void TurnParticles(Node* view, LVector2 direct, float extraDegrees = 0);
void MirrorParticles(Node* view, bool isMirrored);

// An effect that points along a direction, and ends by itself.
void ShowAlong(const std::string& resName, LVector2 pos, LVector2 direct, float extraDegrees = 0);

// Lightning between two points.
void StretchBolt(Node* bolt, LVector2 from, LVector2 to);
void ShowBolt(const std::string& resName, LVector2 from, LVector2 to, float seconds = 1);

// A beam, just in front of the figure that sends it.
void DrawBeam(Node* beam, LVector2 from, LVector2 to, LVector2 senderPos);

// A start sound, and a loop that follows it until Stop. It holds a channel only as long as it loops.
class SkillSound {
 public:
  void Start(LVector2 at, const std::string& start, const std::string& loop, float volume = 1);
  void MoveTo(LVector2 at);
  void Stop();

 private:
  Handle<AudioPlayer> player;
};
