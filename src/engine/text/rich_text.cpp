/*
 * Turns marked-up text into characters with two parallel lists: the style of each and its place in
 * the source. The reader walks the decoded text, tries a tag at every '<' and keeps a stack of
 * open styles whose top applies to what follows. Colour parsing and the UTF-8 conversions serve
 * the reader and are open to other callers too.
 */
#include "engine/text/rich_text.h"

#include <charconv>

namespace {
struct NamedColor {
  std::string_view name;
  uint32_t rgb;
};
constexpr NamedColor namedColors[] = {
    {"white", 0xffffff},  {"black", 0x000000},  {"red", 0xff0000},    {"green", 0x008000},  {"blue", 0x0000ff},
    {"yellow", 0xffff00}, {"orange", 0xffa500}, {"purple", 0x800080}, {"cyan", 0x00ffff},   {"grey", 0x808080},
    {"gray", 0x808080},   {"lime", 0x00ff00},   {"brown", 0xa52a2a},  {"magenta", 0xff00ff}};

// Red sits in the top byte and alpha in the lowest: 0xff000080 gives red 1, green and blue 0,
// alpha 128/255.
Color FromRgba(uint32_t rgba) {
  auto part = [&](int shift) { return float(rgba >> shift & 255) / 255; };
  return {part(24), part(16), part(8), part(0)};
}

// Walks through a text and keeps the styles that its open tags ask for.
class MarkupReader {
 public:
  explicit MarkupReader(std::u32string text_) : text(std::move(text_)) {}

  StyledText Read() {
    // The nameless bottom entry is never closed, so open.back() always exists. Its default style
    // equals entry 0 of the styles, where `current` starts.
    open.push_back({"", {}});
    for (size_t at = 0; at < text.size();) {
      size_t length = text[at] == U'<' ? ReadTag(at) : 0;
      if (length) {
        at += length;
        continue;
      }
      result.characters.push_back(text[at]);
      result.style.push_back(current);
      result.source.push_back(uint32_t(at++));
    }
    // Moves the result out, so a reader is good for one Read.
    return std::move(result);
  }

 private:
  struct OpenTag {
    std::string name;
    TextStyle style;
  };

  // The length of the tag at this place; 0 when it is none.
  size_t ReadTag(size_t at) {
    size_t end = text.find(U'>', at);
    // A '<' with no '>' within 120 characters is ordinary text.
    if (end == text.npos || end - at > 120) return 0;
    std::string tag = EncodeUtf8(std::u32string_view(text).substr(at + 1, end - at - 1));
    if (tag.starts_with("quad ") && tag.ends_with("/")) return LeaveRoom(tag, at) ? end - at + 1 : 0;
    if (!(tag.starts_with('/') ? Close(tag.substr(1)) : Open(tag))) return 0;
    // The top of the stack has changed, whether a tag was opened or closed.
    Choose(open.back().style);
    return end - at + 1;
  }

  bool Open(const std::string& tag) {
    // Starts from the enclosing style, so <size=30><b> is bold at size 30. As a copy, it leaves
    // the stack untouched when the value is refused.
    TextStyle style = open.back().style;
    size_t equals = tag.find('=');
    std::string name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
    if (name == "b" && value.empty()) {
      style.bold = true;
    } else if (name == "color") {
      if (!ReadColor(value, style.color)) return false;
      style.hasColor = true;
    } else if (name == "size") {
      auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), style.size);
      // The number must fill the whole value: "24px" is no tag. The negated test also refuses NaN,
      // which a plain comparison for bad values would let through.
      if (error != std::errc() || end != value.data() + value.size() || !(style.size > 0 && style.size <= 400))
        return false;
    } else {
      return false;
    }
    open.push_back({name, style});
    return true;
  }

  // A picture's place is a wide space of its size.
  bool LeaveRoom(const std::string& tag, size_t at) {
    size_t size = tag.find(" size=");
    if (size == tag.npos) return false;
    TextStyle style = open.back().style;
    // The 6 skips " size=". Reading stops at the first character that is no number, so "30 /"
    // gives 30.
    style.size = std::strtof(tag.c_str() + size + 6, nullptr);
    if (!(style.size > 0 && style.size <= 400)) return false;
    Choose(style);
    result.characters.push_back(U'\u2003');
    result.style.push_back(current);
    result.source.push_back(uint32_t(at));
    // The room's size holds for this one character, so the enclosing style comes back.
    Choose(open.back().style);
    return true;
  }

  // An end tag without its beginning is swallowed: texts are cut and joined in code.
  bool Close(const std::string& name) {
    if (name != "b" && name != "color" && name != "size") return false;
    // Searches from the innermost tag and stops before the bottom entry at 0.
    for (size_t i = open.size(); i-- > 1;)
      if (open[i].name == name) {
        // Also drops whatever was opened inside: in <b><size=30></b> the size ends with the bold,
        // and a later </size> is swallowed.
        open.resize(i);
        break;
      }
    return true;
  }

  // Equal styles share one entry, so characters that look alike carry the same number. A new
  // style's number is the list's length before it is added.
  void Choose(const TextStyle& style) {
    auto found = std::find(result.styles.begin(), result.styles.end(), style);
    current = uint16_t(found - result.styles.begin());
    if (found == result.styles.end()) result.styles.push_back(style);
  }

  std::u32string text;
  StyledText result;
  std::vector<OpenTag> open;
  uint16_t current = 0;
};
}  // namespace

