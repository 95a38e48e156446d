/*
 * These tests queue army commands for a player with one commander and small stocks, then compare
 * the error text, the stocks and the commander or unit. An empty error means only that nothing was
 * thrown: a command that returned false looks the same, so the tests check the player's data as
 * well. The rules and the login data are chosen together, so changing a price or a stock shifts
 * the expected numbers.
 */
#include "client/session/commands/ArmyCommands.h"

#include <gmock/gmock.h>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/session/commands/CommandErrorForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"

namespace Zindle {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct ArmyCommandsTest : PlayerTest {
  void SetUp() override {
    // The only deck holds two bows and an empty third slot. Level 3 lies between the unlock levels
    // of the two talents, 2 and 9.
    loginData.Set("commanders", Hux::JSON::Parse(R"([{"_id": "c1", "commanderId": "scout", "level": 3, "health": 0.5,
        "talentRanks": {"aim": 1}, "decks": [["bow", "bow", ""]]}])"));
    // The 50 "sc" pay for either new unit at 30, but not for both.
    loginData.Set("inventory",
                  Hux::JSON::Parse(R"({"sc": 50, "shrd_bow": 30, "shrd_pike": 5, "shrd_axe": 5, "rest": 1})"));
    // Comes last, because the login delivers the data set above.
    Login();
  }
  static int Count(const char* item) { return LocalPlayerUtils::GetInventoryCount(item); }
  // Refers to the player's own data, so tests can also use it to change the commander.
  static CommanderData& Scout() { return *LocalPlayerUtils::GetCommanderById("scout"); }

  // As a member it is set up before SetUp runs, so these rules are in place at login.
  const DataForTest army{
      {"Items.json", R"({"sc": {"id": "sc"}, "shrd_bow": {"id": "shrd_bow"}, "shrd_pike": {"id": "shrd_pike"},
                         "shrd_axe": {"id": "shrd_axe"}, "rest": {"id": "rest", "calculatedValue": 7}})"},
      {"UnitConfigs.json", R"({"bow": {"id": "bow", "rating": "1"}, "pike": {"id": "pike", "rating": "1"},
                               "axe": {"id": "axe", "rating": "1"}})"},
      {"UnitRating.json", R"({"1": {"id": "1", "maxInArmy": 2, "maxAllArmies": 100}})"},
      {"UnitRankConfigs.json", R"({
        "bow_lv3": {"id": "bow_lv3", "unitId": "bow", "upgradeCosts": [{"t": "inv", "n": "shrd_bow", "q": 20},
                                                                  {"t": "inv", "n": "sc", "q": 10}]},
        "bow_lv4": {"id": "bow_lv4", "unitId": "bow", "upgradeCosts": [{"t": "inv", "n": "shrd_bow", "q": 20}]},
        "pike_lv1": {"id": "pike_lv1", "unitId": "pike", "upgradeCosts": [{"t": "inv", "n": "shrd_pike", "q": 5},
                                                                    {"t": "inv", "n": "sc", "q": 30}]},
        "axe_lv1": {"id": "axe_lv1", "unitId": "axe", "upgradeCosts": [{"t": "inv", "n": "shrd_axe", "q": 5},
                                                                    {"t": "inv", "n": "sc", "q": 30}]}})"},
      {"Commanders.json", R"({"scout": {"id": "scout", "talents": [{"talentId": "aim", "unlockLevel": 2},
                                                                   {"talentId": "late", "unlockLevel": 9}]}})"},
      {"CommanderTalents.json", R"({
        "aim_1": {"id": "aim_1", "talentId": "aim", "rank": 1, "costs": [{"t": "inv", "n": "sc", "q": 40}]},
        "aim_2": {"id": "aim_2", "talentId": "aim", "rank": 2, "reqCmdrLvl": 5, "costs": [{"t": "inv", "n": "sc", "q": 1}]}})"},
      {"escalating_costs.json", "{}"}};
};

TEST_F(ArmyCommandsTest, SlotAcceptsOnlyFittingUnits) {
  const auto put = [&](int slot, const char* unit) {
    return QueueAndGetError<Army::ReplaceSlotContent>("scout", "0", slot, unit);
  };
  // The deck has slots 0 to 2, so 3 is the first index out of range.
  EXPECT_EQ(put(3, "pike"), "ReplaceSlotContent(), desync - slot index out of bounds=3");
  EXPECT_EQ(put(2, ""), "ReplaceSlotContent(), desync - bad param value, unitId is null or empty=");
  // Two bows are already in the deck, and their rating allows two in an army.
  EXPECT_EQ(put(2, "bow"), "ReplaceSlotContent(), desync - could not transfer bow to slot. Reasion=MaxUniqueUnits");
  EXPECT_EQ(put(2, "pike"), "");
  EXPECT_THAT(Scout().decks[0], ElementsAre("bow", "bow", "pike"));
  EXPECT_EQ(QueueAndGetError<Army::SetDeckName>("0", "mine"), "SetDeckName not supported");
}

