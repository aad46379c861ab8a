/*
 * Checks how config tables are filled, written to bytes and read again, and how they answer broken
 * input. FillTable makes the rows from text, Write turns them into bytes and ReadAgain loads
 * these, or a damaged form of them, into the same static table. A table keeps its rows until it is
 * cleared or filled again.
 */
#include "data/tables/cfg_files.h"
#include "data/tables/tables.h"
#include "tests/data/tables/fill_table.h"

namespace {
template <class CFG>
void ReadAgain(const std::string& bytes) {
  // Without this, rows left from FillTable could pass for rows that were read.
  CFG::Instance().Clear();
  BinaryReader reader(bytes);
  CFG::Instance().Read(reader);
}

// An empty result means that nothing was thrown.
std::string ErrorOf(const std::function<void()>& action) {
  try {
    action();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "";
}
}  // namespace

TEST(Table, KeepsFileOrderAndFindsRowsByTheirKey) {
  FillTable<ShopCFG>("ShopId Price \n 9 10 \n 3 20 \n 5 4294967295");
  ReadAgain<ShopCFG>(ShopCFG::Instance().Write());
  std::vector<uint32_t> order;
  for (const ShopVo& good : ShopCFG::items) order.push_back(good.ShopId);
  EXPECT_EQ(order, (std::vector<uint32_t>{9, 3, 5}));
  EXPECT_EQ(ShopCFG::items[5].Price, 4294967295u);
  EXPECT_EQ(ShopCFG::items.Find(4), nullptr);
  EXPECT_EQ(ErrorOf([] { ShopCFG::items[4]; }), "Shop has no row 4");

  // A key of two columns is joined with an underscore, so Id 12 and Level 3 give "12_3".
  FillTable<AccessoryCFG>("Id Level Type \n 12 3 7");
  EXPECT_EQ(AccessoryCFG::items["12_3"].Type, 7u);
  EXPECT_EQ(AccessoryCFG::items[TableKey(12, 3)].Type, 7u);
  FillTable<PassiveSkillCFG>("Id Level \n -1 2");
  EXPECT_TRUE(PassiveSkillCFG::items.ContainsKey("-1_2"));
}

TEST(Table, RefusesAKeyTwiceInMapsOnly) {
  EXPECT_EQ(ErrorOf([] { FillTable<ItemCFG>("Id \n 1 \n 1"); }), "Item has two rows 1");
  FillTable<BuffConflictCFG>("BuffType1 \n 1 \n 1");
  EXPECT_EQ(BuffConflictCFG::items.size(), 2u);
}

TEST(Table, BrokenFilesEndInAnError) {
  std::string text(200, 'x');
  FillTable<ParameterCFG>("Id Value \n 1 " + text);
  std::string bytes = ParameterCFG::Instance().Write();
  // The text's length is a varint: 200 = 72 + 128, so the first byte is 72 with the top bit set,
  // c8, and the second is 1. It stands at 6, after four bytes for the row count and two for the id
  // "1".
  EXPECT_EQ(bytes.substr(6, 2), "\xc8\x01");
  ReadAgain<ParameterCFG>(bytes + "more");
  EXPECT_EQ(ParameterCFG::items["1"].Value, text);

  // The sizes are given because the zero bytes would otherwise end the strings early.
  std::string impossible = std::string("\1\0\0\0\xff\xff\xff\xff\x0f", 9),
              endless = std::string("\1\0\0\0", 4) + std::string(9, '\xff');
  for (const std::string& broken : {bytes.substr(0, bytes.size() - 1), bytes.substr(0, 2), impossible, endless})
    EXPECT_NE(ErrorOf([&] { ReadAgain<ParameterCFG>(broken); }), "");
  ReadAgain<ParameterCFG>(std::string(4, '\xff'));  // a count below 0 is an empty table
  EXPECT_TRUE(ParameterCFG::items.empty());
}

TEST(Table, WhateverAFileHoldsReadingItEnds) {
  FillTable<ItemCFG>("Id Name ItemIcon ParamValue \n 1 14000001 Icon_Diamond 5 \n 2 14000002 Icon_Coin -");
  const std::string bytes = ItemCFG::Instance().Write();
  for (size_t length = 0; length < bytes.size(); length++)
    EXPECT_NE(ErrorOf([&] { ReadAgain<ItemCFG>(bytes.substr(0, length)); }), "") << length;
  for (size_t at = 0; at < bytes.size(); at++)
    for (int value : {0, 1, 0x7f, 0x80, 0xff}) {
      std::string changed = bytes;
      changed[at] = char(value);
      // Whether this fails is left open, since a changed byte can still give a valid table. It has
      // to end, and a spoilt row count must not produce more rows than the bytes can hold.
      ErrorOf([&] { ReadAgain<ItemCFG>(changed); });
      EXPECT_LE(ItemCFG::items.size(), bytes.size() / 40);
    }
}

TEST(Table, TextThatIsNotUtf8IsMarked) {
  EXPECT_EQ(ValidUtf8("Kürbis 南瓜 🎃"), "Kürbis 南瓜 🎃");
  EXPECT_EQ(ValidUtf8("a\xffz"), "a\uFFFDz");
  // The start of a valid character gets one mark as a whole. In the two cases below the second
  // byte can't follow the first, so each byte gets its own.
  EXPECT_EQ(ValidUtf8("\xe5\x8d"), "\uFFFD");                  // cut short
  EXPECT_EQ(ValidUtf8("\xc0\xaf"), "\uFFFD\uFFFD");            // a longer form than needed
  EXPECT_EQ(ValidUtf8("\xed\xa0\x80"), "\uFFFD\uFFFD\uFFFD");  // a surrogate
}

TEST(Table, RegistryKeepsItsOrder) {
  CfgFiles::Init();
  size_t count = CfgFiles::files.size();
  // A second Init must not add the tables again.
  CfgFiles::Init();
  ASSERT_EQ(CfgFiles::files.size(), count);
  EXPECT_STREQ(CfgFiles::files[22]->Name(), "ZarnithLevel");
  EXPECT_STREQ(CfgFiles::files[61]->Name(), "WorldMapRes");
}
