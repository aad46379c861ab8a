// BOSSES=1900,2900 (or all) leaves pictures in build/bosses: the entrance, the hero behind him, the fight at full, two
// thirds and a quarter of his health, the death and what is left.
#include "core/services/camera_manager.h"
#include "tests/bosses/boss_ring.h"

namespace {
// Plays one boss's battle from entrance to aftermath in a drawn ring and saves a numbered picture
// at each point. The frame count given to shoot is played before its picture, so the counts of
// successive pictures add up. The test below walks the table of bouts and picks the bosses whose
// number stands in BOSSES; without it, 1900 alone is played and left after the entrance check.
void PortrayBoss(BossRing& ring, uint32_t id, bool isAsked) {
  int number = 10;
  auto shoot = [&](int framesBefore) {
    ring.Play(framesBefore);
    ring.SavePicture("build/bosses/" + std::to_string(id) + "_" + std::to_string(number++) + ".png");
  };
  ring.Open(id);
  if (id == 5900) shoot(40);
  ring.Speak();
  shoot(id == 5900 ? 125 : 65);
  ASSERT_TRUE(ring.boss->view);
  Vec3 fromCamera = ring.boss->view->WorldPosition() - CameraManager::Instance()->trans->WorldPosition();
  EXPECT_LT(std::hypot(fromCamera.x, fromCamera.y), 0.3f) << id;
  if (!isAsked) return;

  ring.Until(300, [&] { return ring.AreHeroesFree(); });
  // Set again after each frame, so neither his own steps nor a blow carry the hero away.
  ring.afterFrame = [&] { ring.Hero()->SetPosition(ring.boss->logicPosition + LVector2(0.1_lf, Cells(2))); };
  shoot(10);
  ring.afterFrame = nullptr;

  // A boss who never walks counts as acting at once, without waiting for a skill.
  auto isActing = [&] { return ring.boss->skillBase || ring.boss->actorData->cfgVo->MoveSpeed == 0; };
  for (int percent : {100, 65, 25}) {
    ring.Until(300, [&] { return ring.AreHeroesFree(); });
    ring.Wound(percent);
    if (percent != 100) shoot(30);
    for (int frames : {18, 40, 150}) {
      ring.Until(300, isActing);
      shoot(frames);
    }
  }
  for (Ptr<ActorBase> foe : ring.Foes())
    if (!foe->actorData->isDead && !foe->actorData->isCallActor) {
      foe->KillActor(ring.Hero());
      if (!foe->actorData->isDead) shoot(30);
    }
  for (int frames : {20, 25, 90}) shoot(frames);
}
}  // namespace

TEST(BossPictures, EachIsInTheMiddleAtHisEntrance) {
  const char* asked = std::getenv("BOSSES");
  std::string wanted = asked ? asked : "1900";
  BossRing ring(Views::Drawn);
  for (const Bout& bout : bouts)
    if (wanted == "all" || wanted.find(std::to_string(bout.boss)) != wanted.npos) PortrayBoss(ring, bout.boss, asked);
}
