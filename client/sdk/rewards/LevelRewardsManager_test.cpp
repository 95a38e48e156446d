/*
 * Checks how the level managers read backend data, search it and queue level-ups. The fixture logs
 * in with prepared data, so the manager under test is filled the way it is in the game. The tests
 * then query it, send it messages through Async or switch the player.
 */
#include "client/sdk/rewards/LevelRewardsManager.h"

#include <gmock/gmock.h>

#include "client/sdk/hub/FixedRepliesTest.h"

namespace Hux::Zentro {
namespace {

struct LevelRewardsTest : FixedRepliesTest {
  LevelRewardsTest() {
    // The component and the login data must be set before Login(), which delivers them.
    config.GameComponents = {CreateManager<LevelRewardsManager>};
    // The bare 7 among the levels is not a table and gets skipped. The milestone at level 2 has no
    // redeemer, so no search can return it.
    loginData = JSON::Parse(R"({
      "levelrewards": {"xp": {"last_awarded_level": 3, "nextLevelXp": 100, "prevLevelXp": 80}, "chase": {}},
      "levelData": {"xp": [{"level": 1}, {"level": 2, "isSublevel": true, "requiredXp": 50}, 7,
                           {"level": 3, "isSublevel": true, "requiredXp": 80}, {"level": 4, "requiredXp": 100},
                           {"level": 5, "requiredXp": 250}]},
      "levelrewards_milestones": [{"category": "xp", "level_num": 2},
                                  {"category": "xp", "level_num": 4, "redeemer": {"t": "inv", "n": "sc", "q": 5}},
                                  {"category": "xp", "level_num": 9, "redeemer": {"t": "inv", "n": "sc", "q": 7}}]
    })");
    Login();
    levels = Hub::Instance()->GetManager<LevelRewardsManager>();
  }
  LevelRewardsManager* levels = nullptr;
};

TEST_F(LevelRewardsTest, KnowsSublevelsAndMilestones) {
  EXPECT_EQ(levels->Level, 3);
  EXPECT_EQ(levels->GetLevelRewardsType("xp")->NextResourceThreshold, 100);
  EXPECT_EQ(levels->GetLevel("nobody's"), 0);
  // The first three entries are one main level with two sublevels and share its range, which ends
  // where the next main level starts at 100. The last entry has no successor, so its range runs
  // from 0 to its own 250.
  const struct {
    int real, sublevels, from, to;
  } expected[] = {
      {.real = 1, .sublevels = 2, .from = 0, .to = 100}, {.real = 1, .sublevels = 2, .from = 0, .to = 100},
      {.real = 1, .sublevels = 2, .from = 0, .to = 100}, {.real = 2, .sublevels = 0, .from = 100, .to = 250},
      {.real = 3, .sublevels = 0, .from = 0, .to = 250},
  };
  for (int i = 0; i < 5; ++i) {
    const SublevelData* level = levels->GetStaticLevelData("xp", i);
    ASSERT_TRUE(level) << i;
    EXPECT_EQ(level->RealLevel, expected[i].real) << i;
    EXPECT_EQ(level->TotalSublevelNum, expected[i].sublevels) << i;
    EXPECT_EQ(level->PreviousResourceThreshold, expected[i].from) << i;
    EXPECT_EQ(level->NextResourceThreshold, expected[i].to) << i;
  }
  // Five entries remain without the 7, so index 5 is the first one past the end.
  for (const int outside : {-1, 5}) EXPECT_EQ(levels->GetStaticLevelData("xp", outside), nullptr);

  // The milestone at level 4 has the same type but quantity 5, so the search goes on to level 9.
  EXPECT_EQ(levels->GetMilestoneRedeemerLevel("inv", 7), 9);
  EXPECT_EQ(levels->GetMilestoneRedeemerLevel("inv", "sc", "xp", 0), 4);
  EXPECT_EQ(levels->GetMilestoneRedeemerLevel("inv", "sc", "xp", 4), 9);
  // Level 4 would match quantity 5 but is ignored, and level 9 has quantity 7.
  EXPECT_EQ(levels->GetMilestoneRedeemerLevel("inv", "sc", 5, "xp", 4), -1);
}

TEST_F(LevelRewardsTest, AnAllianceHasLevelsOfItsOwn) {
  AllianceLevelRewardsManager alliance;
  alliance.AllianceConnect(JSON::Parse(R"({"ad_events": [9]})"));
  // AllianceConnect does nothing without "levelrewards", so the initial 5 is still there.
  EXPECT_THAT(alliance.AdEvents(), testing::ElementsAre(5)) << "data without levels must leave the ad events alone";
  alliance.AllianceConnect(
      JSON::Parse(R"({"levelrewards": {"xp": {"last_awarded_level": 2}}, "ad_events": [3, "8", "x"]})"));
  EXPECT_EQ(alliance.Level, 2);
  // The text "8" reads as a number, while "x" becomes -1 and keeps its place.
  EXPECT_THAT(alliance.AdEvents(), testing::ElementsAre(3, 8, -1));
  alliance.Disconnect(false);
  EXPECT_THAT(alliance.AdEvents(), testing::IsEmpty());
}

TEST_F(LevelRewardsTest, SortsLevelUpsByLevel) {
  std::vector<int> heard;
  levels->OnLevelChange += [&](const LevelRewardsStatus& status) { heard.push_back(status.Level); };
  levels->Async("level-up",
                JSON::Parse(R"({"newLevel": 5, "category": "xp", "prizes": [{"t": "inv", "n": "sc", "q": 1}],
                                            "levelrewards": {"xp": {"last_awarded_level": 5}}})"));
  // This message and the next pass their payload as text and carry no levels, so the status stays
  // at 5.
  levels->Async("Level-Up", R"({"newLevel": 4, "category": "xp"})");
  levels->Async("level-up", R"({"newLevel": 1, "category": "chase"})");
  levels->Async("level-up", "no news");
  // One call for each valid level-up. "no news" does not parse to a table and causes none.
  EXPECT_THAT(heard, testing::ElementsAre(5, 5, 5));
  // The queue now holds 1 for "chase", then 4 and 5 for "xp". Level 4 comes out first although it
  // arrived later, then 5 with its prize, and the "chase" entry is never returned for "xp".
  EXPECT_EQ(levels->GetNextLevelUp("xp")->NewLevel, 4);
  EXPECT_EQ(levels->GetNextLevelUp("xp")->Rewards.size(), 1u);
  EXPECT_FALSE(levels->GetNextLevelUp("xp"));
}

TEST_F(LevelRewardsTest, LevelUpsBelongToTheirPlayer) {
  levels->Async("level-up", R"({"newLevel": 1, "category": "chase"})");
  // With another user and no levels in the login data, a level of 0 can only come from the reset
  // in Connect.
  uid = 8;
  loginData = Json::Table();
  Hub::Instance()->Logout();
  world.RunFrames(2);
  Login();
  EXPECT_EQ(levels->Level, 0);
  EXPECT_FALSE(levels->GetNextLevelUp("chase")) << "level-ups of the previous player must be gone";
}

}  // namespace
}  // namespace Hux::Zentro
