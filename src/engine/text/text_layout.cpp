#include "engine/text/text_layout.h"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>

namespace {
struct ShapedLetter {
  PlacedLetter letter;  // `at` holds the offset from the pen
  size_t first = 0;     // the character it belongs to
};

struct Span {
  size_t begin, end;
};

// Marks and joiners belong to the letter before them and want its font.
bool JoinsTheLast(char32_t c) {
  return c == 0x200d || (c >= 0xfe00 && c <= 0xfe0f) || u_getCombiningClass(UChar32(c)) != 0 ||
         u_charType(UChar32(c)) == U_NON_SPACING_MARK;
}

class Typesetter {
 public:
  Typesetter(const StyledText& text_, const TextForm& form_) : text(text_), form(form_) {}

  TextLayout Run() {
    layout.styles = text.styles;
    Shape();
    std::vector<Span> lines = BreakLines();
    layout.isWordCut = isWordCut;
    if (form.width > 0 && lines.size() > 1 && !KeepTogether(Unit::Clause, lines)) {
      KeepTogether(Unit::Phrase, lines);
      if (form.align == TextAlign::Center) Balance(lines);
    }
    if (form.maxLines > 0 && int(lines.size()) > form.maxLines) Shorten(lines);
    float top = 0;
    for (Span line : lines) {
      layout.size.x = std::max(layout.size.x, Width(line));
      top += LineSize(line) * form.lineHeight;
    }
    layout.size.y = top;
    layout.lines = int(lines.size());
    top = 0;
    for (Span line : lines) top = Place(line, top);
    return std::move(layout);
  }

 private:
  enum class Unit { Word, Phrase, Clause };  // a Chinese or Japanese word is one letter here

  const TextStyle& StyleOf(size_t i) const { return text.styles[text.style[i]]; }
  float SizeOf(size_t i) const { return StyleOf(i).size > 0 ? StyleOf(i).size : form.size; }

  // Finds every character's font and shapes the runs that share font and style.
  void Shape() {
    size_t count = text.characters.size();
    widths.assign(count, 0);
    std::vector<const FontFace*> fonts(count);
    for (size_t i = 0; i < count; i++) {
      char32_t c = text.characters[i];
      bool follows = i > 0 && text.characters[i - 1] != U'\n' && (c == U' ' || JoinsTheLast(c));
      fonts[i] = follows && fonts[i - 1] && fonts[i - 1]->Has(c) ? fonts[i - 1]
                                                                 : FontFor(form.font, form.bold || StyleOf(i).bold, c);
    }
    for (size_t begin = 0, end; begin < count; begin = end) {
      end = begin + 1;
      if (text.characters[begin] == U'\n') continue;
      while (end < count && text.characters[end] != U'\n' && fonts[end] == fonts[begin] &&
             text.style[end] == text.style[begin])
        end++;
      if (fonts[begin]) ShapeRun({begin, end}, *fonts[begin]);
    }
  }

