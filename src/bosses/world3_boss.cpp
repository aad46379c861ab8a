/*
 * Leads a boss through a fixed round of steps and, below half his health, a fight over an element
 * he holds. UpdateLogic takes a step when no skill runs and delayTime has passed; steps cast a
 * skill or set a pose and, as a rule, a new delayTime. While he holds an element, damage goes to
 * kernelHp and not to his health, and orbs are set out in the room. Breaking the kernel cancels
 * his skill and timers and leaves him dazed. The orbs' own actor stands at the end.
 */
#include "bosses/world3_boss.h"

#include "actors/body/actor_factory.h"
#include "actors/body/battle_feedback.h"
#include "core/services/animation_name.h"
#include "data/tables/cells.h"
#include "data/tables/tuning.h"
#include "map/grid/map_grid.h"
#include "map/rooms/map_room.h"
#include "skills/skill_math.h"
#include "skills/skill_views.h"

namespace {
constexpr LFloat roarTime = 2, absorbTime = 10, giddyTime = 5, exposedTime = 5, captureTime = 3;  // seconds
constexpr int elementCount = 6;
}  // namespace

const char* World3Boss::RestKey() const { return Tuning::RegentPause; }
const char* World3BossCut::RestKey() const { return Tuning::LesserRegentPause; }

void World3Boss::Init() {
  actorData->isImmune.Set(true, this);
  if (HasKernel()) SetShield(OwnParameter());
  ShowBossAppear("3", [this] {
    startAI = true;
    world3BossStateSkill = World3BossStateSkill::Skill0;
  });
}

void World3Boss::LoadAssetsComplete() {
  if (view) bossKernel = view->FindDeep("Kernel");
  ShowKernel(false);
}

void World3Boss::UpdateLogic() {
  using enum World3BossState;
  SteadfastBoss::UpdateLogic();
  if (actorData->isDead || !startAI) return;
  UpdateBombClock();
  // The bomb clock above runs on through skills and pauses; the round does not.
  if (skillBase || Now() < delayTime) return;
  // The state begins as None, so he roars before his first step too, and again if healing lifts
  // him back over half.
  World3BossState stage = HasKernel() && HpShare() < LFloat::half ? Stage2 : Stage1;
  if (stage != world3BossState) Roar(stage);  // and he goes on in the same frame
  // Absorb puts its 10 seconds in place of the roar's 2. The round is not reset, so afterwards he
  // takes the step that was due.
  stage == Stage2 && !HoldsElement() ? Absorb() : Step();
}

void World3Boss::Roar(World3BossState stage) {
  // A timer left by BossTurnOver would otherwise change his pose and immunity in the middle of the
  // roar.
  DropTimers();
  PlayAnimation(AnimationName::Roar);
  world3BossState = stage;
  delayTime = Now() + roarTime;
  ShowEffect("W3Boss_Shout");
}

void World3Boss::Absorb() {
  DropTimers();
  actorData->isImmune.Set(true, this);
  SetKernelHp(int(OwnParameter()));
  // Ids start at 1 because 0 means none, and the whirl looks up its winds by id - 1. The orbs'
  // copy is not cleared when the kernel breaks.
  World3BossBomb::element = bossElementId = LRandom::Range(1, elementCount + 1);
  delayTime = Now() + absorbTime;
  ShowGainElement();
}

// He seems to draw it out of one of the heroes.
void World3Boss::ShowGainElement() {
  ShowImmune(true);
  PlayAnimation(AnimationName::Learn);
  List<LVector2> sources;
  for (Ptr<ActorData> player : GameData::actorDatas)
    if (!player->isDead && !player->isLeave) sources.Add(player->actorBase->logicPosition);
  if (sources.IsEmpty()) return;
  LVector2 from = AnyOf(sources);
  elementEffect = CreateEffect("W3Boss_ElementOrb_" + std::to_string(bossElementId), from);
  ShowEffect("W3Boss_AbsorbElement");
  auto fly = [this, from](LFloat share) {
    if (!elementEffect) return;
    // The end is read anew each time, so the orb still meets the kernel if he has moved.
    Vec3 start = from.ToVector3(), end = bossKernel ? bossKernel->WorldPosition() : logicPosition.ToVector3();
    elementEffect->position = start + (end - start) * LMath::Clamp01(share).ToFloat();
  };
  ContinueDo(2, fly, [this] {
    DestroyView(elementEffect);
    ShowEffect("W3Boss_GenerateOrb");
  });
}

