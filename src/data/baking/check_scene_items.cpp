// What the things of a room read from their rows of SceneItemParameter, by tile code.
#include "data/baking/cell_forms.h"
#include "data/baking/sheets.h"
#include "data/baking/tables_bake.h"
#include "data/tables/cells.h"
#include "data/tables/tables.h"

namespace {
// One form per value; "-" isn't read. A row takes the last form that begins at
// or before its id, and ids are tile code x 10 + n.
const std::map<uint32_t, const char*> forms = {
    {70020, "effect effect effect effect"},         // crate: burns, breaks, put out, burnt
    {70030, "effect - effect effect"},              // grass
    {70040, "- effect effect"},                     // barrel
    {70060, "effect"},                              // ice block
    {70070, "effect buff effect effect"},           // frosted grass
    {70080, "effect"},                              // pot
    {70090, "effect damage number buffs"},          // frost keg: blast, damage, 1/1000 cell
    {80000, ""},                                    // a boss's rock
    {80010, "buffs buffs"},                         // sour grass
    {80020, "effect number"},                       // burning floor: ms until it is lit again
    {80040, "effect damage effect number"},         // cactus
    {80050, "effect effect"},                       // cracking floe
    {80060, "number number"},                       // sand: side, 1/1000 unit a frame
    {80070, "effect effect number buffs buffs"},    // snake hole: ms of rest
    {80080, "number buffs"},                        // mud: ms it stays moist
    {80090, "effect"},                              // barrel bush
    {80100, "cells group number effect"},           // hopping tuft: ms between hops
    {80110, "cells number number"},                 // pendulum: way, speed, ms at each end
    {80121, "number effect number number number"},  // pods: kind, burst, ms, reach, then by kind
    {80122, "number effect number - effect"},
    {80123, "number effect number number number buff|damage"},
    {80124, "number effect number number number buff"},
    {80130, "cells number number buffs damage"},         // toadstool
    {80140, "- number row"},                             // bubble lamp: ms, its bubbles
    {80145, "number effect number number effect buff"},  // bubble: kind, look, speed, ms, burst
    {80150, "effect group cells"},                       // hatching bulb
    {80160, "group number|number number cells"},         // gamble plate: kind and most of boxes, chance
    {80170, "number"},                                   // brittle floor: ms
    {80180, "number number"},                            // current: side, speed
    {80190, "numbers skills numbers number"},            // bellows: elements, their skills, pedals, ms
    {80200, "numbers"},                                  // pedal
    {80210, "number number cells"},                      // switch
    {80220, "number number number number"},              // spikes: first state, ms of each
    {80230, "number number cells"},                      // disc: speed, ms at each end, way
    {80250, "effect numbers"},                           // pop-up block
    {80260, "number numbers"},                           // its plate: ms
    {100000, "effect"},                                  // falling ice breaks
    // Traps that lie in wait: flying ones too, ms until it acts, ms until it is ready, damage, element, size.
    {100010, "six numbers|numbers"},                        // blades
    {100020, "six numbers|numbers number"},                 // stinger: reach
    {100030, "six numbers|numbers number"},                 // rockfall
    {100040, "six numbers|numbers number buff"},            // icicles
    {100050, "seven numbers|numbers two buff|number"},      // lava spout: ms between burns; reaches of its two stages
    {110010, "numbers number number numbers buff|number"},  // fume barrel
    {110020, "number numbers numbers number"},              // its plate
    {120010, "skill number number number"},                 // light ray: side, ms of pause, ms before the first
    {130010, "number number effect number buffs"},          // spark coil: ms, ms, look, reach
};

// Where ten rows are too few for a code, ids have one more digit.
uint32_t SceneItemKind(uint32_t id) { return id >= 700000 ? id / 10 : id; }
}  // namespace

bool SuitsTileCode(uint32_t sceneValueId, uint32_t code) {
  auto form = forms.lower_bound(code * 10);
  if (form == forms.end() || form->first / 10 != code) return sceneValueId == 0;
  return SceneItemKind(sceneValueId) / 10 == code && SceneItemParameterCFG::items.ContainsKey(sceneValueId);
}

void CheckSceneItems(Baker& baker) {
  const Sheet& sheet = SheetOf("SceneItemParameter");
  for (size_t row = 0; row < sheet.rows.size(); row++) {
    uint32_t id = SceneItemKind(ToUInt(sheet.Cell(row, "Id")));
    auto form = forms.upper_bound(id);
    if (form == forms.begin() || (--form)->first / 10 != id / 10) {
      Refuse(baker, "SceneItemParameter", row, "Id",
             "src/data/baking/check_scene_items.cpp has no form for the tile code " + std::to_string(id / 10));
      continue;
    }
    std::vector<std::string_view> kinds = Split(form->second, ' ');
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
