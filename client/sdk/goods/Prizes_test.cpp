/*
 * Checks claims and pushed messages in the prizes manager, and the rule for what expires soon. The
 * manager starts with one valid prize and one box from the login data, and the replies to claims
 * are set by the test.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/sdk/goods/PrizesManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace Hux::Zentro {
namespace {

struct PrizesTest : FixedRepliesTest {
  PrizesTest() {
    config.GameComponents = {CreateManager<PrizesManager>};
    // The prize "lost" has no source, box or item, so it is not valid, and one prize must remain.
    const Json prizes = JSON::Parse(R"({"soon": 3600,
      "prizes": [{"_id": "p", "s": "quest", "bid": "b", "item": {"t": "inv", "n": "tea", "q": 1}}, {"_id": "lost"}],
      "boxes": [{"_id": "b", "s": "quest", "items": [{"t": "inv", "n": "tea", "q": 1}]}]})");
    loginData.Set("prizes", Json::Table({{"prizes", prizes}, {"check", "1"}, {"refresh", 2'000'000'000}}));
    // A limit of 1 lets a claim with two ids exceed it.
    loginData.Set("prize_claimall_max", 1);
    Login();
  }
  PrizesManager& prizes() { return *Hub::Find<PrizesManager>(); }
};

TEST_F(PrizesTest, AreClaimedWhenBackendConfirms) {
  ASSERT_EQ(prizes().Prizes.size(), 1u);
  std::int32_t paidCount = -2;
  const auto onPaid = [&](std::int32_t number) { paidCount = number; };
  prizes().ClaimSome({"b", "c"}, PrizesManager::PrizeClaimType::BOX, onPaid);
  EXPECT_EQ(paidCount, -1) << "a claim above the limit must be refused";
  Reply("/prizes/claimall",
        JSON::Parse(R"({"claimed": [{"_id": "p", "s": "q", "bid": "b", "item": {"t": "inv", "n": "tea", "q": 1}}]})"));
  prizes().ClaimAll(onPaid);
  ASSERT_TRUE(Until(world, [&] { return paidCount == 1; }));
  // The claim was paid out, but the box stays unclaimed until the update below. That update also
  // names the unknown x, which must do no harm.
  EXPECT_EQ(prizes().UnclaimedBoxes().size(), 1u);
  prizes().Async("update", JSON::Parse(R"({"bclaims": [{"id": "b", "c": 5}, {"id": "x", "c": 5}]})"));
  EXPECT_TRUE(prizes().UnclaimedBoxes().empty());
  prizes().Async("add",
                 JSON::Parse(R"({"badds": [{"_id": "n", "s": "mail", "items": [{"t": "inv", "n": "tea", "q": 1}]}]})"));
  EXPECT_EQ(prizes().GetBoxesFromSource("mail", /*unclaimed=*/true).size(), 1u);
}

TEST(PrizeTest, KnowsWhetherItExpiresSoon) {
  const auto isSoon = [](std::int32_t in, const char* rest) {
    engine::Json table = JSON::Parse(rest);
    // The default is 3600 seconds, so 1000 seconds are soon unless the entry sets 600 itself or is
    // claimed.
    table.Set("expiry", Time::Now() + in);
    return PrizeBase(3600, table).IsExpiringSoon();
  };
  EXPECT_TRUE(isSoon(1000, "{}"));
  EXPECT_FALSE(isSoon(1000, R"({"soon": 600})"));
  EXPECT_FALSE(isSoon(1000, R"({"claimed": 5})"));
  EXPECT_TRUE(isSoon(-5, "{}"));
}

}  // namespace
}  // namespace Hux::Zentro
