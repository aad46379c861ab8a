/*
 * Turns the text of a drawn room into a scene asset. Settings and legend take effect line by line,
 * while the two drawings are only collected; once the text is through, they are laid cell by cell
 * into layers of tiles and lists of marks. From the finished layers follow the walkable cells, and
 * from these the edge cells where no door may stand. The tile set has to be named before the
 * legend, whose words are looked up in it at once. Mistakes go to the report with line and column.
 */
#include "map/rooms/room_file.h"

#include <sstream>

#include "map/grid/cell_table.h"

namespace {
struct RoomLetter {
  std::vector<Ptr<MapResourceItem>> tiles;
  std::vector<std::string> marks;
};

// The text keeps its indent and the number is that of the file, so a report can point at the very
// letter.
struct DrawnLine {
  int number;
  std::string text;
};

// One reader serves one text: its members gather up the state, and Read moves the room out at the
// end.
class RoomReader {
 public:
  RoomReader(const std::function<const TileSet&(const std::string&)>& tiles, const TileSet::Report& report)
      : tileSets(tiles), report(report) {}

  RoomFile Read(const std::string& text) {
    std::istringstream in(text);
    std::string line, part;
    // Blanks are cut from the end of each line, which also removes the carriage return of Windows
    // line ends and lets the rows of a drawing be compared by length.
    for (int number = 1; std::getline(in, line); ++number) {
      while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
      // A remark has to start in the first column; indented slashes count as part of a drawing or
      // legend. A line of blanks alone is no row of a drawing.
      if (line.empty() || line.starts_with("//")) continue;
      if (line[0] != ' ') {
        // The whole line becomes the part, so indented lines after "tiles World1" belong to
        // nothing and are reported.
        part = line;
        ReadSetting(number, line);
      } else if (part == "legend") {
        ReadLegend(number, line);
      } else if (part == "map") {
        ground.push_back({number, line});
      } else if (part == "over") {
        over.push_back({number, line});
      } else {
        report(number, 1, "drawings and the legend stand indented below \"map\", \"over\" and \"legend\"");
      }
    }
    // Build uses the tile set and the first row unchecked, so it runs only when both are there.
    // Otherwise the room goes back without a map, after a report.
    if (!tiles) report(1, 1, "a room names its tiles: \"tiles World1\"");
    else if (ground.empty()) report(1, 1, "there is no map");
    else Build();
    return std::move(room);
  }

 private:
  void ReadSetting(int number, const std::string& line) {
    std::istringstream words(line);
    std::string name, value;
    words >> name >> value;
    if (name == "tiles") tiles = &tileSets(value);
    else if (name == "mirror" && (value == "on" || value == "off")) room.asset.mirror = value == "on";
    else if (!value.empty() || (name != "legend" && name != "map" && name != "over"))
      report(number, 1, "\"" + line + "\" is not understood");
  }

  // The line is indented and cut at its end, so a letter is sure to be found. A letter given twice
  // keeps its last meaning.
  void ReadLegend(int number, const std::string& line) {
    size_t at = line.find_first_not_of(' ');
    letters[line[at]] = ReadWords(number, line.substr(at + 1));
  }

  // A word that names a tile is taken as one even if it could be a mark. Of "monsters:1900" the
  // part before the colon is checked, but the whole word is kept, as AddMark reads the number from
  // it.
  RoomLetter ReadWords(int number, const std::string& text) {
    RoomLetter letter;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
      std::string mark = word.substr(0, word.find(':'));
      if (TileSet::Entry* tile = tiles ? tiles->Find(word) : nullptr) letter.tiles.push_back(&tile->item);
      else if (mark == "birth" || mark == "monster" || mark == "exit" || mark == "nodoor" || mark == "monsters" ||
               mark == "gift")
        letter.marks.push_back(word);
      else report(number, 1, "there is no tile " + word);
    }
    return letter;
  }

