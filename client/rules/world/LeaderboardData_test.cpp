/*
 * Checks stored and passive points, the choice of a winner and the JSON form of a leaderboard.
 * Each test builds its own board and passes the time in by hand, so the results don't depend on a
 * clock.
 */
#include "client/rules/world/LeaderboardData.h"

#include <gtest/gtest.h>

#include "engine/core/Class.h"

namespace WorldShared {
namespace {

constexpr auto kTehlani = EntityFaction::Tehlani;
constexpr auto kKovant = EntityFaction::Kovant;

TEST(LeaderboardTest, PointsGrowEveryMinuteAndSurviveRateChanges) {
  LeaderboardData board("l1", "c1", eLeaderboardState::Contested);
  EXPECT_EQ(board.AddPoints(7, kTehlani, 100), 7);
  // The points go to 8, but the id returned is that of the first entry.
  EXPECT_EQ(board.AddPoints(8, kKovant, 5), 7);
  board.SetPassivePointRate(7, kTehlani, 30, 10'000);
  // 30 per minute for 90 s adds 45 to the 100.
  EXPECT_EQ(board.GetCurrentPoints(7, 100'000), 145);
  board.SetPassivePointRate(7, kTehlani, 1, 100'000);
  // Setting the rate again at the same moment must add nothing, as no time has passed.
  board.SetPassivePointRate(7, kTehlani, 1, 100'000);
  // 59.999 s at 1 per minute is just under a whole point, and the fraction is cut off.
  EXPECT_EQ(board.GetCurrentPoints(7, 159'999), 145);
  EXPECT_EQ(board.GetCurrentPoints(7, 160'000), 146);
  EXPECT_EQ(board.GetCurrentPoints(9, 160'000), 0);
  EXPECT_EQ(board.GetPassivePointRate(7, kTehlani), 1);
  EXPECT_THROW(board.AddPoints(0, kTehlani, 1), std::runtime_error);
  // Neither the query for 9 nor the rejected id 0 has added an entry.
  EXPECT_EQ(board.scores.size(), 2u);
}

TEST(LeaderboardTest, FirstOfEqualAlliancesWins) {
  LeaderboardData board;
  board.CalculateWinner(0);
  EXPECT_EQ(board.owner, 0);
  board.GetScoreData(7, kTehlani);
  board.GetScoreData(8, kKovant);
  board.CalculateWinner(0);
  EXPECT_EQ(board.owner, 7);
  EXPECT_EQ(board.state, eLeaderboardState::Inactive);
  board.AddPoints(8, kKovant, 5);
  board.AddPoints(7, kTehlani, 5);
  board.SetPassivePointRate(8, kKovant, 60, 0);
  board.CalculateWinner(0);
  EXPECT_EQ(board.owner, 7);
  // 60 per minute for 1 s gives alliance 8 a sixth point, against 5 for alliance 7.
  board.CalculateWinner(1000);
  EXPECT_EQ(board.owner, 8);
  EXPECT_EQ(board.faction(), kKovant);
  EXPECT_EQ(board.state, eLeaderboardState::Claimed);

  // The winner's faction is sent, but ignored when received.
  const engine::Json message = engine::WriteRecord(board);
  EXPECT_EQ(message["faction"].ToText(), "2");
  const auto received = engine::ReadRecord<LeaderboardData>(message);
  EXPECT_EQ(received.owner, 8);
  EXPECT_EQ(received.scores[1].pointsPerMinute, 60);
  EXPECT_EQ(received.faction(), EntityFaction::Neutral);

  board.lid = "l1";
  board.Reset();
  EXPECT_TRUE(board.scores.empty());
  EXPECT_EQ(board.lid, "l1");
  EXPECT_EQ(board.faction(), EntityFaction::Neutral);
}

}  // namespace
}  // namespace WorldShared
