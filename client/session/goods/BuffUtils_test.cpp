/*
 * Checks what active buffs do to amounts, to building and crafting times, and to the number of
 * build queues. LoginWith provides one fixed set of buff definitions, while the test passes the
 * buffs that are active. In that list, "c" is how often a buff counts and "e" is when it expires.
 */
#include "client/session/goods/BuffUtils.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Time.h"
#include "client/region/HomeBaseTest.h"
#include "client/rules/data/CraftRows.h"
#include "client/ui/items/DurationBuffUtils.h"

namespace {

struct BuffUtilsTest : HomeBaseTest {
  // Sets both parts of the data before Login(), which loads them.
  void LoginWith(const char* buffs) {
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
      "max_build_queues": {"valueType": "abs", "value": 1, "group": "builders"},
      "quick": {"valueType": "pct", "value": -10, "buffType": "timer",
                "p": {"filterType": "buildAndUpgradeTimer", "filter": "commons||crafting"}},
      "slow": {"valueType": "pct", "value": 30, "buffType": "timer",
               "p": {"filterType": "buildAndUpgradeTimer", "filter": ""}},
      "odd": {"valueType": "pct", "value": -50, "buffType": "timer", "p": {"filterType": "buildAndUpgradeTimer"}},
      "craft": {"valueType": "pct", "value": -60, "buffType": "timer", "p": {"filterType": "craftTimer", "filter": "plank"}},
      "safe": {"valueType": "abs", "value": 40, "buffType": "playerStat", "group": "protection",
               "p": {"filterType": "item", "filter": "sc"}},
      "deep": {"valueType": "pct", "value": -15, "buffType": "buildingStat", "group": "capacity",
               "p": {"filterType": "buildingType", "filter": "Grove"}}}})"));
    loginData.Set("buffs", Hux::JSON::Parse(buffs));
    Login();
  }
  static float DurationOf(const char* config) {
    return DurationBuffUtils::GetBuildDurationBuffInfoBuildingConfigId(config).duration;
  }
};

TEST_F(BuffUtilsTest, BuffsAreAddedToAmounts) {
  EXPECT_EQ(BuffUtils::GetBuffedBuildingCapacity("Grove", 7), 7) << "without a login, no buff may apply";
  // The second "safe" expired long ago, at second 1 of Unix time, so it must not count anywhere
  // below.
  LoginWith(R"({"activeBuffs": [{"id": "safe", "c": 2}, {"id": "deep", "s": {"season": 1}}, {"id": "safe", "e": 1}]})");
  // "safe" adds 40 and counts twice: 100 + 2 * 40.
  EXPECT_EQ(BuffUtils::GetBuffedProtectedSC(100), 180);
  EXPECT_EQ(BuffUtils::GetBuffedProtection("item", "wood", 100), 100);
  // 7 less 15% is 5.95.
  EXPECT_EQ(BuffUtils::GetBuffedBuildingCapacity("Grove", 7), 5) << "a buffed capacity must be rounded down";
  EXPECT_EQ(BuffUtils::GetBuffAmount("safe", 1), 80);
  EXPECT_TRUE(BuffUtils::IsSeasonBuff(BuffUtils::GetActiveBuff("deep").at(0).get()));
  EXPECT_EQ(BuffUtils::DesyncString(), "safe,deep,");
}

TEST_F(BuffUtilsTest, BuffsChangeOnlyMatchingDurations) {
  // "odd" has a filter type but no filter, and the "quick" with a count of 9 has expired. Neither
  // may change the durations below.
  LoginWith(R"({"activeBuffs": [{"id": "quick", "c": 2}, {"id": "quick"}, {"id": "slow"}, {"id": "odd"},
                                {"id": "quick", "c": 9, "e": 1}, {"id": "craft", "c": 2}]})");
  EXPECT_FLOAT_EQ(DurationOf("hall_01"), 5400) << "three buffs of -10% and one of +30% must cancel out";
  // "quick" is not meant for this building, so "slow" alone applies: 600 seconds plus 30%.
  EXPECT_FLOAT_EQ(DurationOf("grove_01"), 780);
  // The two running entries of "quick" form one match, and "slow" is the other.
  EXPECT_EQ(DurationBuffUtils::GetBuildDurationBuffInfoBuildingEntityId("hall").matches.size(), 2u);
  CraftRecipe plank;
  plank.id = "plank";
  plank.duration = 100;
  const DurationBuffInfo craft = DurationBuffUtils::GetCraftDurationBuffInfo("hall", plank);
  // Two buffs of -60% would take away 120% and leave -20 seconds, so the lower limit applies: 100
  // / 20.
  EXPECT_FLOAT_EQ(craft.duration, 5) << "buffs must leave a twentieth of the duration";
  EXPECT_EQ(craft.matches.at(0).itemId, "plank");
}

TEST_F(BuffUtilsTest, ExtraBuildersMustOutlastTheUpgrade) {
  LoginWith("{}");
  // Keeps a builder busy, so that no slot is left for the grove.
  At("hall")->StartUpgrade(Hux::Time::NowMS(), 0);
  const BuildingConfig& grove = *At("grove")->Config();  // takes ten minutes
  EXPECT_EQ(LocalBuildingUtils::GetFreeBuildSlot(grove), -1);
  // Delivers the buff through the manager's Async, with an expiry in seconds counted from now. The
  // doubled braces are how fmt writes single ones.
  const auto add = [](int seconds) {
    Of<Hux::Zentro::BuffsManager>().Async(
        "add-buffs",
        Hux::JSON::Parse(fmt::format(R"([{{"id": "max_build_queues", "e": {}}}])", Hux::Time::Now() + seconds)));
  };
  // The extra builder would leave after 500 seconds, before the grove's 600 are over, so it can't
  // take the job.
  add(500);
  EXPECT_EQ(LocalBuildingUtils::GetFreeBuildSlot(grove), -1);
  add(700);
  // Now the builder stays for 700 seconds, longer than the upgrade. Slots count from 0, so slot 2
  // is the third of three queues.
  EXPECT_EQ(LocalBuildingUtils::GetFreeBuildSlot(grove), 2);
  EXPECT_EQ(LocalBuildingUtils::GetNumBuildQueues(), 3);
}

}  // namespace