  void ShapeRun(Span run, const FontFace& font) {
    hb_buffer_t* buffer = Buffer();
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.characters.data()), int(text.characters.size()),
                        unsigned(run.begin), int(run.end - run.begin));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font.shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* place = hb_buffer_get_glyph_positions(buffer, nullptr);
    float size = SizeOf(run.begin), scale = size / 1000;
    for (unsigned i = 0; i < count; i++) {
      size_t first = info[i].cluster;
      PlacedLetter letter{.at = Vec2{float(place[i].x_offset), float(place[i].y_offset)} * scale,
                          .size = size,
                          .font = font.index,
                          .glyph = info[i].codepoint,
                          .character = text.source[first],
                          .style = text.style[first],
                          .advance = float(place[i].x_advance) * scale};
      widths[first] += letter.advance;
      shaped.push_back({letter, first});
    }
  }

  static hb_buffer_t* Buffer() {
    static hb_buffer_t* buffer = hb_buffer_create();
    return buffer;
  }

  bool IsSpace(size_t i) const { return text.characters[i] == U' ' || text.characters[i] == U'\n'; }

  // A line's width does not count the spaces at its end.
  float Width(Span line) const {
    while (line.end > line.begin && IsSpace(line.end - 1)) line.end--;
    float width = 0;
    for (size_t i = line.begin; i < line.end; i++) width += widths[i];
    return width;
  }

  float LineSize(Span line) const {
    float size = 0;
    for (size_t i = line.begin; i < line.end; i++)
      if (text.characters[i] != U'\n') size = std::max(size, SizeOf(i));
    return size > 0 ? size : form.size;
  }

  std::vector<Span> BreakLines() {
    std::vector<Span> lines;
    for (size_t begin = 0;;) {
      size_t end = std::min(text.characters.find(U'\n', begin), text.characters.size());
      if (form.width > 0 && Width({begin, end}) > breakWidth) Wrap({begin, end}, lines);
      else lines.push_back({begin, end});
      if (end == text.characters.size()) return lines;
      begin = end + 1;
    }
  }

  void Wrap(Span paragraph, std::vector<Span>& lines) {
    std::vector<size_t> all = BreaksBy(GeneralRules(), paragraph);
    std::vector<size_t> phrases = HasIdeographs(paragraph) ? BreaksBy(PhraseRules(), paragraph) : all;
    std::vector<size_t> breaks = Allowed(unit == Unit::Phrase ? phrases : all, phrases);
    size_t begin = paragraph.begin;
    while (begin < paragraph.end) {
      size_t end = LastInLine(begin, breaks);
      if (end == begin && unit == Unit::Word) end = LastInLine(begin, Allowed(all, all));  // a phrase too long for it
      if (end == begin) end = CutWord(begin, paragraph.end);
      lines.push_back({begin, end});
      begin = end;
    }
  }

  // Breaks only between larger units from now on, if that costs no line. A very short line is better than a break
  // inside a Chinese word, but not better than one between two words.
  bool KeepTogether(Unit larger, std::vector<Span>& lines) {
    Unit before = std::exchange(unit, larger);
    isWordCut = false;
    std::vector<Span> whole = BreakLines();
    bool isRagged = larger == Unit::Clause && !HasIdeographs({0, text.characters.size()}) &&
                    std::any_of(whole.begin(), whole.end(), [&](Span line) { return Width(line) < form.width * 0.3f; });
    bool isBetter = !isWordCut && !isRagged && whole.size() == lines.size();
    if (isBetter) lines = std::move(whole);
    else unit = before;
    return isBetter;
  }

  // Narrows centred lines until they are of nearly equal length: no last word stands alone.
  void Balance(std::vector<Span>& lines) {
    float narrow = 0;
    for (int tries = 0; tries < 6; tries++) {
      float wide = std::exchange(breakWidth, (narrow + breakWidth) / 2);
      isWordCut = false;
      std::vector<Span> narrower = BreakLines();
      if (!isWordCut && narrower.size() == lines.size()) lines = std::move(narrower);
      else narrow = std::exchange(breakWidth, wide);
    }
  }

  // A word wider than the line is cut where the line is full.
  size_t CutWord(size_t begin, size_t last) {
    isWordCut = true;
    size_t end = begin + 1;
    float width = widths[begin];
    while (end < last && (widths[end] == 0 || width + widths[end] <= breakWidth)) width += widths[end++];
    return end;
  }

  size_t LastInLine(size_t begin, const std::vector<size_t>& breaks) const {
    size_t end = begin;
    for (size_t at : breaks)
      if (at > begin && Width({begin, at}) <= breakWidth) end = at;
    return end;
  }

  // Those breaks that cut no word, and no clause where clauses stay together.
  std::vector<size_t> Allowed(std::vector<size_t> breaks, const std::vector<size_t>& phrases) const {
    size_t last = breaks.empty() ? 0 : breaks.back();
    std::erase_if(breaks, [&](size_t at) {
      return at != last && (IsInWord(at, phrases) || (unit == Unit::Clause && !EndsClause({0, at})));
    });
    return breaks;
  }

  std::vector<size_t> BreaksBy(icu::BreakIterator* rules, Span paragraph) const {
    std::vector<size_t> breaks;
    if (!rules) return breaks;
    icu::UnicodeString part =
        icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.characters.data() + paragraph.begin),
                                      int32_t(paragraph.end - paragraph.begin));
    rules->setText(part);
    rules->first();
    for (int32_t at; (at = rules->next()) != icu::BreakIterator::DONE;)
      breaks.push_back(paragraph.begin + size_t(part.countChar32(0, at)));
    return breaks;
  }

  // Where any language allows a line to end, Thai's words included.
  static icu::BreakIterator* GeneralRules() {
    UErrorCode error = U_ZERO_ERROR;
    static icu::BreakIterator* rules = icu::BreakIterator::createLineInstance(icu::Locale::getEnglish(), error);
    return rules;
  }
  static icu::BreakIterator* PhraseRules() {
    UErrorCode error = U_ZERO_ERROR;
    static icu::BreakIterator* rules = icu::BreakIterator::createLineInstance(icu::Locale("ja@lw=phrase"), error);
    return rules;
  }

  bool HasIdeographs(Span span) const {
    return std::any_of(text.characters.data() + span.begin, text.characters.data() + span.end,
                       [](char32_t c) { return c >= U'ぁ' && c <= U'鿿'; });
  }

  // Thai has a space where others have a comma or a full stop.
  bool EndsClause(Span span) const {
    bool hasSpace = IsSpace(span.end - 1);
    while (span.end > span.begin + 1 && IsSpace(span.end - 1)) span.end--;
    UChar32 last = UChar32(text.characters[span.end - 1]);
    return u_hasBinaryProperty(last, UCHAR_TERMINAL_PUNCTUATION) ||
           (hasSpace && u_getIntPropertyValue(last, UCHAR_SCRIPT) == USCRIPT_THAI);
  }

  // The general rules would cut Korean and Japanese at any syllable.
  bool IsInWord(size_t at, const std::vector<size_t>& phrases) const {
    if (IsWritten(USCRIPT_HANGUL, at)) return IsWritten(USCRIPT_HANGUL, at - 1);
    bool isHiragana = IsWritten(USCRIPT_HIRAGANA, at);
    if (!isHiragana && !IsWritten(USCRIPT_KATAKANA, at)) return false;
    if (!std::ranges::binary_search(phrases, at)) return true;
    // Some phrases are found inside a word. Those that begin in hiragana follow a particle or an ending.
    constexpr std::u32string_view lastLetters = U"はがをにへともでのばてるくいたり";
    bool follows = IsWritten(USCRIPT_HAN, at - 1) || IsWritten(USCRIPT_HIRAGANA, at - 1);
    return isHiragana && follows && lastLetters.find(text.characters[at - 1]) == lastLetters.npos;
  }

  bool IsWritten(UScriptCode script, size_t i) const {
    return u_getIntPropertyValue(UChar32(text.characters[i]), UCHAR_SCRIPT) == script;
  }

  // Cuts the lines that are too many and ends the last one in an ellipsis.
  void Shorten(std::vector<Span>& lines) {
    layout.isCut = true;
    lines.resize(size_t(form.maxLines));
    Span& last = lines.back();
    const FontFace* font = FontFor(form.font, form.bold, U'…');
    if (!font) return;
    uint32_t glyph = FT_Get_Char_Index(font->face, U'…');
    float dots = float(hb_font_get_glyph_h_advance(font->shaper, glyph)) * form.size / 1000;
    while (last.end > last.begin && (IsSpace(last.end - 1) || (form.width > 0 && Width(last) + dots > form.width)))
      last.end--;
    ellipsis = PlacedLetter{.size = form.size, .font = font->index, .glyph = glyph, .advance = dots};
    if (last.end > last.begin) ellipsis->style = text.style[last.end - 1];
    ellipsisLine = last.begin;
  }

  // Adds a line's letters below `top`, counted downwards; gives the next line's top.
  float Place(Span line, float top) {
    bool shortened = ellipsis && line.begin == ellipsisLine;
    float size = LineSize(line), width = Width(line) + (shortened ? ellipsis->advance : 0);
    float room = std::max(form.width, layout.size.x) - width;
    // Capitals stand in the middle of their line.
    constexpr float capitalHeight = 0.714f;
    Vec2 pen{form.align == TextAlign::Left     ? 0
             : form.align == TextAlign::Center ? room / 2
                                               : room,
             -top - size * (form.lineHeight + capitalHeight) / 2};
    while (next < shaped.size() && shaped[next].first < line.begin) next++;
    for (; next < shaped.size() && shaped[next].first < line.end; next++) {
      PlacedLetter letter = shaped[next].letter;
      letter.at += pen;
      pen.x += letter.advance;
      layout.letters.push_back(letter);
    }
    if (shortened) {
      ellipsis->at = pen;
      layout.letters.push_back(*ellipsis);
    }
    return top + size * form.lineHeight;
  }

  const StyledText& text;
  const TextForm& form;
  float breakWidth = form.width;
  Unit unit = Unit::Word;
  bool isWordCut = false;
  TextLayout layout;
  std::vector<ShapedLetter> shaped;
  std::vector<float> widths;  // of every character; marks and the later parts of a ligature have none
  size_t next = 0;
  std::optional<PlacedLetter> ellipsis;
  size_t ellipsisLine = 0;
};
}  // namespace

TextLayout LayOutText(const StyledText& text, const TextForm& form) { return Typesetter(text, form).Run(); }
