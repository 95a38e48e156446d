/*
 * Checks access to members by name on a small nested record, then the reading of labeled sheets,
 * above all which inputs throw and which only give false, null or a default.
 */
#include "client/rules/data/FieldTool.h"

#include <gtest/gtest.h>

#include "client/rules/data/CSVReaderLabeled.h"

namespace {

struct Price {
  int coins = 4;
  static void describe(auto& type) { Fields<&Price::coins>(type); }
};
struct Bell {
  std::string name = "bell";
  Price price;
  std::vector<int> tones = {1};
  static void describe(auto& type) { Fields<&Bell::name, &Bell::price, &Bell::tones>(type); }
};

TEST(FieldTool, FindsMembersByTheirNames) {
  Bell bell;
  EXPECT_EQ(FieldTool::Get(bell, "price.coins").Integer(), 4);
  // `name` is a text without parts, so the rest of the path gives null instead of an error.
  EXPECT_TRUE(FieldTool::Get(bell, "name.coins").IsNull());
  EXPECT_TRUE(FieldTool::Get(bell, "weight").IsNull());
  EXPECT_TRUE(FieldTool::Set(bell, "tones", "2,3"));
  EXPECT_EQ(bell.tones, (std::vector{2, 3}));
  EXPECT_TRUE(FieldTool::Set(bell, "tones", ""));
  // Only a list can be cleared by an empty cell; the check of `bell.name` below shows that the
  // refused call left the text alone.
  EXPECT_FALSE(FieldTool::Set(bell, "name", ""));
  EXPECT_FALSE(FieldTool::Set(bell, "weight", "2"));
  EXPECT_TRUE(bell.tones.empty());
  EXPECT_EQ(bell.name, "bell");
  EXPECT_THROW(FieldTool::Set(bell, "tones", "two"), std::runtime_error);
}

TEST(CSVReaderLabeled, ReadsCellsByTheirColumns) {
  // The last header is blank, so its column is read as "Column3", counting from 0. The line that
  // starts with # yields no record.
  CSVReaderLabeled sheet("name,count,isOpen, \n# a comment\na,3,TRUE,x\nb,,,\nc,many,,");
  ASSERT_TRUE(sheet.ReadNextRecord());
  EXPECT_EQ(sheet.GetStringValue("name"), "a");
  EXPECT_EQ(sheet.GetIntValue("count", 7), 3);
  EXPECT_TRUE(sheet.GetBoolValue("isOpen"));
  EXPECT_EQ(sheet.GetStringValue("Column3"), "x");
  ASSERT_TRUE(sheet.ReadNextRecord());
  // Row b leaves this cell empty, so the default of 7 comes back.
  EXPECT_EQ(sheet.GetIntValue("count", 7), 7);
  EXPECT_EQ(sheet.GetFloatValue("weight", 0.5f), 0.5f);
  // The third argument turns a missing column from a default into an error.
  EXPECT_THROW(sheet.GetFloatValue("weight", 0.5f, true), std::out_of_range);
  ASSERT_TRUE(sheet.ReadNextRecord());
  EXPECT_THROW(sheet.GetUIntValue("count"), std::runtime_error);
  EXPECT_FALSE(sheet.ReadNextRecord());
  // Two columns with the same name are refused by the constructor, before any row is read.
  EXPECT_THROW(CSVReaderLabeled("name,count,name"), std::runtime_error);
}

}  // namespace
