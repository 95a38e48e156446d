/*
 * Checks the commands for slots and unlocks against a small set of rules, by the error text they
 * give and by what they leave in the inventory, the currency and the slots. The fixture supplies
 * the rules as a member and the player through the login data. The steps within a test build on
 * each other, so their order matters: each one starts from the counts and slots that the previous
 * ones left.
 */
#include "client/session/commands/PlayerCommands.h"

#include <gmock/gmock.h>

#include "client/region/HomeBaseTest.h"
#include "client/session/commands/CommandErrorForTest.h"

namespace Zindle::Player {
namespace {

using testing::HasSubstr;

// A player with two free slots for temporary items, and one that can be bought.
struct PlayerCommandsTest : HomeBaseTest {
  void SetUp() override {
    // The login data has to be complete before Login reads it. buffs_set defines the buffs that
    // exist, and "haste" needs no more than an empty entry to be known.
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
        "bld_buff_unlock": {"valueType": "abs", "value": 1, "hasDuration": false},
        "bld_hc_buff_unlock": {"valueType": "abs", "value": 1, "hasDuration": false}, "haste": {}}})"));
    // The number of slots is the buff's value times its count "c": 1 x 2 gives the two free slots,
    // and the entry without "c" gives the single slot for sale.
    loginData.Set("buffs", Hux::JSON::Parse(R"({"activeBuffs": [{"id": "bld_buff_unlock", "c": 2},
                                                                 {"id": "bld_hc_buff_unlock"}]})"));
    loginData.Set("inventory", Hux::JSON::Parse(R"({"wood": 50, "potion": 3, "brew": 1, "hour": 1})"));
    Login();
  }
  static int Count(const char* item) { return LocalPlayerUtils::GetInventoryCount(item); }
  static const ConsumableBuffData& Slots() { return LocalPlayerUtils::ActiveConsumableBuffs(); }

  // Apart from the potion, each item fails in its own way as a temporary item: wood has no entry
  // among the consumables, the hour has no buff tag, and the brew's buff is missing from
  // buffs_set.
  const DataForTest potions{
      {"Items.json", R"({"wood": {"id": "wood", "type": 1, "rarity": 1, "calculatedValue": 2},
                         "potion": {"id": "potion", "type": 5, "rarity": 1, "calculatedValue": 20},
                         "brew": {"id": "brew", "type": 5, "rarity": 1}, "hour": {"id": "hour", "type": 5}})"},
      {"Consumables.json", R"({
        "potion": {"id": "potion", "tags": "buff", "duration": 60, "buffs": [{"type": "buff", "data": "haste"}]},
        "brew": {"id": "brew", "tags": "buff", "duration": 60, "buffs": [{"type": "buff", "data": "unheard"}]},
        "hour": {"id": "hour"}})"},
      {"Unlocks.json", R"({
        "gate": {"id": "gate"},
        "dock": {"id": "dock", "preReqId": "gate", "spends": [{"type": "inv", "data": "wood", "quantity": 45}],
                 "autoUpgrade": "grove_01", "tehlani_unlockedRedeemers": [{"type": "inv", "data": "hour", "quantity": 2}]},
        "pier": {"id": "pier", "preReqId": "bay"}})"},
      {"BuildingConfigs.json", R"({
        "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "BuildingClass": "commons"},
        "grove_01": {"id": "grove_01", "Level": 1, "BuildingType": "Grove", "BuildingClass": "harvester",
                     "duration": 600, "UpgradesTo": "grove_02"},
        "grove_02": {"id": "grove_02", "Level": 2, "BuildingType": "Grove", "BuildingClass": "harvester"}})"},
      {"rush_costs.json", R"({"FreeRushSecondsBuilding": 3600})"},
      {"escalating_costs.json", "{}"},
      {"global_values.json", R"({"BuffActivatorPaidSlotCost": [50, 100], "BuffActivatorPaidSlotDuration": 600})"}};
};

