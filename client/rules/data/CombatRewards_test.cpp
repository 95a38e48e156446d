/*
 * Checks how rewards are chosen and scaled, and how donation limits are added up. The first test
 * passes its records directly to the code. The other two also cover functions that take no balance
 * data as an argument, so they build a GameData and keep a Use object alive during those calls.
 * Rewards are mostly compared as text, which shows their order and quantities together.
 */
#include "client/rules/data/CombatRewards.h"

#include <gtest/gtest.h>

#include "client/rules/data/BalanceData.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/rules/data/DonationUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/WorldRules.h"
#include "engine/core/Class.h"

using engine::ReadRecordText;

namespace {

std::string RewardText(const CombatRewards::Redeemers& redeems) { return RedeemerObject::ToRedeemerString(redeems); }

}  // namespace

TEST(CombatRewards, MatchTagsOfBattle) {
  const auto info = ReadRecordText<CombatRewards::Info>(R"({"RewardCollections": [
    {"CombatTags": ["A"], "GateTower": {"10": [{"data": "ten"}], "1": [{"data": "one"}], "5": [{"data": "five"}]}},
    {"CombatTags": ["A", "B"], "Rewards": [
      {"MinArmyPower": 0, "MaxArmyPower": 100, "Redeemers": [{"data": "weak"}]},
      {"MinArmyPower": 50, "MaxArmyPower": 200, "Redeemers": [{"data": "strong"}]}]},
    {"CombatTags": [], "UseMyArmyPower": true, "AllianceRewards": [
      {"MinArmyPower": 7, "MaxArmyPower": 7, "Redeemers": [{"data": "ally"}]}]}]})");
  // The second collection also needs B and is left out; the one without tags always matches.
  EXPECT_EQ(info.GetRewardSet({"A", "C"}).collections.size(), 2u);
  const CombatRewards::RewardSet set = info.GetRewardSet({"A", "B", "C"});
  ASSERT_EQ(set.collections.size(), 3u);

  const auto forPower = [&](int ownPower, int enemyPower) {
    CombatRewards::Redeemers redeems;
    set.AddRedeemers(redeems, ownPower, enemyPower);
    set.AddRedeemersForAlliance(redeems, ownPower, enemyPower);
    return RewardText(redeems);
  };
  // An enemy power of 75 lies in both ranges, and the first one listed wins. The alliance range
  // looks at the own power instead, and 0 is outside 7 to 7.
  EXPECT_EQ(forPower(0, 75), "redeemer[:weak:0]");
  EXPECT_EQ(forPower(7, 200), "redeemer[:strong:0],redeemer[:ally:0]");
  EXPECT_EQ(forPower(0, 201), "");

  // The minimum levels are given as 10, 1, 5 but are looked up in numeric order. Level 0 grants
  // nothing, whereas -1 gets the lowest entry.
  for (const auto& [level, reward] :
       {std::pair(0, ""), {-1, "one"}, {1, "one"}, {7, "five"}, {10, "ten"}, {12, "ten"}}) {
    CombatRewards::Redeemers redeems;
    set.AddRedeemersForDestroyedGateTower(redeems, level);
    EXPECT_EQ(redeems.empty() ? "" : redeems[0].data, reward) << level;
  }
}

TEST(CombatRewards, ScaleWithRatioOfArmyPowers) {
  auto balance = std::make_shared<BalanceData>();
  balance->commanderRewards = std::make_shared<CommanderRewards::Info>(ReadRecordText<CommanderRewards::Info>(R"({
    "CombatLoot": {"Multipliers": {"sc": {"Data": [
      {"ArmyPowerRatio": 1.5, "Value": 1.25}, {"ArmyPowerRatio": 2.0, "Value": 1.5},
      {"ArmyPowerRatio": 0.5, "Value": 0.3}, {"ArmyPowerRatio": 0.8, "Value": 0.9}]}}}})"));
  const CommanderRewards::CombatLoot& loot = balance->commanderRewards->CombatLoot;
  // Above 1 a ratio must exceed the threshold, so 2.0 still gets the value for 1.5. Below 1 it
  // must fall under it: 0.7 is under 0.8 but not under 0.5. Between 0.8 and 1.5 the result is 1,
  // not the fallback of 7, which is for data without multipliers.
  const std::pair<float, float> multipliers[] = {{1.7f, 1.25f}, {2.0f, 1.25f}, {3.0f, 1.5f}, {0.7f, 0.9f},
                                                 {0.4f, 0.3f},  {1.0f, 1.0f},  {1.2f, 1.0f}};
  for (const auto& [ratio, value] : multipliers) EXPECT_EQ(loot.GetMultiplier("sc", ratio, 7), value) << ratio;
  EXPECT_EQ(loot.GetMultiplier("xp", 3, 7), 7);

  const GameData data(std::make_shared<Rules>(), std::make_shared<WorldRules>(), balance);
  const GameData::Use use(data);
  const CombatRewards::Redeemers redeems = {{"inv", "sc", 10, {}, "gate"}, {"inv", "sc", 3}, {"res", "xp", 3}};
  const auto clamped = [&](int ownPower, int enemyPower) {
    return RewardText(CombatRewards::RewardSet::GetClampedRewards(redeems, ownPower, enemyPower));
  };
  // The ratio 1.7 gives 1.25, so 10 becomes 12.5 and then 12, and 3 becomes 3.75 and then 3.
  // Entries with the same data are rounded separately, not merged first.
  EXPECT_EQ(clamped(170, 100), "redeemer[inv:sc:12],redeemer[inv:sc:3],redeemer[res:xp:3]");
  EXPECT_EQ(clamped(40, 100), "redeemer[inv:sc:3],redeemer[res:xp:3]");
  // The division is done in floats, so an enemy power of 0 gives an infinite ratio and thus the
  // highest multiplier, 1.5.
  EXPECT_EQ(clamped(1, 0), "redeemer[inv:sc:15],redeemer[inv:sc:4],redeemer[res:xp:3]");
}

TEST(DonationUtils, AddsUpLimitsOfItemAttributes) {
  const auto caps = ReadRecordText<Table<std::int32_t>>(R"({"P": 5, "Q": 2, "default": 3})");
  Item item;
  EXPECT_EQ(DonationUtils::GetPersonalDonationCap(item, caps), 3);
  item.attributes = {"P", "Q", "R"};
  // P and Q add up to 5 + 2. R is not in the table and adds nothing; the default of 3 is only used
  // if no attribute counts, as for the item without attributes above.
  EXPECT_EQ(DonationUtils::GetPersonalDonationCap(item, caps), 7);
  EXPECT_EQ(DonationUtils::GetPersonalDonationCap(item, {}), 1);

  auto balance = std::make_shared<BalanceData>();
  balance->global_values = std::make_shared<GlobalValues::Info>();
  balance->global_values->DonationSendCount = caps;
  auto worldRules = std::make_shared<WorldRules>();
  worldRules->Items.Add("wood", item);
  const GameData data(std::make_shared<Rules>(), worldRules, balance);
  const GameData::Use use(data);
  EXPECT_EQ(DonationUtils::GetPersonalDonationSendCap("wood"), 7);
  // An item that the world rules don't contain gets the default limit.
  EXPECT_EQ(DonationUtils::GetPersonalDonationSendCap("stone"), 3);
  // Only the table for sending was filled, so the limit for requests is 1, as with the empty table
  // above.
  EXPECT_EQ(DonationUtils::GetPersonalDonationRequestCap("wood"), 1);
}
