/*
 * Lists the bake steps in order, from settings to figures, each with a name and a function that
 * reads, one that checks, or both.
 */
#include "data/baking/bake_steps.h"

#include "data/baking/figure_checks.h"
#include "data/baking/tables_bake.h"
#include "engine/bake/fonts_bake.h"
#include "engine/bake/pictures.h"
#include "engine/bake/prefabs_bake.h"
#include "engine/bake/rigs.h"
#include "engine/bake/sounds.h"
#include "map/baking/rooms_bake.h"

const std::vector<BakeStep>& BakeSteps() {
  // Built on the first call and kept, so the returned reference stays valid. A function that isn't
  // named keeps its default: figures has no read, and settings, fonts, pictures, sounds and rigs
  // have no check.
  static const std::vector<BakeStep> steps = {
      {.name = "settings", .read = [](Baker& baker) { baker.Write("settings.txt", baker.Read("settings.txt")); }},
      {.name = "fonts", .read = BakeFonts},
      {.name = "pictures", .read = BakePictures},
      {.name = "sounds", .read = BakeSounds},
      {.name = "rigs", .read = BakeRigs},
      {.name = "prefabs", .read = ReadPrefabs, .check = CheckPrefabs},
      {.name = "rooms", .read = ReadRooms, .check = CheckRoomFiles},
      {.name = "texts", .read = BakeTexts, .check = CheckTexts},
      {.name = "tables", .read = BakeTables, .check = CheckTables},
      {.name = "figures", .check = CheckFigures},
  };
  return steps;
}
