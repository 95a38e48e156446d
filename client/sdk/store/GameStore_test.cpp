/*
 * Checks store prices, partial refreshes, purchases, entitlements and price curves against fixed
 * login data and fixed replies. The fixture logs in with a store of two named items, so its tests
 * start from the same prices, receipts and check hash. From there they read prices, deliver pushes
 * through Async(), or send orders and wait with Until() for the replies. The curve test needs no
 * login and evaluates CurveData directly.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "client/core/data/JSON.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/rewards/CurvesManager.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "client/sdk/store/GameStoreManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

// Each tea makes the next one more expensive by half of the original price.
constexpr const char* kStore = R"({
  "version_id": "7", "setIdMap": {"main": "main-3"}, "tags": [{"name": "new"}],
  "curves": [{"id": "dearer", "b": 0.5, "c": 1}],
  "items": {
    "drinks": [{"n": "", "name": "tea", "r": [{"t": "inv", "n": "tea", "q": 1}],
                "p": [{"si": "main", "pi": "p1", "b": [{"t": "inv", "n": "sc", "q": 10}], "c": "dearer", "t": ["new", "old"]},
                      {"si": "main", "pi": "p2", "b": [{"t": "inv", "n": "sc", "q": 10}], "c": "forgotten"}]},
               {"name": ""}],
    "hats": [{"name": "hat", "gift": ["birthday"], "p": [
        {"si": "main", "pi": "h1", "b": [{"t": "inv", "n": "sc", "q": 9}], "x": 1}, {"pi": "none"}],
      "rp": [{"si": "main", "pi": "h1", "b": [{"t": "inv", "n": "sc", "q": 12}]}]}]}})";

struct GameStoreTest : FixedRepliesTest {
  GameStoreTest() {
    // Components and login data are set before Login(), because the login works with both.
    config.GameComponents = {CreateManager<CurvesManager>, CreateManager<GameEntitlementsManager>,
                             CreateManager<GameStoreManager>};
    // In the tea receipt, v is 3 after two purchases. Of the entitlements, guest is switched off
    // by a, and friend has an end time e that is long past.
    loginData = JSON::Parse(R"({"gamestore_receipts": {"tea": {"v": 3, "max": 5}},
                                "ent": {"act": {"host": {}, "guest": {"a": false}, "friend": {"e": 1}, "patron": true}}})");
    // The check text is a version, then "^" and a ".category|hash" pair per category: version 7,
    // drinks at hash a, hats at hash b.
    loginData.Set(
        "gamestore",
        Json::Table({{"gamestore", JSON::Parse(kStore)}, {"check", "7^.drinks|a.hats|b"}, {"refresh", 2'000'000'000}}));
    Login();
  }
  GameStoreManager& store() { return *Hub::Find<GameStoreManager>(); }
  static std::int32_t PriceOf(const GameStoreItemPtr& item, std::int32_t quantity) {
    return item->Pricings().at(0).GetBuyRedeemers(quantity).at(0).Quantity;
  }
};

TEST_F(GameStoreTest, PricesRiseWithEachPurchase) {
  const GameStoreItemPtr tea = store().GetItem("tea");
  const GameStoreItemPtr hat = store().GetItem("hat");
  ASSERT_TRUE(tea && hat);
  // The drink with the empty name is not counted.
  EXPECT_EQ(store().GetAllItems().size(), 2u);
  // After two purchases the curve gives 0.5 * 2 + 1 = 2, and 2 * 10 is 20.
  EXPECT_EQ(PriceOf(tea, 1), 20) << "each of the two earlier purchases must have raised the price";
  // The next tea costs (0.5 * 3 + 1) * 10 = 25, so two cost 20 + 25 = 45.
  EXPECT_EQ(PriceOf(tea, 2), 45);
  EXPECT_EQ(tea->Pricings()[1].GetBuyRedeemers(3).at(0).Quantity, 30) << "a price with an unknown curve must not rise";
  // The price lists "new" and "old", but the store declares just "new" as a tag.
  EXPECT_EQ(tea->Pricings()[0].Tags.size(), 1u);
  // The set ID "main" is resolved through setIdMap.
  EXPECT_EQ(tea->Pricings()[0].toHashTable()["set_id"].Text(), "main-3");
  // The price of 9 is marked with x, so the "rp" entry with the same IDs supplies 12.
  EXPECT_EQ(PriceOf(hat, 7), 12)
      << "an expired price must give way to its replacement, which is the same for any quantity";
}

TEST_F(GameStoreTest, GiftsNeedAnEntitlement) {
  EXPECT_EQ(store().GetGiftableItems({"birthday"}).size(), 1u);
  EXPECT_FALSE(store().HasGiftEntitlement({"birthday"})) << "an unknown gift type must not be allowed";
}

TEST_F(GameStoreTest, UpdatesOnlyChangedCategories) {
  const GameStoreItemPtr hat = store().GetItem("hat");
  const auto deliver = [&](const char* hash) {
    Json payload =
        JSON::Parse(R"({"refresh": 2000000000, "gamestore": {"version_id": "7", "setIdMap": {"main": "main-4"},
      "items": {"drinks": [{"name": "juice"}], "boats": [{"name": "raft"}]}}})");
    payload.Set("check", hash);
    store().Async("PartialRefresh", payload);
  };
  // In order: no text, no version, another version, a category without a hash, and the hash that
  // the store already holds. The drinks must survive them all.
  for (const char* wrong : {"", "no version", "8^.drinks|c", "7^.drinks", "7^.drinks|a"}) {
    deliver(wrong);
    EXPECT_TRUE(store().GetItem("tea")) << wrong;
  }
  // The drinks get a new hash and are replaced as a whole. Hats are not mentioned, so they keep
  // both their item object and hash b.
  deliver("7^.boats|d.drinks|c");
  EXPECT_FALSE(store().GetItem("tea"));
  EXPECT_TRUE(store().GetItem("juice"));
  EXPECT_FALSE(store().GetItem("raft")) << "a partial refresh must not add a new category";
  EXPECT_EQ(store().GetItem("hat"), hat);
  EXPECT_EQ(store().CheckHash(), "7^.drinks|c.hats|b");
}

TEST_F(GameStoreTest, AllowsOnePurchaseAtATime) {
  // Drops the calls made so far, so that at(0) below is the purchase.
  TakeCalls();
  ReplyWithError("/gamestore/buy", "nsf");
  std::vector<std::string> heard;
  const auto onReply = [&](const std::string& error, const GameStoreManager::Lines&) { heard.push_back(error); };
  const GameStoreOrder order{store().GetItem("tea")->Pricings()[0], 3};
  store().BuyItems({order}, onReply, /*translateNSF=*/false);
  // The first order still waits for its reply, so heard[0] belongs to this second one and heard[1]
  // to the first.
  store().BuyItems({order}, onReply, /*translateNSF=*/false);
  ASSERT_EQ(heard.size(), 1u) << "a purchase during another one must be refused immediately";
  ASSERT_TRUE(Until(world, [&] { return heard.size() == 2; }));
  EXPECT_EQ(heard[1], "nsf");
  const Json request = TakeCalls().at(0).body;
  EXPECT_EQ(request["items"][0]["quantity"], Json(3));
  EXPECT_FALSE(request.Has("auto_use"));
  Reply("/gamestore/buy", JSON::Parse(R"({"redeemers": [{"t": "inv", "n": "tea", "q": 3}]})"));
  store().BuyItems({order}, onReply, /*translateNSF=*/false);
  ASSERT_TRUE(Until(world, [&] { return heard.size() == 3; })) << "the store must take orders again after a refusal";
  EXPECT_EQ(heard[2], "");
}

