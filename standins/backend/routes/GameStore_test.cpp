/*
 * Checks purchases and prize claims through whole requests, by comparing the player's balances
 * before and after. Each test first sets up the state directly in the backend, then sends requests
 * and reads the account values.
 */
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/routes/StoreConfig.h"

namespace standins {
namespace {

using engine::Json;

TEST_F(RoutesTest, GameStorePricesRiseAndPurchasesAreLimited) {
  const auto buy = [this](const char* pricing, std::int64_t quantity) {
    const Json order = Json::Table({{"pricing_id", pricing}, {"quantity", quantity}});
    return SendRequest("POST /gamestore/buy", Json::Table({{"items", Json::List({order})}}));
  };
  // 42 pearls pay for the boosts at 12 and 15, which leaves 15.
  backend.SetState(uid, "account.res.hc.v", 42);
  const double before = AccountValue("inventory.boost_march");
  EXPECT_FALSE(buy("no price", 1));
  EXPECT_FALSE(buy("march", 0));
  EXPECT_TRUE(buy("march", 2));
  EXPECT_EQ(AccountValue("res.hc.v"), 42 - 12 - 15);
  EXPECT_FALSE(buy("march", 1)) << "15 pearls must not buy the third boost for 18";
  EXPECT_EQ(AccountValue("inventory.boost_march"), before + 2);
  // Now pearls are no reason to refuse: two boosts bought and nine more would make eleven.
  backend.SetState(uid, "account.res.hc.v", 100000);
  EXPECT_FALSE(buy("march", 9)) << "a player must not buy more than ten in all";
}

TEST_F(RoutesTest, PrizesArePaidOutOnce) {
  backend.Transact([](Call& call) {
    call.Get<StoreConfig>().data.Set("prizes",
                                     Hux::JSON::Parse(R"({"welcome": {"items": ["inv:sc:250", "inv:build_5m:2"]}})"));
  });
  const double coins = AccountValue("inventory.sc");
  const auto claim = [this](const char* route, const Json& data, const char* rest = "") {
    EXPECT_TRUE(SendRequest(std::string("POST /prizes/") + route, data, rest));
  };
  claim("claim", Json::Table({{"id", "welcome-0"}}));
  // A repeated claim is still accepted as a request, but must not add another 250 coins.
  claim("claim", Json::Table({{"id", "welcome-0"}}));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 250);
  const double speedups = AccountValue("inventory.build_5m");
  // Both requests cover the speedups that are still unclaimed, yet together they may add only two,
  // not four.
  claim("claimbox/*", Json::Table(), "welcome");
  claim("claimall", Json::Table());
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 250);
  EXPECT_EQ(AccountValue("inventory.build_5m"), speedups + 2);
}

}  // namespace
}  // namespace standins
