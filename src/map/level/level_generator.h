// Draws a level: which rooms it has, where each one lies, their doors and its exits. Every draw comes from the
// simulation's generator, also those for rooms that find no place, so every phone builds the same level.
#pragma once
#include "map/rooms/map_room.h"

struct LevelGenerator {
  // In the world and the sub-level where the run stands.
  static void Build(LevelType levelType);
  // The rooms and their doors alone, in MapManager's lists. False when the level would have no way out.
  static bool LayOut(LevelType levelType);

  // The kinds of rooms, from "type_count,…|type_count_weight,…": the fixed ones, then drawn ones up to levelNum.
  static List<RoomType> RandomRoom(const std::string& levelType, int levelNum);
  // One room of these kinds beside currRoom, with its monsters from the two lists; none when it fits nowhere.
  static Ptr<MapRoom> RandRoguelikeRoom(Ptr<MapRoom> currRoom, const List<RoomType>& types,
                                        List<std::string>& normalMonster, List<std::string>& cageMonster);
  static bool CanUseMap(const MapRoom& mapRoom, Side direct);  // direct: its side towards the room that it joins
  static void OpenDoor(Ptr<MapRoom> currRoom);                 // to all other rooms that it touches
  static void SetDoor(Side direct, int pos, Ptr<MapRoom> room1, Ptr<MapRoom> room2);
  static void CreateRoguelikeLevel(LevelType currLevelType);

  // One of the current world's rooms of this kind, by chance. For one that the players know the next new one stands in.
  static const std::string& DrawRoomName(RoomType type);
};
