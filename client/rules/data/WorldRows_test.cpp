/*
 * Checks values that rows derive from their fields: a consumable's methods, a challenge's text
 * keys and a combat's durations.
 */
#include <gtest/gtest.h>

#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/sdk/hub/Config.h"
#include "engine/core/Class.h"

TEST(ConsumableConfigData, ListsItsMethods) {
  const auto row = engine::ReadRecordText<ConsumableConfigData>(R"({"methods": "speed_a|b||c"})");
  // The doubled bar yields an empty third method, which is why Contains("") holds.
  EXPECT_EQ(row.Methods(), (std::vector<std::string_view>{"speed_a", "b", "", "c"}));
  EXPECT_TRUE(row.Contains("b"));
  EXPECT_TRUE(row.Contains(""));
  // Contains compares whole methods, whereas GetMethodWithToken finds "speed_a" by a piece of it.
  EXPECT_FALSE(row.Contains("speed"));
  EXPECT_EQ(row.GetMethodWithToken("speed"), "speed_a");
  EXPECT_EQ(row.GetMethodWithToken("x"), "");
  const std::string_view some[] = {"x", "c"};
  EXPECT_TRUE(row.Intersects(some));
  EXPECT_FALSE(row.Intersects(std::span(some, 1)));
}

TEST(ChallengesConfig, PrefersTheTextsOfTheFaction) {
  LocalizerForTest localizer("Kovant");
  ChallengesConfig challenge;
  challenge.id = "ab";
  EXPECT_EQ(challenge.Name(), "ID_CHALLENGE_AB_NAME");
  // The faction's key is used only once the localizer knows it; until then the plain key serves.
  localizer.keys = {"ID_CHALLENGE_AB_NAME_KOVANT"};
  EXPECT_EQ(challenge.Name(), "ID_CHALLENGE_AB_NAME_KOVANT");
  // Indexes count from 0 but keys from 1.
  EXPECT_EQ(challenge.GetTagName(0), "ID_CHALLENGE_AB_TAG_NAME_1");
  EXPECT_EQ(challenge.GetSubCategoryName(0, 1), "ID_CHALLENGE_AB_SUB_NAME_1_2");
}

TEST(CombatStateConfig, DurationIsTheSumOfItsPhases) {
  CombatStateConfig config;
  config.PreviewSeconds = 10;
  config.Combat1Seconds = 60;
  config.Combat2Seconds = 60;
  config.OvertimeSeconds = 30;
  EXPECT_EQ(config.TotalDurationSeconds(), 160);
  // Only the two combat phases count, 60 + 60, without preview and overtime.
  EXPECT_EQ(config.CombatDurationSeconds(), 120);
}
