// One room of the loaded map.
#pragma once
#include "core/containers.h"
#include "core/memory.h"
#include "core/qtree.h"

class ActorBase;
class BaseObject;
class MapScene;

enum class RoomType {
  None, Birth, Normal, Cage, Puzzle, Shop, Altar, Talent, Hide, MiniBoss, Package,
  Door = 98,  // holds the exits of the level
  Boss,
  Chicken = 10001, Score, Test = 99999
};

class MapRoom {
 public:
  MapRoom(RoomType roomType, int offsetX, int offsetY);

  static inline OrderedMap<int, Ptr<MapRoom>> roomDic;  // by roomId
  int roomId = 0;
  RoomType roomType;
  int offsetX, offsetY;  // the level's cell under the room's cell (0, 0)
  int mapSizeX = 0, mapSizeY = 0;
  int mirrorType = 0;        // what MapSceneAsset::MirrorMap did to it
  bool isBossDoor = false;   // its exit leads to a boss
  List<int> nextDoorDirect;  // its sides with an exit of the level: 1 up, 2 down, 3 left, 4 right
  Ptr<MapScene> mapScene;
  OrderedMap<int, List<Ptr<ActorBase>>> allUnits;  // by camp
  List<Ptr<BaseObject>> baseObjects;
  Ptr<QTree> qTree;
  std::unordered_map<Ptr<Collider>, Ptr<QTree>> findTree;  // where each moving collider is filed
};
