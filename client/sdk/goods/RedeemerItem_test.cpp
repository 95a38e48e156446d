/*
 * Checks how items are read from tables, which key wins and which items a list drops.
 */
#include "client/sdk/goods/RedeemerItem.h"

#include <gtest/gtest.h>

#include "client/core/data/Dot.h"

namespace Hux::Zentro {
namespace {

RedeemerItem Read(const char* text) { return RedeemerItem(engine::ReadJson(text).value); }

TEST(RedeemerItem, IsReadFromShortAndLongKeys) {
  // The short key wins for the type, but "many" is no number, so the quantity comes from the long
  // key and 4.9 is cut to 4.
  const RedeemerItem item = Read(R"({"t": "inv", "type": "res", "n": 1001, "q": "many", "quantity": 4.9, "max": 10})");
  EXPECT_EQ(item.ToString(), "Type:inv Data:1001 Quantity:4");
  EXPECT_EQ(item.Balance, RedeemerItem::kUnknownBalance);
  EXPECT_EQ(item.MaxQuantity, 10);
  EXPECT_EQ(item.MinQuantity, 4);
  EXPECT_EQ(RedeemerItem(item.toHashTable()), item);
  // An empty short key still hides the long one.
  EXPECT_FALSE(Read(R"({"t": "", "type": "res", "q": 1})").IsValid());
}

TEST(RedeemerItem, ListsSkipInvalidItems) {
  // The first cost has no quantity, so it reads as 0 and is invalid.
  const auto reply = engine::ReadJson(R"({"cost": [{"t": "res", "n": "hc"}, {"t": "res", "n": "hc", "q": 2}]})").value;
  const auto cost = Dot::List<RedeemerItem>("cost", reply, {}, /*invalidIsError=*/false);
  ASSERT_EQ(cost.size(), 1u);
  EXPECT_EQ(cost[0].Quantity, 2);
}

}  // namespace
}  // namespace Hux::Zentro