void World3Boss::Step() {
  using enum World3BossStateSkill;
  World3BossStateSkill step = world3BossStateSkill;
  // The next step is stored before this one acts, as several cases return at once. It relies on
  // the enum's order: Skill4_1 leads to Skill4_1_Next, which waits until the strike's skill has
  // ended.
  world3BossStateSkill = step == Skill4_4_Next ? Skill0 : World3BossStateSkill(int(step) + 1);
  switch (step) {
    case None:
      break;
    case Skill0:
      return Cast(0);
    case Skill0Next:
      return RestAfterOpener();
    case SkillReady4:
      PlayAnimation(AnimationName::Idle);
      After(Pause(), [this] { PlayAnimation(AnimationName::AttackReady); });
      // With an AttackInterval of 1000 he idles for 1 second, holds the ready pose for 1.5 and
      // strikes at 2.5.
      delayTime = Now() + Pause() + 1.5_lf;
      break;
    case Skill4_1:
    case Skill4_2:
    case Skill4_3:
      return Cast(1);
    case Skill4_1_Next:
    case Skill4_2_Next:
    case Skill4_3_Next:
      BossDisappear();
      delayTime = Now() + Pause();
      break;
    case Skill4_4:
      return Cast(2);
    case Skill4_4_Next:
      BossTurnOver();
      delayTime = Now() + Milli(ParameterUInt(RestKey()));
      break;
  }
}

void World3Boss::RestAfterOpener() {
  actorData->isImmune.Set(HoldsElement(), this);
  // With an element there is no daze and no new delayTime, so the round goes straight on.
  if (HoldsElement()) return;
  PlayAnimation(AnimationName::Dizzy);
  ShowMood("Buff_Stun", giddyTime, dizzyPos);
  delayTime = Now() + giddyTime;
}

// His next strike shows him again.
void World3Boss::BossDisappear() {
  SetVisible(false, this);
  // The next strike lifts the hiding and sets the immunity afresh, for the same owner as here.
  actorData->isImmune.Set(true, this);
  PlayAnimation(AnimationName::Disappear);
  ShowEffect("W3Boss_Disappear");
  ShowImmune(false);
  // Step waits just as long before the next strike, so the shell returns about when he does.
  if (HoldsElement()) After(Pause(), [this] { ShowImmune(true); });
}

void World3Boss::BossTurnOver() {
  actorData->isImmune.Set(false, this);
  PlayAnimation(AnimationName::Pull);
  ShowImmune(false);
  ShowKernel(HoldsElement());
  // Two clocks run from here: this one closes his opening after 5 seconds, while the rest in
  // delayTime decides when the round goes on.
  After(exposedTime, [this] {
    ShowKernel(false);
    PlayAnimation(AnimationName::Idle);
    actorData->isImmune.Set(HoldsElement(), this);
    ShowImmune(HoldsElement());
  });
}

void World3Boss::ReduceHpValue(Ptr<ActorBase> caster, uint32_t damageValue) {
  if (!HoldsElement() || actorData->isDead) return SteadfastBoss::ReduceHpValue(caster, damageValue);
  ShowDamageEffect();
  // With 300 left, a hit of 100 leaves 200. A hit of 250 then breaks the kernel, and the 50 over
  // are lost, not taken from his health. A hit equal to what is left breaks it too.
  if (damageValue < uint32_t(kernelHp)) return SetKernelHp(kernelHp - int(damageValue));
  BossBreak();
  // This has to come before Capture, which sets a timer of its own.
  DropTimers();
  Capture();
}