bool ReadColor(std::string_view text, Color& color) {
  if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
    uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    // Six digits get full alpha: "#ff8000" becomes 0xff8000ff.
    color = FromRgba(text.size() == 7 ? value << 8 | 255 : value);
    return true;
  }
  // Names must match exactly, in lower case. On failure `color` keeps its old value.
  for (const NamedColor& named : namedColors)
    if (named.name == text) {
      color = FromRgba(named.rgb << 8 | 255);
      return true;
    }
  return false;
}

StyledText ReadRichText(std::string_view text) { return MarkupReader(DecodeUtf8(text)).Read(); }

StyledText ReadPlainText(std::string_view text) {
  StyledText result;
  result.characters = DecodeUtf8(text);
  // Entry 0 is the default style, which takes everything from the label.
  result.style.assign(result.characters.size(), 0);
  for (size_t i = 0; i < result.characters.size(); i++) result.source.push_back(uint32_t(i));
  return result;
}

std::u32string DecodeUtf8(std::string_view text) {
  std::u32string out;
  out.reserve(text.size());
  for (size_t i = 0; i < text.size();) {
    auto byte = uint8_t(text[i++]);
    // The leading bits tell how many bytes follow; -1 marks a byte that cannot begin a character.
    // For E2 82 AC, 0xe2 >> 4 is 14, so two follow, and the result is U+20AC.
    int more = byte < 0x80 ? 0 : byte >> 5 == 6 ? 1 : byte >> 4 == 14 ? 2 : byte >> 3 == 30 ? 3 : -1;
    char32_t c = more <= 0 ? byte : byte & (0x3f >> more);
    bool good = more >= 0;
    for (int k = 0; k < more && good; k++) {
      // A byte that does not continue the character is not consumed: E2 41 gives U+FFFD and then
      // "A".
      good = i < text.size() && (uint8_t(text[i]) & 0xc0) == 0x80;
      if (good) c = c << 6 | (uint8_t(text[i++]) & 0x3f);
    }
    static constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    // Refuses forms longer than needed, such as C0 80 for 0, and surrogates. `good` is tested
    // first because `more` may be -1, which is no index.
    if (good && (c < least[more] || c > 0x10ffff || (c >= 0xd800 && c < 0xe000))) good = false;
    out.push_back(good ? c : 0xfffd);
  }
  return out;
}

// The reverse of the decoder: U+20AC passes the third branch and gives E2 82 AC.
std::string EncodeUtf8(std::u32string_view text) {
  std::string out;
  for (char32_t c : text) {
    if (c < 0x80) {
      out += char(c);
    } else if (c < 0x800) {
      out += {char(0xc0 | c >> 6), char(0x80 | (c & 0x3f))};
    } else if (c < 0x10000) {
      out += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 0x3f)), char(0x80 | (c & 0x3f))};
    } else {
      out +=
          {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 0x3f)), char(0x80 | (c >> 6 & 0x3f)), char(0x80 | (c & 0x3f))};
    }
  }
  return out;
}
