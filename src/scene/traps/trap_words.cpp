#include "scene/traps/trap_words.h"

#include "map/rooms/map_room.h"

List<uint32_t> Trap::Numbers(std::string_view text, char mark) {
  List<uint32_t> numbers;
  for (std::string_view part : Split(text, mark)) numbers.Add(ToUInt(part));
  return numbers;
}

List<LVector2> Trap::Offsets(std::string_view text) {
  List<LVector2> offsets;
  for (std::string_view pair : Split(text, '|')) {
    auto parts = Split(pair, '_');
    offsets.Add({ToInt(parts.at(0)), ToInt(parts.at(1))});
  }
  return offsets;
}

LVector2 Trap::Direction(std::string_view side) {
  if (side == "1") return LVector2::up;
  if (side == "2") return LVector2::down;
  if (side == "3") return LVector2::left;
  return side == "4" ? LVector2::right : LVector2::zero;
}

LVector2 Trap::Turned(LVector2 offset, const MapRoom& room) {
  if (room.mirrorType == 1) return {offset.y, -offset.x};
  if (room.mirrorType == 2) return {-offset.x, offset.y};
  return room.mirrorType == 3 ? LVector2(offset.x, -offset.y) : offset;
}
