// MONSTERS=1001,1002 (or all) leaves pictures of each cast in build/monsters: wind-up, strike, aftermath; and the
// death.
#include "tests/monsters/monster_pit.h"

namespace {
// Takes pictures of one monster alone with the hero: three for each of up to two different skills,
// timed by the skill's own ready and event times, then one of its death. The test below picks the
// ids and shares one pit among them, which is opened anew for each.
void Portray(MonsterPit& pit, uint32_t id) {
  pit.Open(id);
  Ptr<ActorMonster> monster = pit.Put(id, -3, 1);
  ASSERT_TRUE(monster->view);
  int number = 0;
  auto shoot = [&](LFloat secondsBefore) {
    pit.Wait(secondsBefore.ToFloat());
    pit.SavePicture("build/monsters/" + std::to_string(id) + "_" + std::to_string(number++) + ".png");
  };
  if (monster->actorData->cfgVo->MonsterType == 17) shoot(1);  // its egg
  std::set<uint32_t> seen;
  Ptr<SkillData> skill;
  auto castsAnew = [&] {
    for (Ptr<SkillData> own : monster->actorData->skills)
      if (own->cdTime != 0 && seen.insert(own->Id).second) return skill = own, true;
    // RunUntil asks once more after its loop. By then the Id is already in seen, so the remembered
    // skill has to answer.
    return bool(skill);
  };
  for (int casts = 0; casts < 2 && pit.RunUntil(400, castsAnew); casts++, skill = nullptr) {
    // Four fifths of the wind-up pass before the first picture; the second waits for the last
    // fifth and the event.
    shoot(skill->ReadyTime * 0.8_lf);
    shoot(skill->ReadyTime * 0.2_lf + skill->EventTime + 0.17_lf);
    shoot(0.45_lf);
    if (int(seen.size()) == monster->actorData->skills.Count()) break;
  }
  pit.Hit(monster, 100'000);
  shoot(0.5_lf);
}
}  // namespace

TEST(MonsterPictures, EachIsSeenAtWork) {
  const char* asked = std::getenv("MONSTERS");
  std::string wanted = asked ? asked : "1001";
  MonsterPit pit(Views::Drawn);
  for (uint32_t id : MonsterPit::Monsters())
    if (wanted == "all" || wanted.find(std::to_string(id)) != wanted.npos) Portray(pit, id);
}
