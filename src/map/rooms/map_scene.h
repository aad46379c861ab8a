// A room as it stands in the level: its working copy of the map, the objects and views made from it, its fog. Building
// draws from the battle's random generator, one number a sprite tile, whether anything is shown or not.
#pragma once
#include "engine/node.h"
#include "map/grid/cell_table.h"
#include "map/rooms/map_scene_asset.h"
#include "map/rooms/mesh_data.h"
#include "map/rooms/room_mask.h"
#include "map/rooms/wall_outline.h"

class MapRoom;

// Its faces and edges are tiles of their own.
bool IsWall(Ptr<MapResourceItem> tile);

class MapScene : public MapSceneAsset {
 public:
  int offsetX = 0, offsetY = 0;  // the level's cell under the room's cell (0, 0)
  Ptr<MapRoom> mapRoom;
  Handle<RoomMask> roomMask;                    // none at home and in multiplayer battles
  std::vector<std::vector<Vec2>> wallOutlines;  // world units

  // In this order, once.
  void Clone(const MapSceneAsset& asset) { static_cast<MapSceneAsset&>(*this) = asset; }
  void FlagDoor(const List<LVector2>& posList, Ptr<MapResourceItem> mapResourceItem);  // level cells cut for doors
  void GenerateStoneWallAndEdge();
  // The level's grid continues the room's ground; the border cells, counted from the room, are filled with its walls.
  void CreateScene(const CellTable<Ptr<MapResourceItem>>* mapAllGird, const List<LVector2>* addBorderListPos);
  void UpdateCollider();

  void PlaceObject(int x, int y, Ptr<MapResourceItem> tile);  // on a cell of the level

  // Which of the tile's sprite lists fits its neighbours.
  static const List<MapSprite>& GetSpriteList(int x, int y, const CellTable<Ptr<MapResourceItem>>& girdInfo);
  void Clear();

 private:
  using Grid = CellTable<Ptr<MapResourceItem>>;
  int LevelKey(int key) const { return key + CellKey(offsetX, offsetY); }
  void RegisterTerrain();
  void BuildLayer(const MapLayerItem& layer, const Grid& neighbours);
  void AddSpriteTile(int x, int y, Ptr<MapResourceItem> tile, const Grid& neighbours);
  void LayIce(int x, int y);
  void CombineMaskMesh();

  // For the eye only, in map_scene_look.cpp.
  void BuildLook(const Grid& level, const List<LVector2>* border);
  void LayGroundBelow(const Grid& level);
  void RunFacesOn(const Grid& level);
  void RoundShadeCorners(const Grid& level);
  void FillBorder(const List<LVector2>& border);
  void CombineMesh(const Grid& level);
  void StandWallRims(const Grid& level, const RoomLight& light);
  void LightLamps(RoomLight& light) const;
  void StirGround();
  void HangAir();

  OrderedMap<SortLayer, MeshData> meshData;
  MeshData maskMeshData;         // every sprite tile of the room
  Ptr<MapResourceItem> topTile;  // the first one of the top layer
  std::vector<Handle<Node>> sceneMeshObjs, generatedObjectViews;
};
