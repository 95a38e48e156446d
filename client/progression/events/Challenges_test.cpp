/*
 * Checks how challenges are sorted into active, pending and completed, which rewards and news are
 * counted, and how rank ranges and go-to tokens are read. The fixture gathers events as JSON: a
 * test calls Add for each one and then Begin, which puts them into the login data, logs in and
 * sets the clock. Later steps move the clock to see events start and end. The last two tests are
 * tables of cases that need neither login nor events.
 */
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/events/ChallengeManager.h"
#include "client/progression/events/EventRows.h"
#include "client/sdk/events/EventsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "client/world/finder/LocateUtils.h"
#include "engine/platform/Preferences.h"

namespace {

using Hux::JSON;

// Event times are offsets from this moment, in seconds. It is near the limit of a 32-bit int,
// 2,147,483,647, so offsets must stay below about 147 million.
constexpr int kNow = 2'000'000'000;

struct ChallengesTest : PlayerTest {
  // Clears the stored preferences so that no test sees what an earlier one left there. The login
  // data holds a finished log for the challenge "mine".
  ChallengesTest() {
    engine::preferences::DeleteAll();
    config.GameComponents.push_back(Hux::Zentro::CreateManager<Hux::Zentro::EventsManager>);
    Json(loginData["playerData"]).Set("cLog", JSON::Parse(R"({"mine": {"challengeStartTS": 1, "finished": true}})"));
  }
  // Adds an event with one milestone, which the player has reached.
  void Add(const char* id, const char* state, int start, int end, const Json& more = Json::Table()) {
    // The report lists the milestone under its `pgrid` "m1" with a claim URL, which makes its
    // reward claimable.
    Json event = JSON::Parse(R"({"eventtype": "challenge", "messaging": {"name": "n", "long": "l"},
        "milestones": {"items": [{"pgrid": "m1", "points": 5, "prizes": [{"type": "inv", "data": "sc", "quantity": 1}]}]},
        "report": {"am": {"m1": {"curl": "/claim"}}}})");
    event.Set("_id", id);
    event.Set("state", state);
    event.Set("start", kNow + start);
    event.Set("end", kNow + end);
    event.Set("final", kNow + end);
    // The event's id is also its challenge id, so it must have a row in `rows` to count as a
    // challenge.
    event.Set("challenge", Json::Table({{"challengeId", id}}));
    // Applied last, so `more` can replace any field set above, such as the report with its reached
    // milestone.
    for (const auto& [name, value] : more.Members()) event.Set(name, value);
    events.Append(event);
  }
  // Call it after the last Add: events added later would not be in the login data.
  void Begin() {
    loginData.Set("events", Json::Table({{"check", "1"}, {"events", events}}));
    Login();
    Hux::Time::SetNow(kNow);
  }
  static std::string Names(const ChallengeManager::Events& all) {
    std::string names;
    for (const auto& event : all) names += event->Id + " ";
    return names;
  }

  Json events = Json::List();
  // "unknown" has no row on purpose, and "theirs" belongs to the other faction; both must be
  // missing from the lists.
  const DataForTest rows{{"Challenges.json", R"({
      "on": {"faction": "All"}, "late": {"faction": "All"}, "far": {"faction": "All"}, "soon": {"faction": "All"},
      "mine": {"faction": "All"}, "old": {"faction": "All"}, "clan": {"faction": "All"}, "theirs": {"faction": "Kovant"}
    })"}};
};

TEST_F(ChallengesTest, ChallengesAreActivePendingOrCompleted) {
  Add("on", "Running", -9, 200);
  Add("late", "Running", -9, 100);
  Add("far", "Pending", 500, 600);
  Add("soon", "Pending", 300, 900);
  Add("old", "Ended", -900, -100);
  // The log starts at second 1, so the duration has to be this long for the player's time to be
  // still running at kNow. The challenge is then completed because of its finished flag and not
  // because its time is up.
  Add("mine", "Running", -9, 400, Json::Table({{"isPersonal", true}, {"personalDuration", kNow + 60}}));
  // The player is in no alliance, so this one must not be listed.
  Add("clan", "Running", -9, 100, Json::Table({{"comptype", "alliances"}}));
  Add("theirs", "Running", -9, 100);
  Add("unknown", "Running", -9, 100);
  Begin();
  EXPECT_EQ(Names(ChallengeManager::GetActiveChallenges(true)), "late on ");
  EXPECT_EQ(Names(ChallengeManager::GetPendingChallenges()), "soon far ");
  EXPECT_EQ(Names(ChallengeManager::GetCompletedChallenges()), "mine old ")
      << "a personal challenge must count as completed once all milestones are reached";
  const auto countdown = [](int index) {
    return ChallengeManager::CountdownTarget(*ChallengeManager::GetCompletedChallenges().at(index));
  };
  EXPECT_EQ(countdown(0), 0) << "a personal challenge must not count down once it is completed";
  EXPECT_TRUE(ChallengeManager::HasEndedEarly(*ChallengeManager::GetCompletedChallenges().front()));
  EXPECT_EQ(countdown(1), kNow - 100);
  // By now "late" (+100) and "on" (+200) have ended and "soon" (+300) has begun, while "far"
  // (+500) still waits. The records still say Running or Pending, so the lists must follow the
  // clock.
  Hux::Time::SetNow(kNow + 301);
  EXPECT_EQ(Names(ChallengeManager::GetActiveChallenges(true)), "soon ");
}

