// The tiles that rooms are laid with: assets/Tiles/World1.xml.
//
//   <tiles atlas="Tiles1" from="Household" air="Air_Seeds" sun="#fffdf0" shade="#b4c8c8" night="#0b1a16">
//     <outskirts atlas="Far1" sprites="Fern:6000 Clover"/>
//     <tile name="floor" char="." code="Floor" sprites="floor1:7000 floor2"/>
//     <tile name="water" char="~" code="Water" path="0" sheet="water"/>
//     <tile name="wall" char="#" code="Wall" path="0" layer="Top" sheet="wall" center="wall/center:8000 moss"
//           face="face1:6000 face2"/>
//     <tile name="crate" char="o" code="SceneItemWooden" path="0" view="Crate" value="70021"/>
//     <tile name="frostCrate" like="crate" view="FrostCrate"/>
//   </tiles>
//
// Sprites stand with the ten-thousandth up to which a draw takes them; the last one takes the rest. `sheet` names a
// sheet of 47 pictures (see engine/bake/tile_sheet.h). The edges beside walls are the same in all sets: the atlas
// Shade. `on` is what the letter lays below its tile: below an object "floor", unless it says otherwise. `like` starts
// from another object, or from the inherited one of the same name. Of two tiles with one letter the later has it.
#pragma once
#include <functional>

#include "map/rooms/map_resource_item.h"
#include "map/rooms/room_light.h"

class TileSet {
 public:
  struct Entry {
    MapResourceItem item;
    char letter = 0;  // its usual one in rooms
    std::string on;
    int line = 0, column = 0;  // of its set's file
  };
  using Report = std::function<void(int line, int column, const std::string& text)>;

  // The set of a baked resource, read once; throws when it is missing.
  static const TileSet& Get(const std::string& name);
  // Reads a set's text; the base set named in it is asked for by name.
  static std::unique_ptr<TileSet> Read(const std::string& text,
                                       const std::function<const TileSet*(const std::string&)>& base,
                                       const Report& report);

  std::string air;  // effect that hangs over rooms of these tiles, or none
  Daylight daylight;
  List<MapSprite> outskirts;  // what stands beyond the walls

  Entry* Find(const std::string& name) const;
  Entry* Find(char letter) const;
  const std::vector<std::shared_ptr<Entry>>& Entries() const { return entries; }

 private:
  friend class TileSetReader;
  std::vector<std::shared_ptr<Entry>> entries;  // those of the base set too
  std::vector<std::shared_ptr<MapResourceItem>> faces;
};
