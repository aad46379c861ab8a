/*
 * Makes, places, turns and ends the nodes that show a skill, and plays its sounds. CreateEffect is
 * where effects come from and may give null, so the functions that take a node accept null and
 * then do nothing. Battle values become floats on their way into a node, a particle system or a
 * line. SkillSound keeps a player from Start to Stop only when there is a loop.
 */
#include "skills/skill_views.h"

#include <numbers>

#include "core/services/resource_manager.h"
#include "engine/animation/motion.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/particle_system.h"

COMPONENT(DrawnRadius);

void DrawnRadius::LateUpdate() {
  // Drawn for a radius of 2 and asked for a reach of 3, the effect gets a scale of 1.5. With reach
  // 0 the scale isn't touched.
  if (reach > 0) node->scale = {reach / radius, reach / radius, 1};
}

Node* CreateEffect(const std::string& resName, LVector2 pos, LFloat reach) {
  Node* effect = nullptr;
  if (ResourceManager* resources = ResourceManager::Instance())
    GuardRule("effect of a skill", [&] {
      // The callback writes into a local variable by reference, so it has to run before this
      // function returns.
      resources->LoadEffect(resName, [&](const Prefab* look) { effect = look ? look->Instantiate(nullptr) : nullptr; });
    });
  PlaceView(effect, pos);
  if (auto* drawn = effect ? effect->Get<DrawnRadius>() : nullptr) {
    drawn->reach = reach.ToFloat();
    // Called at once, so the effect has its size without waiting for the next LateUpdate.
    drawn->LateUpdate();
  }
  return effect;
}

Node* ShowReach(const std::string& resName, LVector2 pos, LFloat reach, LFloat seconds) {
  Node* effect = CreateEffect(resName, pos, reach);
  FillWithin(effect, seconds);
  if (effect) effect->DestroyAfter(seconds.ToFloat());
  return effect;
}

void FillWithin(Node* mark, LFloat seconds) {
  Node* filling = mark ? mark->Child("fill") : nullptr;
  // Only a mark with a child named "fill" that carries a Motion fills; others stay as they are.
  if (auto* motion = filling ? filling->Get<Motion>() : nullptr) motion->grow = seconds.ToFloat();
}

void DestroyView(Node* view) {
  if (view) view->Destroy();
}

void FadeOut(Node* view, float seconds) {
  if (!view) return;
  for (ParticleSystem* particles : view->GetAll<ParticleSystem>()) particles->loop = false;
  view->DestroyAfter(seconds);
}

void PlaceView(Node* view, LVector2 pos) {
  if (view) view->position = pos.ToVector3();
}

void PlaceView(Node* view, LVector2 lastPos, LVector2 pos, float interpolation) {
  // The clamp keeps the view between the two positions: an interpolation of 1.2 counts as 1.
  PlaceView(view, LVector2::Lerp(lastPos, pos, LMath::Clamp01(LFloat(interpolation))));
}

// The half turn about y picks the side and the roll gives the slant: left is (0, 0, 90), right is
// (0, 180, 90). Straight up or down isn't mirrored.
LVector3 AnglesAlong(LVector2 direct) { return {0, direct.x > 0 ? 180 : 0, LVector2::Angle(direct, LVector2::up)}; }

void TurnView(Node* view, LVector3 lastAngles, LVector3 angles, float interpolation) {
  if (!view) return;
  LFloat roll = LMath::Lerp(lastAngles.z, angles.z, LMath::Clamp01(LFloat(interpolation)));
  view->euler = LVector3(angles.x, angles.y, roll).ToVector3();  // half mirrored it would be a line
}

void TurnParticles(Node* view, LVector2 direct, float extraDegrees) {
  if (!view) return;
  // The negated x makes left the zero angle: (-1, 0) gives 0, (0, 1) gives pi/2 and (1, 0) gives
  // pi.
  float radians = std::atan2(direct.y.ToFloat(), -direct.x.ToFloat()) + extraDegrees * std::numbers::pi_v<float> / 180;
  for (ParticleSystem* particles : view->GetAll<ParticleSystem>()) particles->startRotation = radians;
}

void MirrorParticles(Node* view, bool isMirrored) {
  if (!view) return;
  for (ParticleSystem* particles : view->GetAll<ParticleSystem>())
    particles->startRotationY = isMirrored ? std::numbers::pi_v<float> : 0;
}

void ShowAlong(const std::string& resName, LVector2 pos, LVector2 direct, float extraDegrees) {
  Node* effect = CreateEffect(resName, pos);
  if (!effect) return;
  TurnParticles(effect, direct, extraDegrees);
  effect->euler = AnglesAlong(direct).ToVector3();
  effect->DestroyAfter(2);
}

void StretchBolt(Node* bolt, LVector2 from, LVector2 to) {
  if (!bolt) return;
  // That is 2.25 of start size for each unit of distance, so a bolt over 4 units gets 9. Only x is
  // set, and the thickness stays.
  constexpr float sizePerUnit = 1.8f / 0.8f;
  PlaceView(bolt, from);
  TurnParticles(bolt, to - from);
  for (ParticleSystem* particles : bolt->GetAll<ParticleSystem>())
    particles->startSize.x = LVector2::Distance(from, to).ToFloat() * sizePerUnit;
}

void ShowBolt(const std::string& resName, LVector2 from, LVector2 to, float seconds) {
  Node* bolt = CreateEffect(resName, from);
  if (!bolt) return;
  StretchBolt(bolt, from, to);
  bolt->DestroyAfter(seconds);
}

void DrawBeam(Node* beam, LVector2 from, LVector2 to, LVector2 senderPos) {
  if (!beam) return;
  for (LineRenderer* line : beam->GetAll<LineRenderer>()) {
    line->SetPoint(0, from.ToVector2());
    line->SetPoint(1, to.ToVector2());
    line->layer = SortingLayer::Scene;
    // The lower the sender stands, the higher the order: y of 2 gives -1950, y of -2 gives 2050.
    line->order = int(-1000 * senderPos.y.ToFloat()) + 50;
  }
}

void SkillSound::Start(LVector2 at, const std::string& start, const std::string& loop, float volume) {
  AudioManager* audio = AudioManager::Instance();
  // A single sound out of sight is dropped, but a loop starts anyway, since MoveTo may bring it
  // into sight later.
  if (!audio || (loop.empty() && !AudioManager::IsInSight(at.ToVector2()))) return;
  GuardRule("sound of a skill", [&] {
    if (loop.empty()) return audio->PlayOnce(start, volume);
    // A second Start without a Stop goes on with the same player. MoveTo needs it, so it comes
    // first.
    if (!player) player = audio->GetAudioPlayer();
    MoveTo(at);
    player->audioSource->volume = volume;
    player->Play(start, false);
    player->Play2(loop, true);
  });
}

void SkillSound::MoveTo(LVector2 at) {
  if (player) player->SetPlace(at.ToVector2());
}

void SkillSound::Stop() {
  if (!player) return;
  player->Play("", false);
  player->Stop();
  // With the handle gone, a second Stop does nothing and the next looping Start gets a player
  // anew.
  player = nullptr;
}
