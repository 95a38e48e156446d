/*
 * Checks bundles of goals from the player's record to what screens read: totals, states,
 * countdown, claims and news. Each test calls Begin, which stores a record, logs in, sets the
 * clock and starts the manager. Change then sends a newer record, and SetNow moves the time. Both
 * bundles hold the same three goals, two of which share a stat, so one record shows how "fights",
 * which has a duration, differs from "steps", which is a sequence.
 */
#include "client/progression/events/AchievementManager.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/StatsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "engine/platform/Preferences.h"

namespace {

using Wyl::Shared::Managers::AchievementManager;
using State = AchievementManager::State;

// Start of both bundles. Tests set the clock relative to it: "fights" lasts 100, so 90 later it
// still runs and 110 later it is over.
constexpr int kStart = 2'000'000'000;

struct AchievementsTest : PlayerTest {
  AchievementsTest() {
    // Cleared before anything else runs, so that preferences kept from an earlier test cannot
    // change the result.
    engine::preferences::DeleteAll();
    config.GameComponents.push_back(Hux::Zentro::CreateManager<Hux::Zentro::StatsManager>);
    loginData.Set("gamestats", Json::Table());
  }
  // Returns the player's record with these points for the goals "low", "high" and "other". A negative number means that
  // the goal is also claimed.
  static Json Record(std::initializer_list<int> points) {
    Json progress = Json::Table();
    const char* const* name = kGoals;
    // Points go to the goals by position, so a short list leaves the later goals out of the
    // record, and more than three would run past kGoals. For example, {-50, 50} makes "low"
    // claimed with 50 points and "high" unclaimed with 50, and has no entry for "other".
    for (const int each : points) {
      progress.Set(*name++, Json::Table({{"points", std::abs(each)}, {"claimed", each < 0}}));
    }
    Json logs = Json::Table();
    for (const char* id : {"fights", "steps"}) {
      logs.Set(id, Json::Table({{"startTS", kStart}, {"progress", progress}}));
    }
    return Json::Table({{"otaLog", logs}});
  }
  void Begin(std::initializer_list<int> points) {
    // The record is in place before the login, and the clock before Init, so the manager starts
    // with both.
    loginData.Set("playerData", Record(points));
    Login();
    Hux::Time::SetNow(kStart + 10);
    manager.Init();
  }
  static void Change(std::initializer_list<int> points) {
    Of<PlayerDataManager>().Async("updatePlayerData", Record(points));
  }
  static std::string DescribeStates(const char* id = "fights") {  // returns the state of the bundle, then of each goal
    const auto info = AchievementManager::GetOtaInfo(id).value();
    std::string states(engine::EnumName(info.state));
    for (const auto& goal : info.SubAchievements) states += " " + std::string(engine::EnumName(goal.state));
    return states;
  }

  static constexpr const char* kGoals[] = {"low", "high", "other"};
  const DataForTest rows{{"Achievements.json", R"({"low": {"id": "low", "stat": "tf", "threshold": 10},
                                "high": {"id": "high", "stat": "tf", "threshold": 50},
                                "other": {"id": "other", "stat": "tt", "threshold": 4}})"},
                         {"AchievementBundles.json", R"({
          "fights": {"id": "fights", "duration": 100, "subAchievements": ["low", "high", "other"]},
          "steps": {"id": "steps", "sequence": true, "subAchievements": ["low", "high", "other"]}})"}};
  UISurfaceQueueManager surfaces;
  AchievementManager manager;
};

TEST_F(AchievementsTest, GoalsWithTheSameStatCountOnceUnlessInSequence) {
  Begin({20, 20, 1});
  const auto fights = AchievementManager::GetOtaInfo("fights").value();
  const auto steps = AchievementManager::GetOtaInfo("steps").value();
  // In "fights", goals with the same stat count once, through the highest: 20 of 50 for "tf" and 1
  // of 4 for "tt", so 21 of 54. In "steps", each goal counts up to its own threshold: 10 + 20 + 1
  // of 10 + 50 + 4, so 31 of 64.
  EXPECT_EQ(std::pair(fights.Solved, fights.Total), std::pair(21., 54.));
  EXPECT_EQ(std::pair(steps.Solved, steps.Total), std::pair(31., 64.));
  const auto& goals = fights.SubAchievements;
  EXPECT_LT(goals[0].DisplayPriority, goals[1].DisplayPriority) << "a goal that can be claimed must come first";
}

