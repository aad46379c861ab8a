// What the ground does to those who stand on it, and what elements do to the ground: things burn and are put out, water
// freezes and melts.
#pragma once
#include "core/math/lvector.h"
#include "core/simulation/containers.h"
#include "core/simulation/lifetimes.h"
#include "core/simulation/memory.h"

class ActorBase;
class MapRoom;

struct TerrainBuff {
  std::string buffs, figures;
};

class SceneManager {
 public:
  // By the Parameter row that names them: water, lava, mud, poison water.
  static inline TerrainBuff terrainBuffs24, terrainBuffs23, terrainBuffs25, terrainBuffs135;
  static inline auto& terrainDamageTime = PerMap<LFloat>();  // after it the ground works again

  static void Init();
  static void UpdateLogic();

  // A skill struck a cell; displays: its elements as "1,3" (1 fire, 2 water, 3 cold).
  static void EnvirProcess(LVector2 grid, const std::string& displays, Ptr<MapRoom> mapRoom);
  static void EnvirFire(LVector2 grid, int value);
  static void EnvirWater(LVector2 grid, int value);
  static void EnvirCold(LVector2 grid, int value, Ptr<MapRoom> mapRoom);

 private:
  // How far cells have changed, from 0 to 100; the latest first. What isn't struck again goes back.
  struct Marks {
    List<LVector2> pos;
    List<int> value;
    int& At(LVector2 cell, int start);
    void Remove(LVector2 cell);
    void Age(int step);
    void Clear();
  };
  static inline auto& ice = PerMap<Marks>();
  static inline auto& burn = PerMap<Marks>();
  static inline auto& water = PerMap<Marks>();

  static void UpdateFigures();
  static void Work(Ptr<ActorBase> actor);
};
