/*
 * Turns the text of table rows into numbers, cell offsets and directions, and fits an offset to
 * the way its room was turned or mirrored.
 */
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
  for (Side each : allSides)
    if (side == std::to_string(int(each))) return Outwards(each);
  return LVector2::zero;
}

LVector2 Trap::Turned(LVector2 offset, const MapRoom& room) {
  // A quarter turn: (1, 0) becomes (0, -1), so right becomes down.
  if (room.mirrorType == MirrorType::Turned) return {offset.y, -offset.x};
  if (room.mirrorType == MirrorType::LeftRight) return {-offset.x, offset.y};
  return room.mirrorType == MirrorType::TopBottom ? LVector2(offset.x, -offset.y) : offset;
}
