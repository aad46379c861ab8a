/*
 * Checks what CleanNickName takes out of a name and which names IsGoodName accepts.
 */
#include "data/player/nick_name.h"

TEST(NickName, ShowsAsOnePlainLine) {
  EXPECT_EQ(CleanNickName("Mara 火 ไฟ"), "Mara 火 ไฟ");
  EXPECT_EQ(CleanNickName("a\n\tb\x7f\u202Ec"), "abc");
  // The literal is split because a b right after \x81 would be read as one more hex digit.
  EXPECT_EQ(CleanNickName("a\xff\xe7\x81"
                          "b"),
            "ab")
      << "broken characters would make the profile unreadable";
  EXPECT_EQ(CleanNickName("<b>{0}"), "b0") << "markup of other players";
  // Two marks stay on a letter: the circumflex and the first acute. The other acutes and the
  // circle go, and the n counts anew.
  EXPECT_EQ(CleanNickName("e\u0302\u0301\u0301\u0301\u20ddn\u0303"), "e\u0302\u0301n\u0303") << "a tower of accents";
  std::string fires;
  for (int i = 0; i < 100; i++) fires += "火";
  EXPECT_EQ(CleanNickName(fires), fires.substr(0, nickNameLength * 3));
}

TEST(NickName, IsVisibleShortAndWithoutMarkup) {
  for (const char* good : {"Zoë", "小明", "Mo & Jo", "สมชาย", "Ólafur 2", "ที่รัก"}) EXPECT_TRUE(IsGoodName(good)) << good;
  for (const char* bad : {"", "   ", "<b>Bo</b>", "{0}", "a\nb", "\u200b", "an endlessly long name for one"})
    EXPECT_FALSE(IsGoodName(bad)) << bad;
}
