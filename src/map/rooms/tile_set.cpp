/*
 * Turns the XML text of a tile set into entries that can be looked up by name or by letter.
 * TileSet::Get reads a resource once and keeps it, while TileSet::Read hands any text to a
 * TileSetReader, which takes over a base set's entries and then reads the tiles in the order of
 * the text. That order matters, as a tile may start from an earlier one and replaces an earlier
 * one of its own name. Faults go through Refuse to the caller's report, which decides whether
 * reading goes on; the one from Get throws.
 */
#include "map/rooms/tile_set.h"

#include <pugixml.hpp>

#include "engine/graphics/atlas.h"
#include "engine/prefab.h"
#include "engine/storage/resources.h"
#include "map/rooms/map_editor_item_type.h"
#include "scene/room_things.h"

const int MapResourceItem::centerShape = TileShapeNamed("center");

namespace {
// The name is both a sprite of the atlas Shade and the key to a wall's field: "up" becomes
// Shade/up and goes into replaceEdgeUp.
struct EdgeField {
  const char* name;
  Ptr<MapResourceItem> MapResourceItem::*field;
};
const EdgeField edgeFields[] = {
    {"up", &MapResourceItem::replaceEdgeUp},         {"left", &MapResourceItem::replaceEdgeLeft},
    {"right", &MapResourceItem::replaceEdgeRight},   {"singleUp", &MapResourceItem::replaceEdgeSingleUp},
    {"leftUp", &MapResourceItem::replaceEdgeLeftUp}, {"rightUp", &MapResourceItem::replaceEdgeRightUp},
    {"ver", &MapResourceItem::replaceEdgeVer}};

const std::map<std::string_view, std::set<std::string_view>> attributesOf = {
    {"tiles", {"atlas", "from", "air", "sun", "shade", "night"}},
    {"outskirts", {"atlas", "sprites"}},
    {"tile",
     {"name", "char", "code", "like", "on", "path", "layer", "value", "view", "sprites", "sheet", "center", "face"}}};
}  // namespace

// Good for one Read, which moves the finished set out. It keeps references to the text and the
// report, so both must outlive it.
class TileSetReader {
 public:
  TileSetReader(const std::string& text, const TileSet::Report& report) : text(text), report(report) {}

  std::unique_ptr<TileSet> Read(const std::function<const TileSet*(const std::string&)>& base) {
    pugi::xml_document document;
    auto result = document.load_string(text.c_str());
    pugi::xml_node root = document.child("tiles");
    if (!result || !root) {
      Refuse(result.offset, result ? "a tile set holds <tiles>" : result.description());
      return nullptr;
    }
    CheckAttributes(root);
    atlas = root.attribute("atlas").value();
    set->air = root.attribute("air").value();
    for (auto [name, color] :
         {std::pair{"sun", &set->daylight.sun}, {"shade", &set->daylight.shade}, {"night", &set->daylight.night}})
      if (auto given = root.attribute(name); given && !ParseField(given.value(), *color))
        Refuse(root.offset_debug(), std::string(name) + " is no colour");
    // Both sets then share the same entries and faces, so these must not be changed through
    // either. The faces come along because inherited walls refer to them. Air, daylight and
    // outskirts are not inherited.
    if (auto from = root.attribute("from")) {
      const TileSet* inherited = base(from.value());
      if (inherited) set->entries = inherited->entries, set->faces = inherited->faces;
      else Refuse(root.offset_debug(), std::string("there is no tile set ") + from.value());
    }
    if (pugi::xml_node node = root.child("outskirts")) {
      CheckAttributes(node);
      set->outskirts = Sprites(node, node.attribute("sprites").value(), node.attribute("atlas").value());
    }
    for (pugi::xml_node node : root.children("tile")) ReadTile(node);
    return std::move(set);
  }