void World3Boss::SetKernelHp(int left) {
  kernelHp = left;
  actorData->currShield = uint32_t(left);
  UpdateShield();
}

void World3Boss::BossBreak() {
  SetKernelHp(0);
  bossElementId = 0;
  CancleSkill();
  ShowKernel(false);
  DestroyView(elementEffect);
  ShowEffect("W3Boss_GenerateOrb");
  ShowEffect("W3Boss_ImmuneBroken");
}

// It lasts only while delayTime keeps him from taking the next element.
void World3Boss::Capture() {
  actorData->isImmune.Set(false, this);
  ShowImmune(false);
  PlayAnimation(AnimationName::Dizzy);
  // If delayTime runs out within these 3 seconds, Absorb comes first and its DropTimers takes this
  // cast away.
  After(captureTime, [this] { Cast(0); });
}

void World3Boss::UpdateBombClock() {
  // The clock starts when he holds an element and no orb is left, and goes off once, 2 seconds
  // later. Losing the element or having orbs again resets it.
  if (!HoldsElement() || !pets.IsEmpty()) {
    canPlaneBomb = false;
  } else if (!std::exchange(canPlaneBomb, true)) {
    hasPlaneBomb = false;
    // Reached in the first such frame alone, as the exchange has set the flag by the next.
    planeTime = Now() + 2;
  } else if (Now() > planeTime && !std::exchange(hasPlaneBomb, true)) {
    PlaneBomb();
  }
}

// One in each quarter of the room.
void World3Boss::PlaneBomb() {
  const MapRoom& room = *actorData->mapRoom;
  // Multiplying before dividing keeps the quarters close: a room 22 wide gives columns 5 and 16,
  // where 22 / 4 * 3 would give 15.
  for (int y : {1, 3})
    for (int x : {1, 3}) CreateBomb(room.offsetX + room.mapSizeX * x / 4, room.offsetY + room.mapSizeY * y / 4);
}

void World3Boss::CreateBomb(int gridX, int gridY) {
  LVector2 cell = MapManager::FindGridByRange(MapManager::GetPos({gridX, gridY}), 2);
  constexpr bool showBirthEffect = true;
  ActorFactory::CreateActor(actorData->cfgVo->Id + 1, MapManager::GetPos(cell), actorData->campType, actorData->mapRoom,
                            this, 0, showBirthEffect);
}

void World3Boss::Die() {
  // BossDisappear may have hidden him.
  SetVisible(true, this);
  SteadfastBoss::Die();
  SetShield(0);
  ShowKernel(false);
  ShowImmune(false);
  DestroyView(elementEffect);
  ShowEffect("W3BossDie");
  // The loop walks a list taken out of pets, so an orb's death can't change it on the way.
  for (Ptr<ActorBase> orb : std::exchange(pets, {})) orb->ReduceHpValue(nullptr, 1000);
}

void World3Boss::ShowKernel(bool isShown) {
  if (bossKernel) bossKernel->SetActive(isShown);
}

void World3Boss::ShowImmune(bool isShown) {
  // An effect already held is kept, so repeated calls don't pile up shells.
  if (!isShown) DestroyView(bossImmuneEffect);
  else if (!bossImmuneEffect) bossImmuneEffect = BattleFeedback::HeldEffect(view, "W3Boss_Immune");
}

void World3BossBomb::LoadAssetsComplete() {
  // The look is chosen once, as the assets load; an element taken later doesn't change orbs
  // already out.
  for (int each = 1; view && each <= elementCount; each++)
    if (Node* look = view->FindDeep("Element" + std::to_string(each))) look->SetActive(each == element);
}

// Its timers stand still, so none would remove one that has died before its fuse was lit.
void World3BossBomb::UpdateLogic() {
  if (actorData->isDead) Kill();
  else if (!skillBase) Cast(0);
}
