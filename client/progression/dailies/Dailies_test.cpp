/*
 * Checks daily bonuses, resetting stats and copies of achievements against fixed login data and a
 * clock that the tests set. The fixture logs in with two bonus chains and one stat with its
 * achievement, and the tests read the results through the managers that the hub created. Times are
 * counted from kMidnight, so the timestamps in the data must stay in step with it.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/progression/dailies/DailyBonusManager.h"
#include "client/progression/dailies/StatUtils.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace {

using Hux::JSON;
using Hux::Time;
using Hux::Zentro::Hub;

constexpr int kMidnight = 20'000 * 86400;

struct DailiesTest : Hux::Zentro::FixedRepliesTest {
  DailiesTest() {
    config.GameComponents = {Hux::Zentro::CreateManager<DailyBonusManager>,
                             Hux::Zentro::CreateManager<Hux::Zentro::StatsManager>};
    // The claim of noon, 1728043201, is 12:00:01 on the test day, as kMidnight is 1728000000. The
    // prerequisites of loop and pool name each other, so following a chain must end in a circle
    // too.
    loginData.Set("dailyBonus", JSON::Parse(R"({
        "bonus_list": {"noon": {"id": "noon", "tod": "12:00", "duration": 3600},
                       "tea": {"id": "tea", "tod": "16:30", "duration": 3600, "prereq_bonus": "noon"},
                       "loop": {"id": "loop", "tod": "1:00", "duration": 60, "prereq_bonus": "pool"},
                       "pool": {"id": "pool", "tod": "2:00", "duration": 60, "prereq_bonus": "loop"}},
        "claimed_bonus": {"noon": 1728043201}})"));
    // The timestamp 1727999940 is one minute before kMidnight, so the 4 belongs to the day before.
    loginData.Set("gamestats", JSON::Parse(R"({
        "setData": {"won": {"sid": "won", "r_interval": 86400, "r_scheduledDate": 86400}},
        "achievementData": {"win": {"aid": "win", "stat": "won", "threshold": 4, "apple": "w"}},
        "userstats": {"gamestats_ts": 1727999940, "won": 4}})"));
    Login();
  }
  static const DailyBonus& Bonus(const char* id) { return *Hub::Find<DailyBonusManager>()->GetBonusData(id); }
  static void SetClock(int hour, int minute, int second) {
    Time::SetNow(kMidnight + hour * 3600 + minute * 60 + second);
  }
};

TEST_F(DailiesTest, BonusIsOpenForPartOfEachDay) {
  // Both ends are exclusive: tea opens at 16:30 and is first claimable a second later. At 17:30:01
  // StartTime has moved on to the next day, hour 24 + 16 = 40.
  const struct {
    int hour, minute, second = 0;
    bool isClaimable = false;
    int start;  // hour of the expected StartTime, counted from today's midnight
  } cases[] = {
      {.hour = 16, .minute = 30, .start = 16},
      {.hour = 16, .minute = 30, .second = 1, .isClaimable = true, .start = 16},
      {.hour = 17, .minute = 29, .second = 59, .isClaimable = true, .start = 16},
      {.hour = 17, .minute = 30, .second = 1, .start = 40},
  };
  for (const auto& [hour, minute, second, isClaimable, start] : cases) {
    SetClock(hour, minute, second);
    EXPECT_EQ(Bonus("tea").IsClaimable(), isClaimable) << hour << ":" << minute << ":" << second;
    EXPECT_EQ(Bonus("tea").StartTime(), kMidnight + start * 3600 + 1800);
  }
  SetClock(12, 30, 0);
  EXPECT_TRUE(Bonus("noon").IsClaimed());
  EXPECT_FALSE(Bonus("noon").IsClaimable()) << "a bonus must not be claimable twice";
}

TEST_F(DailiesTest, StatsAreZeroOnceTheDayIsOver) {
  auto& stats = *Hub::Find<Hux::Zentro::StatsManager>();
  Time::SetNow(kMidnight - 1);
  EXPECT_EQ(stats.UserIntStats().at("won"), 4);
  EXPECT_EQ(StatUtils::CalculateResetTimestamp(*stats.GetStatObject("won")), kMidnight);
  Time::SetNow(kMidnight);
  EXPECT_EQ(stats.UserIntStats().at("won"), 0);
  EXPECT_EQ(StatUtils::CalculateResetTimestamp(*stats.GetStatObject("won")), kMidnight + 86400);
}

TEST_F(DailiesTest, CopiesOfAchievementsAreNotReported) {
  const auto& achievement = *Hub::Find<Hux::Zentro::StatsManager>()->GetAchievementObject("win");
  const Hux::Zentro::AchievementObject copy = achievement;
  EXPECT_EQ(achievement.GameCenterAchievementId, "w");
  // The original keeps the id from the data, while a copy must lose it.
  EXPECT_EQ(copy.GameCenterAchievementId, "");
}

TEST_F(DailiesTest, OnlyOneBonusOfAChainIsShown) {
  const auto shownIds = [] {
    std::string ids;
    for (const auto& bonus : StatUtils::GetDailyBonuses()) ids += bonus.id + " ";
    return ids;
  };
  // Noon opens sooner than tea, and loop, next due at 1:00, sooner than pool at 2:00.
  SetClock(11, 0, 0);
  EXPECT_EQ(shownIds(), "noon loop ");
  // Tea is claimable now, while noon is over until tomorrow.
  SetClock(17, 0, 0);
  EXPECT_EQ(shownIds(), "tea loop ");
}

}  // namespace
