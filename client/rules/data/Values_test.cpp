/*
 * Pins down how small rule types behave: positions, goods, random numbers and tables. Many
 * expectations are literal numbers or texts, so a changed format fails here even if reading and
 * writing still agree with each other.
 */
#include <gtest/gtest.h>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/RegionPos.h"
#include "client/rules/data/Table.h"
#include "engine/core/Class.h"

namespace {

TEST(HexPos, CanBeRestoredFromHashCode) {
  // The first coordinate fills the upper 16 bits: 5 * 65536 + 7 = 327687.
  EXPECT_EQ(HexPos(5, 7).GetHashCode(), 327687);
  for (const HexPos pos : {HexPos(5, 7), HexPos(-2, 3), HexPos(0, 65535)}) {
    EXPECT_EQ(HexPos::CreateFromHashCode(pos.GetHashCode()), pos);
  }
  EXPECT_EQ(HexPos(12, -3).ToString(), "(12,-3)");
}

TEST(RegionPos, IsReadFromTexts) {
  // A third number is ignored. Without a separator the result is the default position, but a
  // separator with nothing after it throws.
  for (const char* text : {"3,4", "3|4", "3/4", "3,4,5"}) EXPECT_EQ(RegionPos(text), RegionPos(3, 4)) << text;
  EXPECT_EQ(RegionPos("7"), RegionPos());
  EXPECT_THROW(RegionPos("3,"), std::invalid_argument);
}

TEST(RedeemerObject, ConvertsToTextAndBack) {
  const auto entries =
      RedeemerObject::FromRedeemerString("redeemer[res:gold:100],redeemer[inv:a,b:2],z:c:5,redeemer[x:y]");
  // The last of the four entries has no amount and is dropped. The comma in "a,b" does not split
  // its entry, because it stands inside the brackets.
  ASSERT_EQ(entries.size(), 3u);
  EXPECT_EQ(entries[1].data, "a,b");
  EXPECT_EQ(RedeemerObject::ToRedeemerString(entries), "redeemer[res:gold:100],redeemer[inv:a,b:2],redeemer[z:c:5]");
  EXPECT_TRUE(RedeemerObject::FromRedeemerString("redeemer[").empty());
  EXPECT_THROW(RedeemerObject::FromRedeemerString("res:gold:much"), std::invalid_argument);
}

TEST(RedeemerObject, AcceptsShortAndLongKeys) {
  const auto entries = engine::ReadRecordText<std::vector<RedeemerObject>>(
      R"([{"t": "inv", "n": "wood", "q": 2.9}, {"type": "inv", "data": "wood"}])");
  // Amounts lose their fraction, so 2.9 becomes 2; a missing amount counts as 0.
  EXPECT_EQ(entries[0].ToString(), "redeemer[inv:wood:2]");
  EXPECT_EQ(entries[1].ToString(), "redeemer[inv:wood:0]");
}

TEST(RedeemerObject, MergesEntriesForTheSameGood) {
  const auto entries = RedeemerObject::FromRedeemerString("inv:a:1,res:hc:5,inv:b:2,inv:a:3");
  // The amounts for "a" add up to 1 + 3 = 4. The result does not keep the order of the input,
  // where "res:hc" came before "inv:b".
  EXPECT_EQ(RedeemerObject::ToRedeemerString(RedeemerObject::Flatten(entries)),
            "redeemer[inv:a:4],redeemer[inv:b:2],redeemer[res:hc:5]");
}

TEST(RandomMC, GivesTheSameNumbersAsTheServer) {
  EXPECT_EQ(engine::ReadRecordText<RandomMC>(R"({"seed": 7})").seed, 7);
  EXPECT_EQ(RandomMC::GetSeed(0), 1013904223);
  EXPECT_EQ(RandomMC::GetSeed(1), 1015568748);
  // The second argument counts additional steps: 1 gives two steps in all, and a negative number
  // leaves the seed as it is.
  EXPECT_EQ(RandomMC::GetSeed(7, -1), 7);
  EXPECT_EQ(RandomMC::GetSeed(7, 1), RandomMC::GetSeed(RandomMC::GetSeed(7)));

  RandomMC random((std::int64_t{1} << 31) + 5);
  // The seed is reduced to 31 bits, so 2^31 + 5 becomes 5.
  EXPECT_EQ(random.seed, 5);
  EXPECT_EQ(random.Range(3, 3), 3);
  // A range with a single value still uses up a number, whereas the invalid range below throws
  // before the seed moves on.
  EXPECT_EQ(random.seed, RandomMC::GetSeed(5));
  EXPECT_THROW(random.Range(5, 2), std::out_of_range);
  EXPECT_EQ(random.seed, RandomMC::GetSeed(5));
  // This is GetSeed(0) divided by 2^31: 1013904223 / 2147483648.
  EXPECT_FLOAT_EQ(RandomMC().Next(), 0.4721360f);
}

TEST(Table, KeepsRowsInTheOrderOfTheirFile) {
  auto table = engine::ReadRecordText<Table<RegionPos>>(R"({"z": {"px": 1}, "a": {"px": 2}, "m": {}})");
  const RegionPos* z = table.Find("z");
  // Enough rows to make the table grow several times; the pointer to "z" must survive that.
  for (int i = 0; i < 100; ++i) table.Add(std::to_string(i));
  EXPECT_EQ(table.Find("z"), z);
  EXPECT_EQ(table.begin()->key, "z");
  EXPECT_EQ(table.At("a").px, 2);
  EXPECT_EQ(table.Find(""), nullptr);
  EXPECT_THROW(table.At("b"), std::out_of_range);
  EXPECT_THROW(table.Add("a"), std::invalid_argument);

  const Table<RegionPos> copy = table;
  table.clear();
  EXPECT_EQ(copy.At("a").px, 2);
  // The 3 rows of the text plus 100 added ones; the rejected "a" left nothing behind, and clearing
  // the source did not touch the copy.
  EXPECT_EQ(copy.size(), 103u);
}

}  // namespace
