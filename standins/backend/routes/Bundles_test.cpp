/*
 * Plays through bundles by requests and scripts: counting, claiming, running out of time, and the
 * delayed start for newcomers. SignIn stands for a login and calls BeginBundles directly, which
 * creates the records and marks finished bundles as ended. Tests that move the clock must sign in
 * again before they can see that mark.
 */
#include "standins/backend/routes/Bundles.h"

#include <utility>

#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/RoutesTest.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;

struct BundleRoutesTest : RoutesTest {
  // Without this first login there would be no bundle records, and actions would count for
  // nothing.
  BundleRoutesTest() { SignIn(); }
  void SignIn() {
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      BeginBundles(call);
    });
  }
  void CountByScript(const char* action, int times) {
    backend.Transact([&](Call& call) { CountForEventsAndGoals(call, uid, action, times); });
  }
  bool Claim(const char* goal) {
    return SendRequest("POST /achievements/claimOTASub", Json::Table({{"aid", "raider"}, {"said", goal}}));
  }
  bool ClaimAll() { return SendRequest("POST /achievements/claimOTA", Json::Table({{"aid", "raider"}})); }
};

TEST_F(BundleRoutesTest, GoalsCountActionsAndPayOnce) {
  EXPECT_EQ(AccountValue("playerData.otaLog.raider.progress.raider_fight_1.points"), 0);
  CountByScript("fight", 15);
  EXPECT_EQ(AccountValue("playerData.otaLog.raider.progress.raider_fight_1.points"), 15);
  // Nothing has been trained yet, so the goal is not reached.
  EXPECT_FALSE(Claim("raider_train_1"));
  EXPECT_FALSE(Claim("founder_fight")) << "a goal of another bundle must be refused";
  const double coins = AccountValue("inventory.sc");
  EXPECT_TRUE(Claim("raider_fight_1"));
  EXPECT_FALSE(Claim("raider_fight_1"));
  EXPECT_EQ(AccountValue("inventory.sc"), coins + 200);
  CountByScript("train", 5);
  // The 15 fights from above were enough for the second fight goal too, as points are totals and
  // claiming the first goal uses none up.
  for (const char* goal : {"raider_fight_2", "raider_train_1"}) EXPECT_TRUE(Claim(goal));
  EXPECT_FALSE(ClaimAll()) << "the main prize must wait for all the others";
  EXPECT_TRUE(Claim("raider_train_2"));
  EXPECT_TRUE(ClaimAll());
  EXPECT_FALSE(ClaimAll());
}

TEST_F(BundleRoutesTest, ClaimsThatBringANewLevelCountForRenown) {
  CountByScript("fight", 2);
  backend.SetState(uid, "account.res.xp.v", 99);  // one less than the next level takes
  // The reward of this daily goal brings the missing experience. The level-up raises the renown
  // within the claim itself, so progress must be updated after the reward is given.
  ASSERT_TRUE(SendRequest("POST /achievements/claim/*", Json::Table(), "day_fight"));
  ASSERT_EQ(AccountValue("levelrewards.xp.last_awarded_level"), 2);
  std::int64_t renown = 0;
  backend.Transact([&](Call& call) { renown = StatsOf(call, uid)["pcs"].Integer(); });
  EXPECT_EQ(AccountValue("playerData.otaLog.founder.progress.founder_renown.points"), renown);
}

TEST_F(BundleRoutesTest, GoalsReachedInTimeCanBeClaimedLater) {
  CountByScript("fight", 5);
  // One second more than three days, because a bundle is still open in its very last second.
  backend.AddTime(259201);
  // Makes 15 fights in all, which would reach the second goal if the bundle were still running.
  CountByScript("fight", 10);
  // This login must not end the bundle yet: the first goal is reached but not claimed.
  SignIn();
  EXPECT_FALSE(Claim("raider_fight_2")) << "victories after the end must not count";
  EXPECT_TRUE(Claim("raider_fight_1"));
  // Now nothing is left to claim, and the second goal is out of reach, so this login sets "ended".
  SignIn();
  EXPECT_TRUE(backend.State(uid)["account"]["playerData"]["otaLog"]["raider"]["ended"].Bool());
}

struct FirstDaysTest : RoutesTest {
  FirstDaysTest() : RoutesTest("newcomer") {}
  // Comes back after that many days. Returns when the newcomers' bundle and event began.
  std::pair<double, double> BeginningsAfter(int days) {
    backend.AddTime(days * 86400);
    EXPECT_TRUE(SendRequest("GET /account/data", Json::Table()));
    return {AccountValue("playerData.otaLog.raider.startTS"),
            AccountValue("playerData.cLog.firststeps.challengeStartTS")};
  }
  bool IsStarterOfferOpen() { return backend.State(uid)["offers"]["starter"]["exp"].Integer() > backend.Now(); }
};

TEST_F(FirstDaysTest, BeginOnTheContinent) {
  const auto beginAgain = [this] {
    // Four days would use up a good part of the time, or all of it, if it ran from the first
    // login. Instead, each login has to move both starts to the present.
    for (const int days : {0, 4}) {
      const auto [bundle, event] = BeginningsAfter(days);
      EXPECT_GE(bundle, backend.Now() - 60) << days;
      EXPECT_GE(event, backend.Now() - 60) << days;
      EXPECT_FALSE(IsStarterOfferOpen()) << "newcomers have no store yet";
    }
  };
  beginAgain();
  // Choosing a side does not end the newcomer's time, so the same must hold afterwards.
  ASSERT_TRUE(SendRequest("POST /player/switch_faction", Json::Table({{"faction", "Tehlani"}})));
  beginAgain();
  ASSERT_TRUE(SendRequest("SCRIPT tutorial", Json::Table({{"to", "end"}})));
  const auto beginnings = BeginningsAfter(1);
  EXPECT_TRUE(IsStarterOfferOpen());
  // A day later, both starts must be exactly the same as before.
  EXPECT_EQ(BeginningsAfter(1), beginnings) << "the time must run on the continent";
}

}  // namespace
}  // namespace standins