 private:
  std::pair<int, int> PlaceOf(ptrdiff_t offset) const {
    std::string before = text.substr(0, size_t(std::max<ptrdiff_t>(offset, 0)));
    return {int(std::count(before.begin(), before.end(), '\n')) + 1, int(before.size() - (before.rfind('\n') + 1)) + 1};
  }
  void Refuse(ptrdiff_t offset, const std::string& why) {
    auto [line, column] = PlaceOf(offset);
    report(line, column, why);
  }
  // Only for elements that attributesOf lists, since at() throws for another name.
  void CheckAttributes(pugi::xml_node node) {
    for (pugi::xml_attribute attribute : node.attributes())
      if (!attributesOf.at(node.name()).contains(attribute.name()))
        Refuse(node.offset_debug(), std::string("nothing here has an attribute ") + attribute.name());
  }

  List<MapSprite> Sprites(pugi::xml_node node, const std::string& words) { return Sprites(node, words, atlas); }
  // Each number is the upper end of a sprite's share, so the numbers must rise and end at 10000,
  // which a word without a number keeps from MapSprite. "floor1:7000 floor2" gives the limits 7000
  // and 10000: seven draws in ten for floor1, three for floor2. An empty text leaves before at 0
  // and is refused too.
  List<MapSprite> Sprites(pugi::xml_node node, const std::string& words, const std::string& from) {
    List<MapSprite> list;
    std::istringstream in(words);
    int before = 0;
    for (std::string word; in >> word;) {
      MapSprite& sprite = (list.Add({}), list.Last());
      size_t colon = word.find(':');
      if (colon != word.npos) sprite.sRate = std::atoi(word.c_str() + colon + 1);
      std::string name = from + "/" + word.substr(0, colon);
      sprite.sprite = FindSprite(name);
      if (!sprite.sprite) Refuse(node.offset_debug(), "there is no sprite " + name);
      if (sprite.sRate <= before) Refuse(node.offset_debug(), "the chances of " + words + " do not rise");
      before = sprite.sRate;
    }
    if (before != 10000) Refuse(node.offset_debug(), "a tile needs sprites, the last one without a number");
    return list;
  }

  // The tiles that building puts beside walls.
  Ptr<MapResourceItem> AddFace(pugi::xml_node node, MapEditorItemType code, SortLayer layer,
                               const std::string& sprites) {
    // Each face is allocated by itself, so the pointer returned stays good while the list grows.
    MapResourceItem& face = *set->faces.emplace_back(std::make_shared<MapResourceItem>());
    face.name = sprites;
    face.isObjectTile = false;
    face.itemType = code;
    face.sortLayer = layer;
    face.normalList = Sprites(node, sprites, code == MapEditorItemType::Edge ? "Shade" : atlas);
    return &face;
  }

  void ReadPictures(pugi::xml_node node, MapResourceItem& item) {
    item.isObjectTile = false;
    if (auto sprites = node.attribute("sprites")) item.normalList = Sprites(node, sprites.value());
    if (auto sheet = node.attribute("sheet")) {
      item.isNine = true;
      for (size_t i = 0; i < tileShapes.size(); ++i)
        item.nineLists[i] = Sprites(node, std::string(sheet.value()) + "/" + tileShapes[i].name);
      // Has to follow the loop, as it replaces the single centre read there by a list to draw
      // from: "wall/center:8000 moss" leaves the plain centre eight draws in ten.
      if (auto center = node.attribute("center"))
        item.nineLists[size_t(MapResourceItem::centerShape)] = Sprites(node, center.value());
    }
    if (item.itemType == MapEditorItemType::Wall) {
      item.replaceItem = AddFace(node, MapEditorItemType::WallStone, SortLayer::Middle, node.attribute("face").value());
      for (const EdgeField& field : edgeFields)
        item.*field.field = AddFace(node, MapEditorItemType::Edge, SortLayer::Bottom, field.name);
    } else if (item.sortLayer == SortLayer::Bottom) {
      Refuse(node.offset_debug(), "the layer Bottom is drawn from the atlas Shade: it holds the edges of walls");
    }
    if (item.sortLayer == SortLayer::Top && !item.isNine)
      Refuse(node.offset_debug(),
             "a tile of the top layer has a sheet, whose centre also fills the room's surroundings");
  }

