/*
 * Runs the manager inside a hub with prepared backend replies and checks display lookups, timed
 * refreshes, replies that arrive after a disconnect, payment checks and interpolation. Start logs
 * in with the managers under test, so loginData and replies must be set before it. Tests that
 * count requests first call TakeCalls to discard those made while connecting, and hold replies
 * back to look at the time in which a request is pending.
 */
#include "client/sdk/goods/RedeemerManager.h"

#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace Hux::Zentro {
namespace {

struct RedeemerManagerTest : FixedRepliesTest {
  void Start() {
    // VerifySpend looks up the inventory and resources managers through the hub. Without them each
    // such cost would count as unaffordable.
    config.GameComponents = {CreateManager<RedeemerManager>, CreateManager<InventoryManager>,
                             CreateManager<ResourcesManager>};
    Login();
    redeemers = Hub::Instance()->GetManager<RedeemerManager>();
  }
  static Json Translations(const char* check, const char* label, int nextRefresh = -1) {
    // The first translation uses long keys and the second short ones, to cover both. The third has
    // no picture, which makes it invalid.
    Json data = JSON::Parse(R"({"translators": [
        {"type": "inv", "data": "a", "label": "?", "texture": {"gbl": "a.png", "tags": [{"tag": "big", "texture": "b"}]}},
        {"t": "inv", "n": "b", "label": "B", "texture": {"gbl": "b.png"}},
        {"type": "inv", "data": "c", "label": "no picture"}]})");
    // The label is set through a second handle to the same table, so the change shows up in the
    // returned data.
    Json first = data["translators"][0];
    first.Set("label", label);
    data.Set("check", check);
    data.Set("nextrefresh", nextRefresh);
    return data;
  }
  RedeemerManager* redeemers = nullptr;
};

TEST_F(RedeemerManagerTest, UsesTranslationsFromBackend) {
  loginData = Json::Table({{"redeemers", Translations("1", "A")}});
  Start();
  EXPECT_EQ(redeemers->GetLabel({"inv", "a", 1}), "A");
  EXPECT_EQ(redeemers->GetTextureName({"inv", "b", 1}), "b.png");
  EXPECT_EQ(redeemers->GetLabel({"inv", "c", 1}), "") << "a translation without a picture must be left out";
  // The backend's mapping covers all of "inv" but has no callback for this message, so its default
  // appears. "res" has no mapping at all and gets the manager's text.
  EXPECT_EQ(redeemers->GetNSFErrorMessage({"inv", "a", 1}), "nsf");
  EXPECT_EQ(redeemers->GetNSFErrorMessage({"res", "hc", 1}), "ID_UI_NSF_COMMON")
      << "unknown kinds must get the common text";
  // The gacha manager supplies no text for this token, so the label falls back to the item's data
  // and the picture to the configured texture.
  EXPECT_EQ(redeemers->GetLabel({"gs", "luck", 1}), "luck");
  EXPECT_EQ(redeemers->GetTextureName({"gs", "luck", 1}), "ui_gacha/free_gagha_spin_gold");

  struct OneGood : IRedeemerTranslator {
    RedeemerDisplayMappings DisplayMappings() const override {
      return {std::make_shared<RedeemerStaticDisplayMapping>("inv", "a", "mine.png", "Mine")};
    }
  };
  // A mapping for "a" alone beats the backend's mapping for the whole type, which still serves
  // "b".
  redeemers->AddRedeemerTranslator(OneGood());
  EXPECT_EQ(redeemers->GetLabel({"inv", "a", 1}), "Mine");
  EXPECT_EQ(redeemers->GetLabel({"inv", "b", 1}), "B");
  EXPECT_EQ(RedeemerWithDescription(JSON::Parse(R"({"description": "Thanks!"})")).Description(), "Thanks!");
}