TEST_F(GameStoreTest, EntitlementsExpire) {
  auto& rights = *Hub::Find<GameEntitlementsManager>();
  EXPECT_TRUE(rights.HasEntitlements("host"));
  EXPECT_TRUE(rights.HasEntitlements("patron")) << "an entitlement without details must never expire";
  EXPECT_FALSE(rights.HasEntitlements("guest"));
  // A list passes only if all its names are held, and friend has expired.
  EXPECT_FALSE(rights.HasEntitlements(std::vector<std::string>{"host", "friend"}));
  std::vector<std::string> ended, added;
  rights.OnGameEntitlementExpired += [&](const std::vector<std::string>& names) { ended = names; };
  rights.OnGameEntitlementAdded += [&](const std::vector<std::string>& names) { added = names; };
  rights.Update();
  // The order counts here: friend comes before guest, although the login data lists guest first.
  EXPECT_THAT(ended, ElementsAre("friend", "guest"));
  // The handler runs only on an event, so old names would otherwise stay and hide the result.
  ended.clear();
  rights.Update();
  EXPECT_TRUE(ended.empty()) << "an expired entitlement must be reported only once";
  // The player already holds host, so just friend is new.
  rights.Async("update", JSON::Parse(R"({"result": {"act": {"host": {}, "friend": {}}}})"));
  EXPECT_THAT(added, ElementsAre("friend"));
}

TEST(CurvesTest, StayWithinTheirBounds) {
  const auto at = [](const char* curve, float x) { return CurveData(JSON::Parse(curve)).CalculateValue(x); };
  // 2 * 3^2 = 18; the absent keys add nothing.
  EXPECT_EQ(at(R"({"a": 2, "exp": 2})", 3), 18);
  // 1 + 5 = 6 is raised to 10, and below 100 + 5 = 105 is lowered to 20.
  EXPECT_EQ(at(R"({"a": 1, "exp": 1, "c": 5, "min": 10, "max": 20})", 1), 10);
  EXPECT_EQ(at(R"({"a": 1, "exp": 1, "c": 5, "min": 10, "max": 20})", 100), 20);
  // If the bounds contradict each other, the minimum wins.
  EXPECT_EQ(at(R"({"min": 30, "max": 20})", 1), 30);
  EXPECT_EQ(at(R"({"a": 1, "exp": 0.5, "max": 20})", -1), 20) << "a result that is not a number must be the maximum";
}

}  // namespace
}  // namespace Hux::Zentro