  const RoomLetter* Find(char c) {
    auto known = letters.find(c);
    if (known != letters.end()) return &known->second;
    TileSet::Entry* tile = tiles->Find(c);
    static const std::map<char, std::string> marked = {
        {'P', "floor birth"}, {'M', "floor monster"}, {'X', "floor exit"}, {'+', "wall nodoor"}};
    if (tile) letters[c] = ReadWords(0, tile->on + " " + tile->item.name);
    else if (auto mark = marked.find(c); mark != marked.end()) letters[c] = ReadWords(0, mark->second);
    else return nullptr;
    return &letters[c];
  }

  void Build() {
    MapSceneAsset& asset = room.asset;
    asset.air = tiles->air;
    asset.daylight = tiles->daylight;
    asset.outskirts = tiles->outskirts;
    // The first row sets the indent for both drawings. With "  ####" it is 2, the first cell
    // stands in column 3 and the map is 4 cells wide.
    size_t indent = ground[0].text.find_first_not_of(' ');
    room.mapLine = ground[0].number;
    room.mapColumn = int(indent) + 1;
    asset.mapSizeX = int(ground[0].text.size() - indent);
    asset.mapSizeY = int(ground.size());
    // A row shorter than the indent wraps round to a huge unsigned number, so it fails this
    // comparison too.
    for (const DrawnLine& line : ground)
      if (line.text.size() - indent != size_t(asset.mapSizeX))
        return report(line.number, int(line.text.size()) + 1, "each row has as many cells as the first one");
    if (over.size() > ground.size()) return report(over[0].number, 1, "the second drawing is higher than the first");
    Layer(MapEditorSortLayer::Floor1);  // always the first
    // Each cell is finished before the next begins, ground before over. AddTile relies on this
    // when it looks only at the last position of a layer.
    for (int x = 0; x < asset.mapSizeX; ++x)
      for (int y = 0; y < asset.mapSizeY; ++y)
        for (const std::vector<DrawnLine>* drawing : {&ground, &over}) {
          // Rows are drawn from the top but y counts from below: in a map 3 high, y 0 reads row 2.
          // Both drawings are aligned at their top, so a lower second one covers the upper rows.
          size_t row = size_t(asset.mapSizeY - 1 - y), column = indent + size_t(x);
          if (row < drawing->size() && column < (*drawing)[row].text.size())
            Put(x, y, (*drawing)[row].text[column], (*drawing)[row].number, int(column) + 1, drawing == &over);
        }
    // This fills walk, which KeepCornersFree needs.
    FindWalkable();
    KeepCornersFree();
  }

  void Put(int x, int y, char c, int line, int column, bool above) {
    if (above && c == ' ') return;
    const RoomLetter* letter = Find(c);
    if (!letter) return report(line, column, "the letter " + std::string(1, c) + " stands for no tile");
    for (Ptr<MapResourceItem> tile : letter->tiles) AddTile(CellKey(x, y), tile);
    for (const std::string& mark : letter->marks) AddMark({x, y}, mark);
  }

  // A missing layer is added to both lists at once, so that they stay in step.
  MapLayerItem& Layer(MapEditorSortLayer value) {
    if (MapLayerItem* layer = room.asset.Layer(value)) return *layer;
    room.asset.layers.Add(value);
    room.asset.layerItems.Add({});
    return room.asset.layerItems.Last();
  }

  // On the lowest layer of its kind that is free there.
  void AddTile(int key, Ptr<MapResourceItem> tile) {
    // A second floor tile on a cell finds its key at the end of Floor1 and moves on to the next
    // layer. Object tiles start at Floor5.
    for (int i = int(tile->isObjectTile ? MapEditorSortLayer::Floor5 : MapEditorSortLayer::Floor1);; ++i) {
      MapLayerItem& layer = Layer(MapEditorSortLayer(i));
      if (!layer.posList.IsEmpty() && layer.posList.Last() == key) continue;
      layer.posList.Add(key);
      layer.items.Add(tile);
      return;
    }
  }