TEST_F(PlayerCommandsTest, TemporaryItemsFillSlots) {
  const auto use = [&](const char* item, int slot, bool isHcSlot, bool needsBuy = false) {
    return QueueAndGetError<ActivateBuffInSlot>(item, "b1", needsBuy, slot, isHcSlot);
  };
  // The player owns each of these items, so the errors come from the rules for slots and not from
  // the inventory check before them.
  EXPECT_THAT(use("wood", 0, false), HasSubstr("Unable to find ConsumableConfigData"));
  EXPECT_THAT(use("hour", 0, false), HasSubstr("not tagged as a buff"));
  EXPECT_THAT(use("brew", 0, false), HasSubstr("'unheard' == null"));
  // Slots count from 0, so with two free slots the index 2 is the first one out of range.
  EXPECT_THAT(use("potion", 2, false), HasSubstr("not unlocked yet"));
  EXPECT_THAT(use("potion", 0, true), HasSubstr("expecting free slot"));
  // None of the refused attempts may have spent a potion or filled a slot.
  EXPECT_EQ(Count("potion"), 3);
  EXPECT_TRUE(Slots().free.empty());

  EXPECT_EQ(use("potion", 1, false), "");
  EXPECT_THAT(use("potion", 1, false), HasSubstr("not available"));
  EXPECT_EQ(use("potion", 0, false, true), "") << "buying and using an item in one step must work";
  // One potion of 3 went into slot 1. The one for slot 0 was bought and used at once, so it lowers
  // hc but not this count.
  EXPECT_EQ(Count("potion"), 2);
  EXPECT_EQ(LocalPlayerUtils::hc(), 79);
  // Both free slots are full now, so a paid slot is the right kind to ask for, but none has been
  // bought yet.
  EXPECT_THAT(use("potion", 0, true), HasSubstr("could not find hc slot 0"));

  EXPECT_THAT(QueueAndGetError<BuyActiveBuffSlot>("b1", 0, 49), HasSubstr("= 50, instead = 49"));
  EXPECT_EQ(QueueAndGetError<BuyActiveBuffSlot>("b1", 0, 50), "");
  // 79 less the 50 for the slot; the refused offer of 49 cost nothing.
  EXPECT_EQ(LocalPlayerUtils::hc(), 29);
  EXPECT_THAT(use("potion", 0, false), HasSubstr("expecting paid slot"));
  EXPECT_EQ(use("potion", 0, true), "");
  EXPECT_THAT(use("potion", 0, true), HasSubstr("non-expired"));
  EXPECT_EQ(Slots().hc[0].id, "potion");
  EXPECT_EQ(Count("potion"), 1);
}

TEST_F(PlayerCommandsTest, UnlocksHappenOnceAndUpgradeTheirBuilding) {
  // This text appears when CanUnlock fails. The message about costs reads "requirements and costs
  // not fulfilled" and wouldn't match, so buying the missing ingredients evidently doesn't get
  // round a requirement.
  EXPECT_THAT(QueueAndGetError<DoUnlock>("pier", true), HasSubstr("requirements not fulfilled"));
  EXPECT_THAT(QueueAndGetError<DoUnlock>("gate", true), HasSubstr("requirements not fulfilled"));
  LocalPlayerUtils::DoUnlock("dock", "", /*buyMissing=*/false);
  EXPECT_TRUE(LocalPlayerUtils::IsUnlocked("dock"));
  // 50 wood less the 45 that the dock costs, and below it 1 hour plus the 2 that the dock gives.
  EXPECT_EQ(Count("wood"), 5);
  EXPECT_EQ(Count("hour"), 3);
  // The empty entityId made DoUnlock find the grove by its config grove_01. Its upgrade takes 600
  // seconds, less than the 3600 that can be rushed for free, so it can be finalized at once.
  EXPECT_EQ(At("grove")->buildingConfigId, "grove_02");
  LocalPlayerUtils::DoUnlock("dock", "", /*buyMissing=*/false);  // is refused
  EXPECT_EQ(Count("wood"), 5);
}

TEST_F(PlayerCommandsTest, UnlocksDoNotNeedAnUpgradableBuilding) {
  // hall_01 has no UpgradesTo, so the upgrade that follows the unlock can't start. That must
  // neither throw nor take the unlock back.
  EXPECT_NO_THROW(LocalPlayerUtils::DoUnlock("dock", "hall", /*buyMissing=*/false));
  EXPECT_TRUE(LocalPlayerUtils::IsUnlocked("dock"));
}

}  // namespace
}  // namespace Zindle::Player
