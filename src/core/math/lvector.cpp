/*
 * Holds the parts of the vector types that need text, trigonometry or exceptions. Reading or
 * writing a component by index goes through FieldAt(), which checks the index against the number
 * of fields and throws std::out_of_range. The text of the LFloat vectors is put together from
 * LFloat::ToString(), so a change there shows in theirs too.
 */
#include "core/math/lvector.h"

#include <iomanip>
#include <sstream>
#include <stdexcept>

#include "core/math/lmath.h"

std::string LFloat::ToString() const {
  // Negating as unsigned also works for the smallest 64-bit value, which has no positive
  // counterpart.
  uint64_t size = _val < 0 ? 0 - uint64_t(_val) : _val;
  // Adding Precision keeps the leading zeros of the fraction: 1.05 gives "1050000", then
  // ".050000", then ".05". For a whole number the point is stripped as well.
  std::string text = std::to_string(size % Precision + Precision);
  text[0] = '.';
  text.resize(text.find_last_not_of(size % Precision ? "0" : "0.") + 1);
  return (_val < 0 ? "-" : "") + std::to_string(size / Precision) + text;
}
std::ostream& operator<<(std::ostream& out, LFloat value) { return out << value.ToString(); }

LFloat LVector2::Angle(LVector2 from, LVector2 to) {
  return LMath::Acos(Dot(from.Normalized(), to.Normalized())) * LMath::Rad2Deg;
}

LVector2 LVector2::Rotate(LFloat degrees) const {
  auto [s, c] = LMath::SinCos(degrees * LMath::Deg2Rad);
  return {c * x - s * y, s * x + c * y};
}

LVector2 LVector2::Rotate(LVector2 v, int quarterTurns) {
  // The remainder of a negative number is negative in C++, so -1 would reach the default case and
  // come back unturned.
  if (quarterTurns < 0) throw std::out_of_range("quarter turns must not be negative");
  switch (quarterTurns % 4) {
    case 1:
      return {v.y, -v.x};
    case 2:
      return -v;
    case 3:
      return {-v.y, v.x};
    default:
      return v;
  }
}

namespace {
// N is deduced from the braced list. The returned reference points into the vector, not into the
// list, so it outlives the call.
template <class T, size_t N>
T& FieldAt(T* (&&fields)[N], int i, const std::string& complaint) {
  if (i < 0 || i >= int(N)) throw std::out_of_range(complaint);
  return *fields[i];
}
std::string NoComponent(int i) { return "vector idx invalid" + std::to_string(i); }
}  // namespace

LFloat& LVector2::operator[](int i) { return FieldAt({&x, &y}, i, NoComponent(i)); }
LFloat& LVector3::operator[](int i) { return FieldAt({&x, &y, &z}, i, NoComponent(i)); }
int& LVector2Int::operator[](int i) {
  return FieldAt({&x, &y}, i, "Invalid Vector2Int index addressed: " + std::to_string(i) + "!");
}
int& LVector3Int::operator[](int i) {
  return FieldAt({&x, &y, &z}, i, "Invalid Vector3Int index addressed: " + std::to_string(i) + "!");
}

std::string LVector2::ToString() const { return "(" + x.ToString() + "," + y.ToString() + ")"; }
std::string LVector3::ToString() const { return "(" + x.ToString() + "," + y.ToString() + "," + z.ToString() + ")"; }
std::string LVector2Int::ToString() const { return "(" + std::to_string(x) + ", " + std::to_string(y) + ")"; }
std::string LVector3Int::ToString() const {
  return "(" + std::to_string(x) + ", " + std::to_string(y) + ", " + std::to_string(z) + ")";
}

namespace {
// Skips the letter and reads the rest as the least width. -5 as "D3" gives "-005", the sign not
// counted; -1 as "X8" gives "FFFFFFFF", its 32-bit pattern.
std::string Formatted(int number, const std::string& format) {
  const bool isHexadecimal = format.starts_with('X'), isNegative = number < 0 && !isHexadecimal;
  std::ostringstream digits;
  digits << std::uppercase << (isHexadecimal ? std::hex : std::dec) << std::setfill('0')
         << std::setw(std::atoi(format.c_str() + !format.empty()))
         << (isNegative ? 0 - uint32_t(number) : uint32_t(number));
  return (isNegative ? "-" : "") + digits.str();
}
}  // namespace

std::string LVector3Int::ToString(const std::string& format) const {
  return "(" + Formatted(x, format) + ", " + Formatted(y, format) + ", " + Formatted(z, format) + ")";
}
