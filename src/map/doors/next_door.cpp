/*
 * Dresses views of the map once they are placed. A gate builds four sprite names from the current
 * world and the kind of level behind it, and a decoration picks one of its nodes at random.
 */
#include "map/doors/next_door.h"

#include "core/services/resource_manager.h"
#include "engine/random.h"
#include "map/level/map_manager.h"

COMPONENT(NextDoor);
COMPONENT(DecoItem);

void NextDoor::LoadAssets(LevelType levelType) {
  // A boss gate keeps the pictures that it came with.
  if (levelType == LevelType::Boss) return;
  static const std::map<LevelType, std::string> kinds = {{LevelType::Battle, "Normal"},
                                                         {LevelType::Elite, "Elite"},
                                                         {LevelType::Puzzle, "Puzzle"},
                                                         {LevelType::Bonus, "Bonus"}};
  std::string world = std::to_string(MapManager::currWorld), kind, prefix;
  if (auto found = kinds.find(levelType); found != kinds.end()) {
    kind = found->second;
    prefix = "LevelGate-W" + world + "-Gate_" + kind + "-";
  }
  struct Picture {
    const char* name;
    Handle<SpriteRenderer>& renderer;
  };
  // A battle gate in world 2 asks for "LevelGate-W2-Gate_Normal-W2_Gate_NormalUpF_F" as the first
  // of its four pictures.
  for (Picture picture : {Picture{"UpF_F", upff}, {"UpF_B", upfb}, {"UpC_R", upcr}, {"Up_B", upb}})
    ResourceManager::Instance()->LoadIcon("Common", prefix + "W" + world + "_Gate_" + kind + picture.name,
                                          [&](const Sprite* sprite) { picture.renderer->sprite = sprite; });
}

void DecoItem::OnCreated() {
  int shown = RandomInt(0, int(decoItems.size()));
  // Nodes that lose the draw are switched off too, whatever state they were in before.
  for (size_t i = 0; i < decoItems.size(); ++i) decoItems[i]->SetActive(int(i) == shown);
}
