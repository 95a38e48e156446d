/*
 * Sends campaign commands as a client would, and checks what they pay and which ones are refused.
 * A command that is ignored, such as a repeated result, still succeeds, so the tests compare
 * balances to tell it from one that paid. Victories need free time slots of 15 seconds within the
 * last minute, which limits how many a test can win without moving the clock.
 */
#include "client/rules/progression/CampaignMap.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

struct CampaignRoutesTest : RoutesTest {
  // With an empty battle id, a result is never taken for a repeated request, so each call counts
  // as a new battle.
  bool End(const char* node, int score, const char* battle = "") {
    return SendCommand("Campaign/EndCombat",
                       fmt::format(R"("nid": "{}", "score": {}, "battleKnobId": "{}")", node, score, battle));
  }
  // Also reports the stars as shown, like a client whose player has watched them appear.
  bool Win(const char* node, int score) {
    return End(node, score) && SendCommand("Campaign/UpdatePending", fmt::format(R"("nid": "{}")", node));
  }
  bool CollectAt(std::int64_t time) {
    return SendCommand("Campaign/CollectAll", fmt::format(R"("nowMS": {})", time * 1000));
  }
};

TEST_F(CampaignRoutesTest, StarsArePaidOnceAndDefeatsOnlyOnMasteredNodes) {
  const double coins = AccountValue("inventory.sc");
  const double pearls = AccountValue("res.hc.v");
  EXPECT_FALSE(End("ef_2", 3)) << "ef_2 must stay closed until ef_1 is won";
  EXPECT_FALSE(End("ef_1", 4));
  // A defeat is accepted, but pays nothing before the node has all its stars.
  EXPECT_TRUE(End("ef_1", 0));
  EXPECT_EQ(AccountValue("inventory.sc"), coins);
  ASSERT_TRUE(Win("ef_1", 1));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 250);
  // Going from one star to three pays only for the new stars: pearls, but not the coins of the
  // first star again.
  ASSERT_TRUE(Win("ef_1", 3));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 250);
  EXPECT_EQ(AccountValue("res.hc.v"), pearls + 10);

  ASSERT_TRUE(Win("ef_2", 2));
  const double lastNode = AccountValue("gamestats.camp");
  // The node has all three stars by now, so this is a repeated battle.
  ASSERT_TRUE(End("ef_1", 3));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 250 + 250 + 20)
      << "repeating a mastered battle must pay only 20 coins";
  EXPECT_TRUE(End("ef_1", 0));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 250 + 250 + 40) << "a defeat there must pay as much as a victory";
  EXPECT_EQ(AccountValue("gamestats.camp"), lastNode) << "an old battle must not change the player's progress";
}

TEST_F(CampaignRoutesTest, VictoryOnTheOtherSideOfAForkKeepsThePlayersPosition) {
  // The order matters: ef_4 is won last but lies before ef_5 on the map, so the position must stay
  // at ef_5.
  for (const char* node : {"ef_1", "ef_2", "ef_3", "ef_5", "ef_4"}) ASSERT_TRUE(Win(node, 1)) << node;
  EXPECT_EQ(AccountValue("gamestats.camp"), CampaignMap::HashOf("ef_5"));
}

TEST_F(CampaignRoutesTest, VictoriesCanArriveTogetherButNotAllComeInOneMoment) {
  const auto count = [&] {
    // The limit of 20 only keeps the loop finite if victories are never refused.
    int victories = 0;
    while (victories < 20 && End("ef_1", 3)) ++victories;
    return victories;
  };
  // Each victory takes the earliest free time, at least 15 seconds after the one before: 60, 45,
  // 30, 15 and 0 seconds ago. A sixth would lie in the future and is refused.
  EXPECT_EQ(count(), 5) << "a minute has room for five battles of 15 seconds, with the one that ended as it began";
  EXPECT_EQ(count(), 0);
  // Frees exactly one more slot.
  backend.AddTime(15);
  EXPECT_EQ(count(), 1);
}

TEST_F(CampaignRoutesTest, LateVictoriesCountOnce) {
  EXPECT_TRUE(End("ef_1", 3, "first"));
  EXPECT_TRUE(End("ef_2", 3, "second")) << "the player can't have seen the stars of the first victory yet";
  const double coins = AccountValue("inventory.sc");
  // The id is among the recent battles, so the request succeeds without paying.
  EXPECT_TRUE(End("ef_2", 3, "second"));
  EXPECT_EQ(AccountValue("inventory.sc"), coins) << "a repeated request must not pay as a repeated battle";
  EXPECT_TRUE(End("ef_2", 3, "third"));
  // An older id is still remembered after later battles, so of these three requests only "third"
  // pays its 20 coins.
  EXPECT_TRUE(End("ef_1", 3, "first"));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 20);
}

TEST_F(CampaignRoutesTest, ADayIsCollectedOnce) {
  constexpr std::int64_t kDay = 86400;
  ASSERT_TRUE(Win("ef_1", 3));
  // The start of the next day in UTC, so that the times below lie just before and after a change
  // of day.
  const std::int64_t midnight = (backend.Now() / kDay + 1) * kDay;
  backend.AddTime(static_cast<double>(midnight + 5 - backend.Now()));
  ASSERT_TRUE(CollectAt(midnight + 5));
  EXPECT_FALSE(CollectAt(midnight + 5));
  EXPECT_EQ(AccountValue("res.camp.v"), 10);
  ASSERT_TRUE(Win("ef_2", 3));
  // The command names a time on the day before, but the server uses the last collecting time if
  // that is later, so the day is not paid anew, only the new stage.
  ASSERT_TRUE(CollectAt(midnight - 5)) << "a stage won after the day's payout must still pay";
  EXPECT_FALSE(CollectAt(midnight + 6));
  EXPECT_EQ(AccountValue("res.camp.v"), 20);
  // Six hours to the west. A day later it is just past midnight in UTC but about 18:00 of the paid
  // day there, so collecting is refused until six more hours have passed.
  backend.SetState(uid, "user.tz", -kDay / 4);
  backend.AddTime(kDay);
  EXPECT_FALSE(CollectAt(backend.Now())) << "a time zone further west must not repeat the day";
  backend.AddTime(kDay / 4);
  EXPECT_TRUE(CollectAt(backend.Now()));
}

TEST_F(CampaignRoutesTest, AChapterIsRewardedOnceItIsFinished) {
  const std::string chapter = R"("chapterId": "ch_emberford")";
  EXPECT_FALSE(SendCommand("Campaign/CollectChapterReward", chapter));
  // Writes a star straight into the state: the reward depends only on the chapter's last node, so
  // the battles before it can be left out.
  backend.SetState(uid, "account.campaign.state.ef_7", 1);
  EXPECT_TRUE(SendCommand("Campaign/CollectChapterReward", chapter));
  const double coins = AccountValue("inventory.sc");
  EXPECT_FALSE(SendCommand("Campaign/CollectChapterReward", chapter));
  EXPECT_EQ(AccountValue("inventory.sc"), coins);
}

}  // namespace
}  // namespace standins
