/*
 * Checks the player lookups, the JSON form of results and the reading of outcome events. Battles
 * are built from short JSON records, and a field that a record leaves out keeps its default, such
 * as side 0. Expected players are compared by address, so the lookups must return elements of
 * Players and not copies.
 */
#include "client/rules/data/CombatInstanceData.h"

#include <gtest/gtest.h>

#include "engine/core/Class.h"

TEST(CombatInstanceData, FindsThePlayerAndTheOpponent) {
  const auto battle = [](const char* uids) {
    CombatInstanceData data;
    data.Players = engine::ReadRecordText<std::vector<CombatInstanceData::Player>>(uids);
    return data;
  };
  const CombatInstanceData computer = battle(R"([{"Uid": 7}, {"Uid": 1}])");
  EXPECT_EQ(computer.GetOpponent(7), &computer.Players[1]);
  EXPECT_EQ(computer.GetPlayerByUid(7), &computer.Players[0]);
  EXPECT_EQ(computer.GetPlayerByUid(8), nullptr);
  EXPECT_EQ(battle(R"([{"Uid": 0}, {"Uid": 7}])").GetOpponent(7), nullptr);

  const CombatInstanceData teams = battle(R"([{"Uid": 7, "Side": 0}, {"Uid": 8, "Side": 1}, {"Uid": 9, "Side": 0},
                                              {"Uid": 10, "Side": 1}, {"Uid": 0, "Side": 3}])");
  EXPECT_TRUE(teams.IsBetweenTeams());
  EXPECT_EQ(teams.GetOpponent(9), &teams.Players[1]) << "a teammate must not be taken for the opponent";
  EXPECT_EQ(teams.GetOpponent(8), &teams.Players[0]);
  // Three fighters make this a team battle, but all have side 0. The search for another side finds
  // nobody, and the first other player is returned.
  const CombatInstanceData noSides = battle(R"([{"Uid": 7}, {"Uid": 8}, {"Uid": 9}])");
  EXPECT_EQ(noSides.GetOpponent(7), &noSides.Players[1]);

  for (const std::int64_t uid : {0, 1, -5}) EXPECT_FALSE(CombatInstanceData::IsPlayer(uid)) << uid;
  // This uid needs more than 32 bits; cut down to 32, it would become 0 and no longer count as a
  // player.
  EXPECT_TRUE(CombatInstanceData::IsPlayer(std::int64_t{1} << 40));
}

// The backend distinguishes null from an empty string, and expects enumerators as numbers.
TEST(CombatInstanceData, ResultsAreWrittenWithNullsAndNumbers) {
  CombatParticipantResultData result;
  result.outcome = CombatOutcome::Defeat;
  result.armyResult.uid = 7;
  result.armyResult.persistentBuildingsLost = {3, 4};
  const engine::Json table = result.ToHashtable();
  EXPECT_EQ(table["outcome"].ToText(), "1");
  // One entry for each field that describe lists, including those left at their defaults, so a new
  // field there changes this number.
  EXPECT_EQ(table["armyResult"].Size(), 17u);
  EXPECT_TRUE(table["armyResult"]["healthBackId"].IsNull());
  EXPECT_EQ(table["armyResult"]["persistentBuildingsLost"].ToText(), "[3,4]");
  EXPECT_EQ(table["armyResult"]["autoDefeated"].ToText(), "false");
}

TEST(CombatInstanceData, RewardsOfOutcomeAreOptional) {
  const auto plain = engine::ReadRecordText<CombatOutcomeEvent>(R"({"battleKnobId": "b", "outcome": 2})");
  EXPECT_FALSE(plain.rewardsData);
  EXPECT_EQ(plain.outcome, CombatOutcome::Tie);
  const auto paid = engine::ReadRecordText<CombatOutcomeEvent>(
      R"({"rewardsData": {"rewards": [{"type": "inv", "data": "rope", "quantity": 2}]}})");
  EXPECT_EQ(paid.rewardsData->rewards.at(0).quantity, 2);
}