TEST_F(RedeemerManagerTest, SendsOneRefreshWhenDue) {
  // The login data has no translations here, so connecting requests them. The next refresh is due
  // in 5 seconds.
  Reply("/redeemers/refresh", Translations("1", "A", Time::Now() + 5));
  Start();
  EXPECT_EQ(redeemers->GetLabel({"inv", "a", 1}), "A");
  TakeCalls();

  Reply("/redeemers/refresh", Translations("2", "A2"));
  // While the reply is held, the refresh stays overdue for 20 frames, and only isRefreshing_
  // prevents a second request.
  HoldReplies("/redeemers/refresh");
  Time::SetNow(Time::Now() + 6);
  world.RunFrames(20);
  HoldReplies({});
  EXPECT_TRUE(Until(world, [&] { return redeemers->GetLabel({"inv", "a", 1}) == "A2"; }));
  // The second reply sets the next refresh to -1, so these frames must not add a request.
  world.RunFrames(20);
  const auto calls = Calls("/redeemers/refresh");
  ASSERT_EQ(calls.size(), 1u);
  // The request carries the check value of the first reply, as the second had not arrived.
  EXPECT_EQ(calls[0]["hash"].Text(), "1");
}

TEST_F(RedeemerManagerTest, IgnoresReplyToEarlierSession) {
  Reply("/redeemers/refresh", Translations("1", "A"));
  Start();
  TakeCalls();
  Reply("/redeemers/refresh", Translations("2", "late"));
  HoldReplies("/redeemers/refresh");
  redeemers->Connect();
  // The request must be out before the disconnect, so that its reply belongs to the ended session.
  ASSERT_TRUE(Until(world, [&] { return !Calls("/redeemers/refresh").empty(); }));
  Hub::Instance()->Disconnect(true);
  HoldReplies({});
  ASSERT_TRUE(Until(world, [] { return Hub::Instance()->ApiEndPoint()->IsIdle(); }));
  EXPECT_EQ(redeemers->State(), SubSystemState::Disconnected);
  EXPECT_EQ(redeemers->GetLabel({"inv", "a", 1}), "A");
}

TEST_F(RedeemerManagerTest, KnowsWhatThePlayerCanPay) {
  // The empty table spares a refresh. The amount of "hc" does not fit into 32 bits and must not be
  // cut.
  loginData = JSON::Parse(R"({"redeemers": {}, "inventory": {"wood": 3}, "res": {"hc": {"v": 5000000000}}})");
  Start();
  const struct {
    RedeemerItem cost;
    // Entitlements fail as their manager is not started; the unknown type "dream" passes.
    bool canPay;
  } cases[] = {{{"inv", "wood", 3}, true}, {{"inv", "wood", 4}, false}, {{"res", "hc", 2000000000}, true},
               {{"res", "sp", 1}, false},  {{"gent", "vip", 1}, false}, {{"dream", "x", 9}, true}};
  for (const auto& each : cases) EXPECT_EQ(redeemers->VerifySpend(each.cost), each.canPay) << each.cost.ToString();
  // The first cost is covered by the 3 wood, the second is not, and one failure is enough.
  EXPECT_FALSE(redeemers->VerifySpend(RedeemerManager::Items{{"inv", "wood", 3}, {"inv", "wood", 4}}));
}

TEST(InterpolatesRedeemers, InMultiples) {
  const RedeemerManager::Items none, ten{{"res", "hc", 10}}, hundred{{"res", "hc", 100}, {"inv", "x", 7}};
  const struct {
    const RedeemerManager::Items &from, &to;
    float t;
    int multiple;
    // Halfway from 10 to 100 is 55, already a multiple of 5, and "x" is dropped because the lower
    // list lacks it. A t of 2 is clamped to 1. With no lower list "x" starts at 0, and 3.5 is
    // rounded up to 4.
    RedeemerManager::Items between;
  } cases[] = {{ten, hundred, 0.5f, 5, {{"res", "hc", 55}}},
               {ten, hundred, 2, 1, {{"res", "hc", 100}}},
               {none, hundred, 0.5f, 1, {{"res", "hc", 50}, {"inv", "x", 4}}}};
  for (const auto& each : cases) {
    EXPECT_EQ(RedeemerManager::InterpolateRedeemers(each.from, each.to, each.t, each.multiple), each.between) << each.t;
  }
  EXPECT_EQ(RedeemerManager::InterpolateRedeemers(ten, hundred, 10, 10, 50, 1), ten);
  // At the upper bound the whole list comes back, including "x", which interpolation would drop.
  EXPECT_EQ(RedeemerManager::InterpolateRedeemers(ten, hundred, 0, 10, 10, 1), hundred);
}

}  // namespace
}  // namespace Hux::Zentro
