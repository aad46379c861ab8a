// A bare room of the real game, into which a test puts the object tiles that it is about.
#pragma once
#include "core/simulation/game_data.h"
#include "map/grid/map_grid.h"
#include "map/grid/scene_manager.h"
#include "map/rooms/map_room.h"
#include "map/rooms/map_scene.h"
#include "map/rooms/tile_set.h"
#include "tests/battle_game.h"

class TrapRoom : public BattleGame {
 public:
  explicit TrapRoom(Views views = Views::None) : BattleGame(views) { Enter(); }

  void Enter(uint32_t seed = 1) {
    EnterRoom("Bare", seed);
    Record().maxHp = Record().currHp = health;
  }

  // Cells count from the middle of the room.
  static LVector2 Cell(int x, int y) { return {114 + x, 109 + y}; }
  static LVector2 Place(int x, int y) { return MapManager::GetPos(Cell(x, y)); }

  // With what its letter would lay below it.
  template <class T = BaseObject>
  Ptr<T> Put(const std::string& name, int x = 0, int y = 0) {
    TileSet::Entry& tile = *Ptr(TileSet::Get("Objects").Find(name));
    if (tile.on.ends_with("grass")) Put("grass", x, y);
    if (tile.on == "hole" || tile.on == "deep") Dig(x, y);
    if (!tile.item.isPath) MapManager::SetPathData(Cell(x, y), false);
    int first = GameData::baseObjects.Count();
    CurrentRoom()->mapScene->PlaceObject(Cell(x, y).x.ToInt(), Cell(x, y).y.ToInt(), &tile.item);
    return As<T>(GameData::baseObjects[first]);
  }
  void Dig(int x, int y) {
    MapManager::mapHole.Add(MapManager::Key(Cell(x, y)));
    MapManager::SetPathData(Cell(x, y), false);
  }

  void StandOn(int x, int y) { Hero()->SetPosition(Place(x, y)); }
  void StepOn(int x, int y, int frames = 2) {
    StandOn(x, y);
    Run(frames);
  }
  void Strike(const char* displays, int x = 0, int y = 0) {
    SceneManager::EnvirProcess(Cell(x, y), displays, CurrentRoom());
  }

  ActorData& Record() const { return *Hero()->actorData; }
  uint32_t Wounds() const { return health - Record().currHp; }

 private:
  static constexpr uint32_t health = 100000;
};
