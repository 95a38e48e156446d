/*
 * Draws from chests through the backend's routes and compares tokens and goods before and after.
 * Scripted prizes replace the random ones, so that the expected amounts are exact, and the
 * backend's clock is moved to reach the next free draw.
 */
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

using engine::Json;

struct ChestRoutesTest : RoutesTest {
  // Runs the handler that also hands out the initial tokens, so it has to come before the first
  // draw that needs one.
  Json Login() {
    Json chests;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      Routes::Find("DATA gacha")->handler(call);
      chests = call.result["gacha"].DeepCopy();
    });
    return chests;
  }
  // The defaults suit free claims, which read neither the payment nor the number of spins.
  bool Draw(const char* route, const char* box, const char* payment = "", std::int64_t spins = 1) {
    return SendRequest(std::string("POST /gacha/") + route, Json::Table({{"group", "recruits"},
                                                                         {"set", "shoals"},
                                                                         {"version", "1"},
                                                                         {"box", box},
                                                                         {"payment", payment},
                                                                         {"spins", spins}}));
  }
  std::int64_t Tokens(const char* token) { return Hux::Dot::Find("gacha.tokens", backend.State(uid))[token].Integer(); }
  // The choice waits for the next draw that is paid for and is then used up; refused draws leave
  // it in place.
  void Decide(const char* goods) {
    EXPECT_TRUE(SendRequest("SCRIPT gacha", Json::Table({{"next", Json::List({goods})}})));
  }
};

TEST_F(ChestRoutesTest, DrawsArePaidForOrFreeEveryFourHours) {
  EXPECT_EQ(Login()["tokens"][0]["count"], Json(1));
  EXPECT_FALSE(Draw("pick", "gacha_prem_token_1", "sc")) << "a chest without a price in coins must not take coins";
  EXPECT_FALSE(Draw("pick", "gacha_prem_token_1", "token", 0));
  EXPECT_FALSE(Draw("pick", "gacha_prem_token_1", "token", 2)) << "one token must not pay for two draws";
  EXPECT_FALSE(Draw("pick", "no chest", "token"));
  Decide("inv:seaglass:7");
  const double glass = AccountValue("inventory.seaglass");
  EXPECT_TRUE(Draw("pick", "gacha_prem_token_1", "token"));
  EXPECT_EQ(AccountValue("inventory.seaglass"), glass + 7);
  EXPECT_EQ(Tokens("gacha_prem_token"), 0);
  EXPECT_FALSE(Draw("pick", "gacha_prem_token_1", "token"));

  // Enough coins for one draw from this chest but not for two.
  backend.Transact([&](Call& call) { FindOrAddTable(call.players.Find(uid), "account.inventory").Set("sc", 999); });
  Decide("inv:seaglass:1");  // not coins, which would pay for another draw
  EXPECT_TRUE(Draw("pick", "gacha_basic", "sc"));
  EXPECT_FALSE(Draw("pick", "gacha_basic", "sc"));
  // Claims draw no prize, so this choice waits until the pick below. The claimed token pays for
  // that pick, and the two tokens counted afterwards are the prize.
  Decide("gs:gacha_basic_token:2");
  EXPECT_FALSE(Draw("claimfree", "gacha_basic"));
  EXPECT_TRUE(Draw("claimfree", "gacha_free"));
  EXPECT_FALSE(Draw("claimfree", "gacha_free")) << "the next free draw must come only after 4 hours";
  EXPECT_TRUE(Draw("pick", "gacha_free", "token"));
  EXPECT_EQ(Tokens("gacha_basic_token"), 2);
  // One second past the four hours: 14401 seconds.
  backend.AddTime(4 * 3600 + 1);
  EXPECT_TRUE(Draw("claimfree", "gacha_free"));
}

}  // namespace
}  // namespace standins
