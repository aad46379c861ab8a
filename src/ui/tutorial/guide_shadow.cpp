// The tutorial's last scene: something comes out of the passage, strikes the hero and makes off with his Earth.
#include "actors/body/actor_data.h"
#include "actors/hero/actor_player.h"
#include "actors/hero/skill_manager.h"
#include "core/services/animation_name.h"
#include "core/services/camera_manager.h"
#include "core/services/event_system.h"
#include "core/services/event_type.h"
#include "core/services/resource_manager.h"
#include "data/player/client_data.h"
#include "data/tables/home_tables.h"
#include "engine/animation/tween.h"
#include "engine/routine.h"
#include "ui/tutorial/guide_objects.h"

namespace {
// Plays the scene as one routine that starts in the first frame and ends by destroying its own
// node. The node carries the position, while body is what gets hidden, so the routine's owner
// stays active when the figure can't be seen.
class GuideShadow : public Component {
 public:
  void OnCreated() override { animationManager = node->Get<AnimationManager>(); }
  void OnShown() override { LoopMusic("1002"); }
  void OnHidden() override { LoopMusic("1004"); }
  void OnFirstFrame() override { StartRoutine(this, StartAI()); }

  FIELDS(appearEffect, disappearEffect, hitEffect, slashEffect, amazingEffect, lifeEffect, guideNpc, body, initPos,
         movePos)

 private:
  Routine StartAI();

  static void LoopMusic(const char* audioKey) {
    if (AudioManager* audio = AudioManager::Instance())
      audio->musicAudioPlayer->Play(AudioCFG::items[audioKey].Value, true);
  }
  static void ShowAt(Vec2 place, const std::string& effect) { SkillManager::ShowEffect(place.x, place.y, effect, 2); }
  static Vec2 HeroPlace() { return ClientData::actorPlayer->logicPosition.ToVector3().XY(); }
  Vec2 Place() const { return node->WorldPosition().XY(); }
  // A point 0.2 short of the hero, on the line from him to here. With the hero at (0, 0) and this
  // node at (3, 4) the length is 5 and the result (0.12, 0.16). When both stand on one spot there
  // is no direction and the division would be by zero, so his own place is taken.
  Vec2 BeforeHero() const {
    Vec2 way = Place() - HeroPlace();
    return Length(way) < 1e-5f ? HeroPlace() : HeroPlace() + way * (0.2f / Length(way));
  }
  // Turns by rotating about the vertical axis; a place straight above or below keeps the present
  // direction.
  void Face(Vec2 place) {
    if (place.x != Place().x) node->euler.y = place.x > Place().x ? 0 : 180;
  }
  // Only starts the move, which takes 0.3 seconds. The caller has to wait that long itself if the
  // next step depends on the arrival.
  void Dash(Vec2 to, const char* state) {
    animationManager->Play(state);
    Tween::MoveWorld(node, to, 0.3f);
  }
  void Vanish() {
    body->SetActive(false);
    ShowAt(Place(), disappearEffect);
  }
  void DrawLifeFromHero() {
    Node* life = ResourceManager::Instance()->LoadEffectInstance(lifeEffect, nullptr);
    // Without the effect the scene simply goes on; the Earth is taken in StartAI and doesn't
    // depend on it.
    if (!life) return;
    life->position = ClientData::actorPlayer->logicPosition.ToVector3();
    Tween::MoveWorld(life, Place() + Vec2{0, 0.3f}, 0.3f);
    life->DestroyAfter(0.2f);
  }

  std::string appearEffect, disappearEffect, hitEffect, slashEffect, amazingEffect, lifeEffect;
  Handle<Node> guideNpc, body;
  Vec2 initPos, movePos;
  Handle<AnimationManager> animationManager;
};
COMPONENT(GuideShadow);

// The waits are the scene's time line and add up to 4.5 seconds; effects and moves run beside
// them. Changing one wait shifts everything after it.
Routine GuideShadow::StartAI() {
  Face(HeroPlace());
  CameraManager::Instance()->Shake(0.5f, 0.3f, 10, nullptr);
  co_await Wait(0.5f);
  ShowAt(Place(), appearEffect);
  co_await Wait(0.3f);
  body->SetActive(true);
  co_await Wait(0.3f);
  Dash(movePos, AnimationName::Run);
  Face(movePos);
  co_await Wait(0.2f);
  animationManager->Play(AnimationName::Idle);
  co_await Wait(0.2f);

  EventSystem::DispatchEvent(EventType::ShowDialogue);
  SkillManager::ShowEffect(node, slashEffect, 2);
  // The goal is worked out once, as the dash begins, so a hero who moves meanwhile isn't followed.
  // The hit effect below asks for his place anew.
  Dash(BeforeHero(), AnimationName::Skill_Attack1);
  co_await Wait(0.3f);
  ShowAt(HeroPlace(), hitEffect);
  co_await Wait(0.2f);
  animationManager->Play(AnimationName::Idle);
  co_await Wait(0.3f);
  Face(movePos);
  co_await Wait(0.3f);
  SkillManager::ShowEffect(guideNpc, amazingEffect, 1);
  SkillManager::ShowEffect(ClientData::actorPlayer->view, amazingEffect, 1);
  co_await Wait(0.2f);
  DrawLifeFromHero();
  co_await Wait(0.2f);
  // Removed before the event goes out, so that whoever answers it finds the Earth already gone.
  ClientData::actorData->elements.Remove(uint32_t(ElementType::Earth));
  EventSystem::DispatchEvent(EventType::UpdateElement);
  animationManager->Play(AnimationName::Disappear);
  co_await Wait(0.3f);

  Vanish();
  // The node jumps while the body is hidden; the figure then seems to appear at movePos instead of
  // sliding there.
  node->SetWorldPosition({movePos.x, movePos.y, 0});
  co_await Wait(0.3f);
  body->SetActive(true);
  animationManager->Play(AnimationName::Idle);
  ShowAt(Place(), appearEffect);
  co_await Wait(0.3f);
  Dash(initPos, AnimationName::Disappear);
  // As long as the dash, so it vanishes on reaching initPos.
  co_await Wait(0.3f);
  Vanish();
  co_await Wait(0.3f);
  EventSystem::DispatchEvent(EventType::UpdateGuideStep, GuideStepEnum::GuideEnd);
  CameraManager::Instance()->SetTarget(ClientData::actorPlayer->view);
  // Comes last, since the routine was started on a component of this node.
  node->Destroy();
}
}  // namespace
