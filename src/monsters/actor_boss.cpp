/*
 * Stages the entrance, rage and death of bosses and helps them to choose skills. An entrance runs
 * on timers: HoldRoom holds heroes and camera step by step, the banner comes up meanwhile, and a
 * last timer frees the heroes and starts the fight. Heroes are held in the name of this boss, and
 * holdsCamera notes whether it has the camera, so OnRemoved can give back just what it took.
 */
#include "monsters/actor_boss.h"

#include "actors/body/battle_codes.h"
#include "actors/body/battle_feedback.h"
#include "actors/body/heroes.h"
#include "core/services/camera_manager.h"
#include "core/services/windows.h"
#include "data/player/client_data.h"
#include "data/tables/buff_tables.h"
#include "data/tables/cells.h"
#include "data/tables/language_manager.h"
#include "map/rooms/map_room.h"
#include "skills/skill_math.h"

// With the default half second the hold ends after 3 seconds and the heroes go free after 3.5. The
// hold must end first, as its next step would seize them again. They are freed even if the boss
// has died; only start is left out.
void StarMonster::ShowBossAppear(const std::string& key, std::function<void()> start, LFloat bannerTime) {
  HoldRoom(bannerTime + 2.5_lf, 0.2f);
  DelayDo(bannerTime, [this, key, start] {
    if (!actorData->isDead) ShowBanner(key);
    DelayDo(3, [this, start] {
      ForbidActor(false);
      if (!actorData->isDead) start();
    });
  });
}

// Who comes in much later would have it before his eyes in the fight, and who has fallen over the choice he is offered.
void StarMonster::ShowBanner(const std::string& key) {
  // The lambda remembers whether the banner is up, so the view is opened or closed only on a
  // change. One who leaves the room loses it, and gets it again only if he is back before half the
  // time is over.
  auto show = [this, key, isShown = false](LFloat share) mutable {
    bool isToSee = ClientData::IsIn(Room()) && !ClientData::actorData->isDead && (isShown || share < LFloat::half);
    if (std::exchange(isShown, isToSee) == isToSee) return;
    if (!isToSee) return Windows::CloseView(WindowKey::WorldBossAppear);
    Windows::OpenView(WindowKey::WorldBossAppear, {key, BannerName(), std::to_string(actorData->cfgVo->Id)});
  };
  ContinueDo(2.5_lf, show, {});
}

std::string StarMonster::BannerName() const { return LanguageManager::GetText(actorData->cfgVo->Name); }

void StarMonster::ForbidActor(bool isForbid) {
  ForEachHero([&](ActorBase& hero) {
    bool isHeld = isForbid && hero.actorData->mapRoom == Room();
    // HoldRoom calls this at each step, so a hero whose state already fits is passed over and
    // StopActing comes once per hold. One who has left the room counts as not held and is let go
    // here.
    if (isHeld == hero.actorData->isForbid.IsHeldBy(this)) return;
    if (isHeld) hero.StopActing();
    hero.SetForbid(isHeld, this);
    hero.actorData->isImmune.Set(isHeld, this);
  });
}

void StarMonster::HoldRoom(LFloat seconds, float cameraShare) {
  ForbidActor(true);
  auto hold = [this, cameraShare](LFloat) {
    ForbidActor(true);
    DrawCamera(cameraShare);
  };
  ContinueDo(seconds, hold, [this] { ReleaseCamera(); });
}

void StarMonster::DrawCamera(float share) {
  if (!view) return;
  if (!ClientData::IsIn(Room())) return ReleaseCamera();
  CameraManager& camera = *CameraManager::Instance();
  holdsCamera = true;
  camera.canCameraMove = false;
  // Keeps the camera's own depth. With a share of 0.2, a distance of 10 shrinks to 8, then to 6.4.
  Vec3 at = camera.trans->WorldPosition(), goal{logicPosition.x.ToFloat(), logicPosition.y.ToFloat(), at.z};
  camera.trans->SetWorldPosition(at + (goal - at) * share);
}

void StarMonster::ReleaseCamera() {
  // Only a boss that has taken the camera gives it back, and just once, so this may be called at
  // any time.
  if (!std::exchange(holdsCamera, false)) return;
  if (CameraManager* camera = CameraManager::Instance()) camera->canCameraMove = true;
}

