/*
 * Checks that CleanNickName keeps letters of several scripts, drops control characters and broken
 * bytes, and cuts by characters, not bytes.
 */
#include "data/nick_name.h"

TEST(NickName, ShowsAsOnePlainLine) {
  EXPECT_EQ(CleanNickName("Mara 火 ไฟ"), "Mara 火 ไฟ");
  EXPECT_EQ(CleanNickName("a\n\tb\x7f\u202Ec"), "abc");
  EXPECT_EQ(CleanNickName("a\xff\xe7\x81" "b"), "ab") << "broken characters would make the profile unreadable";
  std::string fires;
  for (int i = 0; i < 100; i++) fires += "火";
  EXPECT_EQ(CleanNickName(fires), fires.substr(0, nickNameLength * 3));
}
