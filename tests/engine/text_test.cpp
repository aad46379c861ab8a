/*
 * Reads text with and without tags and lays it out, then checks styles, glyphs, line breaks,
 * alignment and shortening. Reading comes first and gives characters with a style for each; the
 * layout turns these into placed letters. The tests tell lines apart by the height of their
 * letters, and a letter points back at its character in the text.
 */
#include "engine/text/text_layout.h"

namespace {
std::string Shown(const StyledText& text) { return EncodeUtf8(text.characters); }
}  // namespace

TEST(RichText, TagsStyleTheirTextAndWhatIsNoTagStays) {
  StyledText text = ReadRichText("a<color=#FF000080>b<size=40><b>c</b></size></color>d <3 <size=x></color>e");
  EXPECT_EQ(Shown(text), "abcd <3 <size=x>e");
  // style holds an index into styles for each character that is shown. Tags do not count, so b is
  // 1 and c is 2.
  const TextStyle &b = text.styles[text.style[1]], &c = text.styles[text.style[2]], &e = text.styles[text.style.back()];
  EXPECT_EQ(b.color, (Color{1, 0, 0, 128 / 255.f}));
  EXPECT_TRUE(!b.bold && c.bold && c.hasColor && c.size == 40);
  // The closing tags have brought back the plain style.
  EXPECT_EQ(e, TextStyle{});
  EXPECT_EQ(Shown(ReadPlainText("<b>Bob</b>")), "<b>Bob</b>");
  // Bytes that are no UTF-8 become replacement marks: the three in front give two, the one cut off
  // at the end gives one.
  EXPECT_EQ(Shown(ReadRichText("\xff\xe0\x80 ok\xc3")), "\ufffd\ufffd ok\ufffd");
}

TEST(TextLayout, EveryLanguageHasItsLettersAndBreaksWhereItMay) {
  TextForm form{.size = 20, .width = 200};
  for (const char* text :
       {"Die Weiterentwicklung der Wetterflaschen macht Fortschritte",
        "Погода снова сидит в бутылках и ждёт, пока её выпустят", "สภาพอากาศถูกขังอยู่ในขวดแก้วบนชั้นวางของเขา",
        "天气被装在瓶子里，放在他的架子上，等着被放出来", "날씨가 병 속에 담겨 선반 위에 놓여 있습니다",
        "Thời tiết nằm trong những chiếc lọ thủy tinh", "天気はびんに詰められて、棚の上で待っています。"}) {
    TextLayout layout = LayOutText(ReadPlainText(text), form);
    // Thai, Chinese and Japanese have no spaces here to break at, so the places have to be found
    // within the text.
    EXPECT_GT(layout.lines, 1) << text;
    EXPECT_LE(layout.size.x, 200) << text;
    // Glyph 0 is what a font gives for a character it lacks.
    for (const PlacedLetter& letter : layout.letters) EXPECT_NE(letter.glyph, 0u) << text;
  }
}

TEST(TextLayout, ALineEndsWhereAReaderWouldPause) {
  // The number is the character that begins the second line, counted from 0 with spaces and marks.
  // In the first case "Lass dir Zeit. " takes 0 to 14, so the M of "Mache" is 15.
  const std::tuple<const char*, float, uint32_t> cases[] = {
      {"Lass dir Zeit. Mache ich auch immer.", 240, 15},  // clauses and phrases stay together if that costs no line
      {"慢慢看，我向来不急。", 170, 4},
      {"どのびんにもコルクがある。", 170, 6},
      {"구름은 작고 성질은 커요", 150, 7},  // words always do
      {"どれもおかしくなってしまった。", 170, 7},
      {"名前を選んでください。", 170, 6},
      {"冒険で見つけた物", 90, 3},
      {"その色のコルク", 110, 4}};
  for (auto [text, width, firstOfSecondLine] : cases) {
    auto letters = LayOutText(ReadPlainText(text), {.size = 20, .align = TextAlign::Center, .width = width}).letters;
    auto second = std::ranges::find_if(letters, [&](auto& letter) { return letter.at.y != letters[0].at.y; });
    // Must end the test here if there is one line, since second is read next.
    ASSERT_NE(second, letters.end()) << text;
    EXPECT_EQ(second->character, firstOfSecondLine) << text;
  }
}

TEST(TextLayout, LinesAreAlignedAndLongTextsShortened) {
  TextForm form{.size = 20, .align = TextAlign::Right, .width = 300};
  TextLayout right = LayOutText(ReadPlainText("short\na little longer"), form);
  ASSERT_EQ(right.lines, 2);
  // The line break places no letter, so letter 5 is the first of the second line. That line is
  // longer and therefore begins further left.
  EXPECT_GT(right.letters[0].at.x, right.letters[5].at.x);
  EXPECT_NEAR(right.letters.back().at.x + right.letters.back().advance, 300, 0.01);
  form.maxLines = 1;
  TextLayout cut = LayOutText(ReadPlainText("a text that is far too long for one line of three hundred units"), form);
  EXPECT_EQ(cut.lines, 1);
  EXPECT_LE(cut.size.x, 300);

  form = {.size = 20, .align = TextAlign::Center, .width = 300};
  TextLayout balanced = LayOutText(ReadPlainText("Really delete everything? It can't be back."), form);
  EXPECT_EQ(balanced.lines, 2);
  // Filling the first line as far as it goes would make it wider than this and leave little for
  // the second.
  EXPECT_LT(balanced.size.x, 260) << "the last word stands alone";
}