void StarMonster::Die() {
  ActorMonster::Die();
  if (!view) return;
  BattleFeedback::Effect(logicPosition, "Fx_boss_fall", 3);
  CameraManager::Instance()->World7Shake(1.6f, 0.07f, 30, actorData->mapRoom);
}

void StarMonster::OnRemoved() {
  ActorMonster::OnRemoved();
  ForEachHero([&](ActorBase& hero) { hero.FreeFrom(this); });
  for (Ptr<ActorBase> pet : pets) pet->FreeFrom(this);
  ReleaseCamera();
}

// The list is looked up anew at each step: those who fall may bring others into the room.
void StarMonster::DeathBlast(uint32_t damage, uint32_t mainElement) {
  auto& camps = actorData->mapRoom->allUnits;
  for (int i = 0; camps.Contains(CampType::Monster) && i < camps[CampType::Monster].Count(); i++) {
    Ptr<ActorBase> follower = camps[CampType::Monster][i];
    follower->CancleSkill();  // nobody dodges it
    follower->ReduceHp(nullptr, damage, mainElement, "", "");
  }
  actorData->mapRoom->fallenBosses++;
}

bool StarMonster::LeavesControl(uint32_t buffId) {
  const BuffVo* buff = BuffCFG::items.Find(buffId);
  return buff && buff->IsCtrl == 0;
}

// Whoever stands behind it shows faintly through it. Roughly, it is about as wide as it is tall.
void StarMonster::UpdateRenderPosition(float interpolation) {
  ActorMonster::UpdateRenderPosition(interpolation);
  Node* head = view ? view->FindDeep("HeadPos") : nullptr;
  if (!head) return;
  // Made once, then fitted to the figure in each frame: a head 2 above the feet gives a zone 2.8
  // wide and 2 tall.
  if (!hidden) hidden = view->Add<Zone>();
  float height = head->WorldPosition().y - view->WorldPosition().y;
  hidden->zone = ZoneLayer::BehindFigure;
  hidden->size = {1.4f * height, height};
  hidden->center = {0, height / 2 + 0.01f};
}

void ActorBoss::UpdateRenderPosition(float interpolation) {
  StarMonster::UpdateRenderPosition(interpolation);
  bool glows = view && !actorData->isDead && IsRaging();
  if (glows && !rageGlow) rageGlow = BattleFeedback::HeldEffect(view, "Fx_boss_rage");
  if (!glows && rageGlow) rageGlow->Destroy();
}

uint32_t ActorBoss::OwnParameter() const { return ToUInt(actorData->cfgVo->ParameterValue); }

// One of them may have been the end of a hit's red flash.
void ActorBoss::DropTimers() {
  StopAllAction();
  showdamage = false;
  SetColor(1, 1, 1, 1);
}

// Death is looked up when the time has come, not when the step is planned.
void ActorBoss::After(LFloat seconds, std::function<void()> step) {
  DelayDo(seconds, [this, step = std::move(step)] {
    if (!actorData->isDead) step();
  });
}

void ActorBoss::ShowEffect(const std::string& resName, float seconds) const {
  BattleFeedback::Effect(logicPosition, resName, seconds);
}

void ActorBoss::ShowMood(const std::string& resName, LFloat seconds, Node* part) {
  mood = BattleFeedback::HeldEffect(part, resName);
  if (mood) mood->DestroyAfter(seconds.ToFloat());
}

// During the attack interval the current skill stays as it was; after it, the old choice is
// cleared before the search. With four skills and first = 1 it tries 3, 2 and 1, but never 0.
bool ActorBoss::FindLastReadySkill(int first) {
  if (Now() < attackInterval) return false;
  actorData->currSkillData = nullptr;
  for (int i = actorData->skills.Count() - 1; i >= first; i--)
    if (SelectSkill(i)) return true;
  return false;
}

// An empty list clears the current skill and gives false, without a draw.
bool ActorBoss::ChooseAnyOf(const List<Ptr<SkillData>>& skills) {
  actorData->currSkillData = skills.IsEmpty() ? nullptr : AnyOf(skills);
  return !skills.IsEmpty();
}
