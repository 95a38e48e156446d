/*
 * Checks that, of the three items that move a base, exactly one fits in each combination of place
 * and stock.
 */
#include "client/rules/world/BaseMoves.h"

#include <gtest/gtest.h>

#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/economy/TraderForTest.h"

namespace {

using WorldShared::BaseMoves;

TEST(BaseMovesTest, OneItemFitsEachPlace) {
  // kNear is 5 hexes from home and kFar 30, on either side of the limit of 16.
  constexpr HexPos kHome{20, 20}, kNear{25, 20}, kFar{50, 20};
  const struct {
    int moves, movesToHome;  // what the player owns
    HexPos hex, home;
    const char* fitting;
  } cases[] = {{0, 0, kFar, kHome, "base_move"},
               {0, 1, kFar, kHome, "base_move"},
               {0, 0, kNear, HexPos::Invalid, "base_move"},
               {0, 0, kNear, kHome, "base_move_to_home"},
               {1, 0, kNear, kHome, "base_move"},
               {1, 1, kNear, kHome, "base_move_to_home"}};
  // In the fifth case the player owns just a base_move, so it fits even near home.
  for (const auto& [moves, movesToHome, hex, home, fitting] : cases) {
    TraderForTest player;
    player.goods = {{"base_move", moves}, {"base_move_to_home", movesToHome}};
    for (const char* id : {"base_move", "base_move_to_home", "base_move_to_random"}) {
      ConsumableConfigData item;
      item.methods = InternedString(id);
      // Runs after methods is set and before Fits, which asks the item what it contains.
      item.OnRead();
      EXPECT_EQ(BaseMoves::Fits(item, player, hex, home), id == std::string_view(fitting))
          << id << " at " << hex.q << ", owning " << moves << " and " << movesToHome;
    }
  }
}

}  // namespace
