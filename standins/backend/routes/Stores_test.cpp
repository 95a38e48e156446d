/*
 * Checks what players can buy in the `pvp` store, and when its goods are replaced. Purchases go
 * through requests, while the store is read by running its handler directly. Reading is not
 * passive: a store whose time is up gets new goods at that moment.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

struct StoreRoutesTest : RoutesTest {
  engine::Json Fetch(const char* store) {
    engine::Json stores;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = engine::Json::Table({{"storeId", store}});
      Routes::Find("GET /store/fetch")->handler(call);
      stores = call.result.DeepCopy();
    });
    // The handler returns a list even if one store is asked for, so the store is its first
    // element.
    return stores[0];
  }
  bool Buy(const engine::Json& item) {
    return SendRequest("GET /store/buyStoreItem", engine::Json::Table({{"storeId", "pvp"}, {"itemId", item["id"]}}));
  }
};

TEST_F(StoreRoutesTest, ItemsArePaidForAndCanSellOut) {
  const engine::Json item = Fetch("pvp")["items"][0];
  backend.SetState(uid, "account.res.pvp.v", 0);
  EXPECT_FALSE(Buy(item)) << "a player who cannot pay must get nothing";
  backend.SetState(uid, "account.res.pvp.v", 10'000);
  for (std::int64_t left = item["count"].Integer(); left > 0; --left) EXPECT_TRUE(Buy(item));
  EXPECT_FALSE(Buy(item)) << "an item that is sold out must be refused";
  EXPECT_EQ(Fetch("pvp")["items"][0]["count"], 0) << "an item that is sold out must stay on its shelf";
  // The total covers the refused purchases, too: neither the one without money nor the one after
  // the last item may take anything.
  EXPECT_EQ(AccountValue("res.pvp.v"), 10'000 - item["count"].Integer() * item["costs"][0]["quantity"].Integer());
}

TEST_F(StoreRoutesTest, OutdatedCardsBuyNothing) {
  backend.SetState(uid, "account.res.pvp.v", 10'000);
  const engine::Json old = Fetch("pvp");
  // One less than the price of 30, so the refusal must leave the old selection in place.
  backend.SetState(uid, "account.res.hc.v", 29);
  EXPECT_FALSE(SendRequest("GET /store/buyRefresh", engine::Json::Table({{"storeId", "pvp"}})));
  EXPECT_EQ(Fetch("pvp"), old);
  backend.SetState(uid, "account.res.hc.v", 30);
  EXPECT_TRUE(SendRequest("GET /store/buyRefresh", engine::Json::Table({{"storeId", "pvp"}})));
  EXPECT_EQ(AccountValue("res.hc.v"), 0);
  // An item's id begins with the number of its selection, so the old id matches nothing after the
  // refresh.
  EXPECT_FALSE(Buy(old["items"][0]));
  const engine::Json second = Fetch("pvp");
  // This moves the clock to exactly `ts`. A store is kept only while `ts` is later than now, so it
  // is already renewed at that second.
  backend.AddTime(second["ts"].Integer() - backend.Now());
  EXPECT_NE(Fetch("pvp")["uid"], second["uid"]);
}

}  // namespace
}  // namespace standins