TEST_F(ArmyCommandsTest, ATalentIsPaidForOnce) {
  // `rank` is the rank that the screen showed at the tap, not the one wanted.
  const auto raise = [&](const char* talent, int rank) {
    return QueueAndGetError<Commander::UpgradeCommanderTalent>("scout", talent, false, rank);
  };
  EXPECT_EQ(raise("late", 1), "commander level=3 too low for skill unlock=9");
  EXPECT_EQ(raise("aim", 1), "");
  EXPECT_EQ(raise("aim", 1), "") << "a second tap must neither fail nor cost anything";
  // The level needed to leave rank 2 is in the row of rank 2, which asks for 5.
  EXPECT_EQ(raise("aim", 2), "commander level=3 too low for talent reqCmdrLvl=5");
  EXPECT_EQ(Scout().talentRanks.At("aim"), 2);
  // 50 - 40: the step from rank 1 was paid once, at the price in row 1.
  EXPECT_EQ(Count("sc"), 10);
}

TEST_F(ArmyCommandsTest, ItemsAreUsedOnlyOnRecoveringCommanders) {
  // No error, because the command returns false for a commander who isn't recovering; the next
  // line shows that nothing happened.
  EXPECT_EQ(QueueAndGetError<Commander::FinishRecovery>("scout"), "");
  EXPECT_EQ(Scout().health, 0.5F) << "a commander who is not recovering must not be healed";
  EXPECT_EQ(QueueAndGetError<Commander::UseItemOnRecoveringCommander>(Scout(), "rest", false), "");
  EXPECT_EQ(Count("rest"), 1) << "no item may be used up on a commander who is not recovering";
  // An end one minute ahead makes the commander count as recovering for the rest of the test.
  Scout().recoveryEndTS = Hux::Time::NowMS() + 60'000;
  // Buys the item with "hc", so the one in the inventory remains.
  EXPECT_EQ(QueueAndGetError<Commander::UseItemOnRecoveringCommander>(Scout(), "rest", true), "");
  EXPECT_EQ(Count("rest"), 1);
  EXPECT_EQ(LocalPlayerUtils::hc(), 92);
  // Uses up the only item. The recovery still runs afterwards, so the next attempt gets as far as
  // the payment and fails there.
  EXPECT_EQ(QueueAndGetError<Commander::UseItemOnRecoveringCommander>(Scout(), "rest", false), "");
  EXPECT_THAT(QueueAndGetError<Commander::UseItemOnRecoveringCommander>(Scout(), "rest", false),
              HasSubstr("VerifySpend failed"));
  // The command holds the same commander object that Scout() returns, so the healing is visible at
  // once.
  EXPECT_EQ(QueueAndGetError<Commander::HealCommander>(LocalPlayerUtils::GetCommanderById("scout"), 0, 0.5F, 3, false),
            "");
  EXPECT_EQ(Scout().health, 1);
}

TEST_F(ArmyCommandsTest, UnitRankRisesByOneAndIsPaidFor) {
  // The bow starts at rank 2, so 3 is the only destination accepted.
  EXPECT_THAT(QueueAndGetError<Unit::UpgradeUnitRank>("bow", 4, false), HasSubstr("cannot go from 2 to 4"));
  EXPECT_EQ(QueueAndGetError<Unit::UpgradeUnitRank>("bow", 3, false), "");
  EXPECT_THAT(QueueAndGetError<Unit::UpgradeUnitRank>("bow", 3, false), HasSubstr("cannot go from 3 to 3"));
  // Rank 4 costs 20 shards, but the step to 3 left 30 - 20 = 10. The refusal must change neither
  // the rank nor the shards.
  EXPECT_THAT(QueueAndGetError<Unit::UpgradeUnitRank>("bow", 4, false), HasSubstr("VerifySpend failed"));
  EXPECT_EQ(LocalUnitUtils::GetUnitRank("bow"), 3);
  EXPECT_EQ(Count("shrd_bow"), 10);
}

TEST_F(ArmyCommandsTest, UnitsAreUnlockedTogetherOrNotAtAll) {
  // Each unit costs 30 "sc", together 60 of the 50 in stock. The shards suffice for both, so only
  // the sum can cause the refusal.
  EXPECT_THAT(QueueAndGetError<Unit::UnlockUnits>(std::vector<std::string>{"pike", "axe"}, false),
              HasSubstr("VerifySpend failed"))
      << "two units that can only be paid for one at a time must both be refused";
  EXPECT_FALSE(LocalUnitUtils::GetUnitData("pike"));
  EXPECT_EQ(Count("sc"), 50);
  // Pike shards appear twice, the bow is already owned and "sc" belongs to no unit, so only the
  // pike may be unlocked, and only once.
  const std::vector<Hux::Zentro::RedeemerItem> awarded = {
      {"inv", "shrd_pike", 2}, {"inv", "shrd_pike", 1}, {"inv", "shrd_bow", 9}, {"inv", "sc", 5}};
  EXPECT_THAT(LocalUnitUtils::UnlockUnitsAwarded(awarded), ElementsAre("pike"));
  EXPECT_EQ(LocalUnitUtils::GetUnitRank("pike"), 1);
  // 50 - 30. The 5 "sc" in the list aren't added by this call, which only reads the awards to
  // choose units.
  EXPECT_EQ(Count("sc"), 20);
  // The pike's 5 shards are spent by now, so a second charge would fail with an error.
  EXPECT_EQ(QueueAndGetError<Unit::UnlockUnits>(std::vector<std::string>{"pike"}, false), "");
  EXPECT_EQ(Count("sc"), 20) << "unlocking a unit again must cost nothing";
}

}  // namespace
}  // namespace Zindle