TEST_F(AchievementsTest, ReachedGoalsCanBeClaimedAfterTheEnd) {
  // The rows build on each other. The last one sends no goals and expects the states of the row
  // before it, so an update without entries must not undo claims. The bundle's own reward becomes
  // claimable only once all three goals are claimed.
  const struct {
    std::initializer_list<int> points;
    const char *before, *after;
  } cases[] = {{{20, 20, 1}, "None Claimable Running Running", "Inactive Claimable Inactive Inactive"},
               {{-50, 50, 4}, "None Claimed Claimable Claimable", "Inactive Claimed Claimable Claimable"},
               {{-50, -50, -4}, "Claimable Claimed Claimed Claimed", "Claimable Claimed Claimed Claimed"},
               {{}, "Claimable Claimed Claimed Claimed", "Claimable Claimed Claimed Claimed"}};
  Begin({});
  for (const auto& [points, before, after] : cases) {
    Change(points);
    // Goes back in time for each row, since the row before left the clock after the end.
    Hux::Time::SetNow(kStart + 90);
    EXPECT_EQ(DescribeStates(), before);
    Hux::Time::SetNow(kStart + 110);
    EXPECT_EQ(DescribeStates(), after);
  }
}

TEST_F(AchievementsTest, NothingCountsDownOnceAllGoalsAreReached) {
  // With 3 of the 4 points for "other", one goal is still open and the countdown has to run.
  Begin({50, 50, 3});
  const auto countdown = [] {
    return AchievementUtils::CountdownTarget(LocalPlayerUtils::OTALog().At("fights"),
                                             *RulesFacade::Instance().GetAchievementBundleConfig("fights"));
  };
  EXPECT_EQ(countdown(), kStart + 100);
  Change({50, 50, 4});
  EXPECT_EQ(countdown(), 0);
  Hux::Time::SetNow(kStart + 110);
  EXPECT_EQ(countdown(), kStart + 100) << "cards must still tell how long ago it ended";
}

TEST_F(AchievementsTest, ClaimCanBeRepeatedOnlyAfterRefusal) {
  Begin({20, 20, 1});
  std::string answers;
  const auto claim = [&] {
    manager.ClaimSubAchievement("fights", "low", [&](bool isClaimed, const std::vector<Hux::Zentro::RedeemerItem>&) {
      answers += isClaimed ? "y" : "n";
    });
  };
  ReplyWithError("/achievements/claimOTASub", "^No.");
  claim();
  Change({21, 21, 1});  // sent before the backend received the claim
  // The first claim is still unanswered. The newer record calls the goal unclaimed, but must not
  // make it claimable again.
  EXPECT_EQ(DescribeStates(), "None Claimed Running Running");
  // Must be ignored without an answer: an extra "n" would keep `answers` from becoming "ny" below.
  claim();
  ASSERT_TRUE(Until(world, [&] { return !answers.empty(); }));
  EXPECT_EQ(DescribeStates(), "None Claimable Running Running");
  Reply("/achievements/claimOTASub", Json::List());
  claim();
  ASSERT_TRUE(Until(world, [&] { return answers == "ny"; }));
  claim();
  // Four claims make two calls, the refused one and the accepted one. The second claim came while
  // the first was pending, the fourth after the success.
  EXPECT_EQ(Calls("/achievements/claimOTASub").size(), 2u);
  EXPECT_EQ(DescribeStates(), "None Claimed Running Running");
}

TEST_F(AchievementsTest, EachReachedGoalIsReportedOnce) {
  Begin({1, 1, 1});
  EXPECT_TRUE(AchievementUtils::HasNews()) << "new bundles must count as news";
  EXPECT_FALSE(AchievementUtils::HasNews());
  Change({2, 2, 1});
  EXPECT_TRUE(surfaces.IsQueueEmpty()) << "progress without a reached goal must announce nothing";
  // Exactly reaches the 10 points of "low" in both bundles, while "high" stays at 10 of 50.
  Change({10, 10, 1});
  EXPECT_FALSE(surfaces.IsQueueEmpty());
  EXPECT_TRUE(AchievementUtils::HasNews());
  EXPECT_FALSE(AchievementUtils::HasNews());
  EXPECT_EQ(AchievementUtils::GetUnclaimedCount(), 2) << "each bundle must have one unclaimed reward";
}

}  // namespace