  // Works on a new entry and adds it at the very end, so neither the model nor a base set is
  // altered. An unknown model, code or layer leaves the tile out; after other faults it still goes
  // in, if the report returns.
  void ReadTile(pugi::xml_node node) {
    CheckAttributes(node);
    auto entry = std::make_shared<TileSet::Entry>();
    MapResourceItem& item = entry->item;
    pugi::xml_attribute like = node.attribute("like");
    if (like) {
      const TileSet::Entry* model = set->Find(std::string(like.value()));
      if (!model || !model->item.isObjectTile)
        return Refuse(node.offset_debug(), std::string("there is no object tile ") + like.value());
      *entry = *model;
    } else {
      std::string code = node.attribute("code").value();
      const RoomThing* thing = RoomThingNamed(code);
      if (!thing) return Refuse(node.offset_debug(), "src/scene/room_things.cpp lacks the code " + code);
      item.itemType = thing->code;
      if (node.attribute("view")) entry->on = "floor";
    }
    std::tie(entry->line, entry->column) = PlaceOf(node.offset_debug());
    // A copied letter stays only with a tile that keeps its model's name. Otherwise frostCrate,
    // made from crate, would take the letter o away from it.
    if (item.name != node.attribute("name").value()) entry->letter = 0;
    item.name = node.attribute("name").value();
    if (auto letter = node.attribute("char")) entry->letter = letter.value()[0];
    if (auto on = node.attribute("on")) entry->on = on.value();
    item.isPath = node.attribute("path").as_bool(item.isPath);
    if (item.itemType == MapEditorItemType::Water && !item.isPath)
      Refuse(node.offset_debug(), "shallow water is waded through: ice on it opens no way");
    item.sceneItemValue = node.attribute("value").as_uint(item.sceneItemValue);
    constexpr const char* layers[] = {"Ground", "Bottom", "Middle", "Top"};
    auto layer =
        std::find(std::begin(layers), std::end(layers), std::string(node.attribute("layer").as_string("Ground")));
    if (layer == std::end(layers)) return Refuse(node.offset_debug(), "the layers are Ground, Bottom, Middle, Top");
    // The position in the list becomes the SortLayer, so both must keep the same order.
    item.sortLayer = SortLayer(layer - std::begin(layers));
    if (auto view = node.attribute("view")) item.view = view.value();
    else if (!like) ReadPictures(node, item);
    // Keeps names unique within the set. The new entry goes to the end even when it replaces an
    // inherited one, and so comes first in the search by letter.
    std::erase_if(set->entries, [&](auto& known) { return known->item.name == item.name; });
    set->entries.push_back(entry);
  }

  const std::string& text;
  const TileSet::Report& report;
  std::string atlas;
  std::unique_ptr<TileSet> set = std::make_unique<TileSet>();
};

std::unique_ptr<TileSet> TileSet::Read(const std::string& text,
                                       const std::function<const TileSet*(const std::string&)>& base,
                                       const Report& report) {
  return TileSetReader(text, report).Read(base);
}

const TileSet& TileSet::Get(const std::string& name) {
  static std::map<std::string, std::unique_ptr<TileSet>> sets;
  // The reference stays good while Get calls itself for a base set, as a std::map doesn't move its
  // values. If reading throws, the place stays empty and the next call tries again.
  auto& set = sets[name];
  if (set) return *set;
  auto text = ReadResource("Tiles/" + name);
  if (!text) throw std::runtime_error("there is no tile set " + name);
  set = Read(
      *text, [](const std::string& base) { return &Get(base); },
      [&](int line, int, const std::string& fault) {
        throw std::runtime_error("Tiles/" + name + ", line " + std::to_string(line) + ": " + fault);
      });
  return *set;
}

TileSet::Entry* TileSet::Find(const std::string& name) const {
  for (auto& entry : entries)
    if (entry->item.name == name) return entry.get();
  return nullptr;
}
// Tiles without a letter hold 0, so a search for 0 must find nothing.
TileSet::Entry* TileSet::Find(char letter) const {
  for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)
    if (letter && (*entry)->letter == letter) return entry->get();
  return nullptr;
}
