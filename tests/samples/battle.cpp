// The battle that the simulation's tests judge by its hash, drawn: views glide between the last two logic positions.
#include "tests/core/simulation/lively_battle.h"

#include "engine/prefab.h"

namespace {
std::string LookOf(const Lively::Thing& thing) {
  // The id picks one of five monsters: id 7 gives 1 + 2 = 3 and so Mon1003.
  if (dynamic_cast<const Lively::Fighter*>(&thing)) return "Avatar/Mon100" + std::to_string(1 + thing.id % 5);
  if (dynamic_cast<const Lively::Shot*>(&thing)) return "Effects/Fx_fire_shot";
  if (dynamic_cast<const Lively::Spark*>(&thing)) return "Effects/Fx_fire_hit";
  if (dynamic_cast<const Lively::Shield*>(&thing)) return "Map/Stone";
  return thing.layer == LayerType::Terrain ? "Map/Grass" : "Map/Crate";
}

// Steps the simulation once a picture and gives a view to each thing that has none yet, so what
// the step has just created shows up in the same picture.
class SampleBattle : public Component {
 public:
  void OnCreated() override { Lively::Start(1); }
  void Update() override {
    GameLogic::UpdateLogic();
    for (Ptr<BaseObject> object : GameData::baseObjects) {
      auto* thing = dynamic_cast<Lively::Thing*>(object.get());
      if (!thing || thing->view) continue;
      thing->view = Prefab::Instantiate("Prefabs/" + LookOf(*thing), node);
      // Placed at once, or it would first stand where the prefab puts it.
      thing->UpdateRenderPosition(GameLogic::interpolation);
    }
  }
};
COMPONENT(SampleBattle);
}  // namespace