TEST_F(ChallengesTest, OnlyClaimableRewardsAreCounted) {
  // Both events have a reached milestone but no score towards the minimum of 5. In the running one
  // the player can still reach it, so its reward counts; in the ended one it is lost.
  const Json least = Json::Table({{"minContributionForRewards", 5}});
  Add("on", "Running", -9, 200, least);
  Add("old", "Ended", -900, -100, least);
  Begin();
  EXPECT_EQ(ChallengeManager::GetTotalUnclaimedRewardCount(), 1)
      << "an ended challenge whose minimum was missed must not be counted";
  EXPECT_FALSE(ChallengeManager::HasRewardsForCompletedEvent());
  EXPECT_TRUE(ChallengeManager::HasRewardsForActiveEvent());
  EXPECT_TRUE(ChallengeManager::HasNews());
  EXPECT_FALSE(ChallengeManager::HasNews()) << "news must be reported only once";
}

TEST_F(ChallengesTest, ChallengesAreNewsOnceTheyBegin) {
  // The empty report removes the claimable reward, which would be news by itself. What remains is
  // the start of the challenge at +300.
  Add("soon", "Pending", 300, 900, Json::Table({{"report", Json::Table()}}));
  Begin();
  EXPECT_FALSE(ChallengeManager::HasNews());
  Hux::Time::SetNow(kNow + 301);
  EXPECT_TRUE(ChallengeManager::HasNews());
}

TEST_F(ChallengesTest, NewsWaitsUntilThePlayerIsAtHome) {
  config.GameComponents.push_back(Hux::Zentro::CreateManager<WorldManager>);
  Add("on", "Running", -9, 200);
  Begin();
  Of<WorldManager>().SetPrimaryContinentContext(ClientContinentForTest());
  LocateUtils::CheckForRegionUpdatesAndPanTo();
  EXPECT_TRUE(ChallengeManager::HasNews()) << "news must not count as seen while the player is away";
}

TEST(EventRowsTest, PercentRangesStartAfterTheFixedRanks) {
  const auto range = [](const char* type, int from, int to) {
    return Hux::Zentro::RankedRange(engine::Json::Table({{"type", type}, {"min", from}, {"max", to}}));
  };
  // The cases use 1000 contenders and 10 as the last fixed rank. The range from 0 to 10 percent
  // reaches to rank 100, so 50 is inside and 150 outside; rank 5 is outside too, as it belongs to
  // the fixed ranks. Cases that leave out `isWithin` expect false.
  const struct {
    const char* type;
    int from, to, rank;
    bool isWithin = false;
  } cases[] = {
      {.type = "f", .from = 4, .to = 10, .rank = 4, .isWithin = true},
      {.type = "f", .from = 4, .to = 10, .rank = 10, .isWithin = true},
      {.type = "f", .from = 4, .to = 10, .rank = 11},
      {.type = "p", .from = 0, .to = 10, .rank = 50, .isWithin = true},
      {.type = "p", .from = 0, .to = 10, .rank = 150},
      {.type = "p", .from = 0, .to = 10, .rank = 5},
  };
  for (const auto& [type, from, to, rank, isWithin] : cases) {
    EXPECT_EQ(EventCenterRankWidget::IsWithin(range(type, from, to), rank, 1000, 10), isWithin) << type << rank;
  }
}

TEST(AchievementUtilsTest, GoToTokenMayHaveTypeAndLevel) {
  // A token is an item alone, or type, item and level separated by bars. A lone item gets the type
  // "Collect", and a level that is missing or not a number becomes -1.
  const struct {
    const char *token, *item, *type;
    int level;
  } cases[] = {{"wood", "wood", "Collect", -1},
               {"RequiredBuildingClass|training", "training", "RequiredBuildingClass", -1},
               {"GotoBuilding|mill|3", "mill", "GotoBuilding", 3},
               {"GotoBuilding|mill|high", "mill", "GotoBuilding", -1}};
  for (const auto& [token, item, type, level] : cases) {
    const auto target = AchievementUtils::ParseGamestatGoTo(token);
    EXPECT_EQ(std::tie(target.item, target.type, target.level), std::tuple(item, type, level)) << token;
  }
}

}  // namespace
