/*
 * Checks StoreManager with made-up replies and pushes: when goods come from the cache and when
 * from the backend, what becomes of invalid records, and which chests a player gets to see.
 * Replies are prepared before the call that needs them, and Ask turns the asynchronous answer into
 * a number that can be compared.
 */
#include "client/store/StoreManager.h"

#include <gmock/gmock.h>

#include "client/session/PlayerTest.h"
#include "client/store/cards/CommanderStoreOfferConfig.h"

namespace {

using engine::Json;
using testing::ElementsAre;

struct StoreManagerTest : PlayerTest {
  StoreManagerTest() {
    // Comes before Login, so that the player logs in with a StoreManager in place.
    config.GameComponents.push_back(Hux::Zentro::CreateManager<StoreManager>);
    Login();
  }
  // Builds a record with a single item "i". With 0 seconds, the store has expired as soon as it is
  // made.
  static Json Store(const char* id, int seconds, int count) {
    return Json::Table({{"storeId", id},
                        {"ts", Hux::Time::Now() + seconds},
                        {"items", Json::List({Json::Table({{"id", "i"}, {"count", count}})})}});
  }
  // Returns the count of the store's only item; -1: no store, -2: no reply.
  int Ask(const char* id) {
    int count = -2;
    Stores().GetStoreData(id, [&](const StoreDataPtr& store) { count = store ? store->items.at(0).numAvailable : -1; });
    Until(world, [&] { return count != -2; });
    return count;
  }
  static StoreManager& Stores() { return Of<StoreManager>(); }
};

TEST_F(StoreManagerTest, ExpiredStoreIsFetchedAgain) {
  // The store with the empty id and the bare 7 are invalid records, which must not keep "item"
  // from loading.
  Reply("/store/fetch", Json::List({Store("item", 1000, 3), Store("", 1000, 1), 7}));
  EXPECT_EQ(Ask("item"), 3);
  Reply("/store/fetch", Json::List({Store("item", 0, 2)}));
  EXPECT_EQ(Ask("item"), 3);
  // Replaces the cached store with an expired one. The next answer must be the backend's 2,
  // neither the cached 3 nor the pushed 1.
  Stores().Async("data-changed", Json::Table({{"result", Store("item", 0, 1)}}));
  EXPECT_EQ(Ask("item"), 2) << "a store that expires this very second must be fetched again";
  ReplyWithError("/store/fetch", "^Not now.");
  EXPECT_EQ(Ask("item"), 2) << "a refused fetch must keep the store that was known";
  // Nothing is cached for "pvp", so after the refused fetch only null can be passed.
  EXPECT_EQ(Ask("pvp"), -1);
}

TEST_F(StoreManagerTest, PushesWithoutAValidStoreAreIgnored) {
  std::vector<std::string> heard;
  Stores().OnStoreChanged = [&](const StoreDataPtr& store) { heard.push_back(store->storeId); };
  for (const char* payload :
       {"{}", R"({"result": {}})", R"({"result": {"store": 7}})", R"({"result": {"store": {"items": [7]}}})"}) {
    Stores().Async("refresh", Hux::JSON::Parse(payload));
  }
  // A "refresh" wraps the record in "store", while "data-changed" has it directly in "result".
  Stores().Async("refresh", Json::Table({{"result", Json::Table({{"store", Store("pvp", 1000, 4)}})}}));
  EXPECT_THAT(heard, ElementsAre("pvp"));
}

TEST_F(StoreManagerTest, AnotherPlayersStoresAreForgotten) {
  Reply("/store/fetch", Json::List({Store("item", 1000, 3)}));
  EXPECT_EQ(Ask("item"), 3);
  Hub::Instance()->Logout();
  Login();
  Reply("/store/fetch", Json::List({Store("pvp", 1000, 4)}));
  EXPECT_EQ(Ask("pvp"), 4);
  // The second player's reply has no "item", so a 3 here could only be the first player's.
  EXPECT_EQ(Ask("item"), -1);
}

TEST_F(StoreManagerTest, ChestsAreShownOnlyToMatchingPlayers) {
  const int now = Hux::Time::Now();
  const auto row = [](const char* id, const char* field, const Json& value) {
    Json storeRow = Json::Table({{"id", id}, {"faction", "Tehlani"}});
    storeRow.Set(field, value);
    return storeRow;
  };
  // The query below is for level 3: a minimum of 3 still fits, but a minimum of 4 or a maximum of
  // 2 does not.
  const Json rows =
      Json::List({row("always", "minLevel", 0), row("theirs", "faction", "Kovant"), row("high", "minLevel", 4),
                  row("low", "maxLevel", 2), row("fits", "minLevel", 3), row("soon", "visibleFrom", now + 1000),
                  row("over", "visibleTo", now - 1000), row("", "maxLevel", 0)});
  Reply("/store/fetch", Json::List({Json::Table({{"staticId", "CommanderStoreOfferConfig"}, {"data", rows}})}));
  // Only makes the manager fetch the chests; the answer for "item" does not matter.
  Ask("item");
  std::vector<std::string> ids;
  for (const auto* offer : Stores().GetAllCommanderStoreOffersForFaction("Tehlani", 3)) ids.push_back(offer->id);
  EXPECT_THAT(ids, ElementsAre("always", "fits"));
}

TEST_F(StoreManagerTest, PurchaseWithoutGoodsStillSucceeds) {
  std::vector<int> counts;
  const auto buy = [&] {
    const std::size_t before = counts.size();
    Stores().BuyItem("item", "i", /*buyThrough=*/false,
                     [&](const auto* goods) { counts.push_back(goods ? static_cast<int>(goods->size()) : -1); });
    Until(world, [&] { return counts.size() > before; });
  };
  buy();
  // Only the wood is a valid good, so the callback must get a list of one.
  Reply("/store/buyStoreItem", Hux::JSON::Parse(R"({"redeemed": [{"t": "inv", "n": "wood", "q": 5}, 7, {"q": 0}]})"));
  buy();
  ReplyWithError("/store/buyStoreItem", "^Sold out.");
  buy();
  EXPECT_THAT(counts, ElementsAre(0, 1, -1));
}

}  // namespace
