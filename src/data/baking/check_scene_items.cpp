// The rows of SceneItemParameter: tile code x 10 + n.
#include "data/baking/cell_forms.h"
#include "data/baking/sheets.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"
#include "scene/room_things.h"

namespace {
// Rows of what only bosses and quakes drop.
const std::map<uint32_t, const char*> formsWithoutTile = {{80002, ""}, {100005, "effect"}};

// Where ten rows are too few for a code, ids have one more digit.
uint32_t SceneItemKind(uint32_t id) { return id >= 700000 ? id / 10 : id; }

// None when nothing reads such a row.
const char* FormOf(uint32_t id) {
  // Both ids are matched whole before any digits are split off, so the form here wins over what
  // RoomThingOf would give.
  if (auto form = formsWithoutTile.find(id); form != formsWithoutTile.end()) return form->second;
  // Id 700123 drops its extra digit to become 70012, so the tile code is 7001 and n is 2.
  const RoomThing* thing = RoomThingOf(MapEditorItemType(SceneItemKind(id) / 10));
  const char* values = nullptr;
  if (!thing) return values;
  // The last form whose from is not above n wins, so rows must stand in rising order: with from 0
  // and 3, n = 4 takes the second. If n is below them all, values stays null and CheckSceneItems
  // refuses the row.
  for (const RowForm& form : thing->rows)
    if (form.from <= SceneItemKind(id) % 10) values = form.values;
  return values;
}
}  // namespace

bool SuitsTileCode(uint32_t sceneValueId, uint32_t code) {
  const RoomThing* thing = RoomThingOf(MapEditorItemType(code));
  // A tile without forms takes only id 0; any other needs an id built on its own code.
  if (!thing || thing->rows.empty()) return sceneValueId == 0;
  return SceneItemKind(sceneValueId) / 10 == code && SceneItemParameterCFG::items.ContainsKey(sceneValueId);
}

void CheckSceneItems(Baker& baker) {
  const Sheet& sheet = SheetOf("SceneItemParameter");
  for (size_t row = 0; row < sheet.rows.size(); row++) {
    const char* form = FormOf(ToUInt(sheet.Cell(row, "Id")));
    if (!form) {
      Refuse(baker, "SceneItemParameter", row, "Id", "src/scene/room_things.cpp names nothing that reads this row");
      continue;
    }
    std::vector<std::string_view> kinds = Split(form, ' ');
    // Word i governs column ParamValue(i + 1), so "-" keeps a place: "- effect" checks only
    // ParamValue2. An empty word ends the row.
    for (size_t i = 0; i < kinds.size() && !kinds[i].empty(); i++) {
      std::string column = "ParamValue" + std::to_string(i + 1);
      const std::string& value = sheet.Cell(row, column);
      if (kinds[i] == "-") continue;
      if (kinds[i] == "effect") {
        if (!baker.Has("Prefab", "Prefabs/Effects/" + value))
          Await(baker, "SceneItemParameter", row, column, "there is no effect " + value);
        continue;
      }
      if (!Fits(value, kinds[i])) Refuse(baker, "SceneItemParameter", row, column, "must be " + std::string(kinds[i]));
    }
  }
}