  void AddMark(LVector2 cell, const std::string& mark) {
    MapSceneAsset& asset = room.asset;
    // "monsters:1900" gives 1900. Without a colon, find returns npos, adding 1 wraps it to 0, and
    // atoi reads 0 from the word itself.
    int id = std::atoi(mark.c_str() + std::min(mark.find(':') + 1, mark.size()));
    if (mark == "birth") asset.birthPos.Add(cell);
    else if (mark == "monster") asset.monsterPos.Add(cell);
    else if (mark == "exit") asset.transPos.Add(cell);
    else if (mark == "nodoor") asset.forbidDoorPos.Add(cell);
    else (mark[0] == 'g' ? asset.appointGifts : asset.appointMonsters).Add({id, cell});
  }

  // A cell is walkable if all its tiles are paths; one blocking tile on any layer closes it. The
  // map is sorted by key, so the list runs column by column in the same order each time.
  void FindWalkable() {
    std::map<int, bool> open;
    for (const MapLayerItem& layer : room.asset.layerItems)
      for (int i = 0; i < layer.posList.Count(); ++i)
        open.try_emplace(layer.posList[size_t(i)], true).first->second &= layer.items[size_t(i)]->isPath;
    for (auto [key, walkable] : open) {
      if (!walkable) continue;
      room.asset.walkableList.Add({key / cellsPerColumn, key % cellsPerColumn});
      walk.insert(key);
    }
  }

  // A corridor that starts behind a side wall, or right beside it, would run along it.
  void KeepCornersFree() {
    int w = room.asset.mapSizeX, h = room.asset.mapSizeY;
    // Top, bottom, left and right edge in turn: along follows the edge, depth counts inwards from
    // it.
    KeepEnds(w, h, [&](int along, int depth) { return CellKey(along, h - 1 - depth); });
    KeepEnds(w, h, [&](int along, int depth) { return CellKey(along, depth); });
    KeepEnds(h, w, [&](int along, int depth) { return CellKey(depth, along); });
    KeepEnds(h, w, [&](int along, int depth) { return CellKey(w - 1 - depth, along); });
  }
  // An edge cell may keep its door if a walkable cell lies among the first four straight behind
  // it. If columns 1 to 8 of 10 do so, the loops forbid 0 and 9, then the outermost fitting ones,
  // 1 and 8, are forbidden too, which leaves 2 to 7. If none does, the whole edge is forbidden.
  void KeepEnds(int length, int depth, const std::function<int(int along, int depth)>& cell) {
    constexpr int thickestWall = 4;
    auto leadsInside = [&](int along) {
      for (int i = 0; i < std::min(depth, thickestWall); ++i)
        if (walk.contains(cell(along, i))) return true;
      return false;
    };
    auto forbid = [&](int along) {
      int key = cell(along, 0);
      LVector2 place{key / cellsPerColumn, key % cellsPerColumn};
      // Corners belong to two edges, and a drawn nodoor may be there already.
      if (!room.asset.forbidDoorPos.Contains(place)) room.asset.forbidDoorPos.Add(place);
    };
    int first = 0, last = length - 1;
    while (first < length && !leadsInside(first)) forbid(first++);
    while (last > first && !leadsInside(last)) forbid(last--);
    for (int along = first; along <= last; ++along)
      if (along == first || along == last || !leadsInside(along)) forbid(along);
  }

  const std::function<const TileSet&(const std::string&)>& tileSets;
  const TileSet::Report& report;
  const TileSet* tiles = nullptr;
  std::map<char, RoomLetter> letters;
  std::vector<DrawnLine> ground, over;
  std::set<int> walk;
  RoomFile room;
};
}  // namespace

// The reader holds mere references to both functions, which is enough because it is gone when this
// returns.
RoomFile ReadRoom(const std::string& text, const std::function<const TileSet&(const std::string&)>& tiles,
                  const TileSet::Report& report) {
  return RoomReader(tiles, report).Read(text);
}
