/*
 * Supplies a small, closed set of game rules and a matching login for tests about the home base.
 * The rules are members, so they are in place before the constructor's body runs and last as long
 * as the test. The constructor only fills loginData; a derived test must call Login before At can
 * find a building. Prices, durations and stock are tuned to each other, so changing one number can
 * turn an affordable upgrade into a refused one and break expectations in the tests that derive
 * from this class.
 */
#pragma once

#include <memory>

#include "client/region/BaseManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"

// For tests: a player whose town has a hall and a grove that gives wood, and who could build a mill.
class HomeBaseTest : public PlayerTest {
 protected:
  // The grove's lastHarvestTime of 0 means that its harvest has been growing since the epoch. A
  // test that needs an empty grove sets a recent time after Login.
  HomeBaseTest() {
    loginData.Set("bases", Hux::JSON::Parse(R"([{"baseId": "b1", "uid": 7, "buildingData": [
        {"entityId": "hall", "buildingConfigId": "hall_01", "level": 1, "pos": {"px": 10, "py": 10}},
        {"entityId": "grove", "buildingConfigId": "grove_01", "level": 1, "pos": {"px": 2, "py": 2},
         "harvestData": {"uncollected": 0, "lastHarvestTime": 0}}]}])"));
    // 50 wood pays for the hall's upgrade (30) or the mill (20), and exactly for both together. It
    // falls short of the grove's upgrade (60), and by a single unit of the vault and the crypt (51
    // each).
    loginData.Set("inventory", Hux::JSON::Parse(R"({"sc": 50, "wood": 50, "hour": 2})"));
  }
  // Looks the building up in the current home base on each call, so it also finds buildings that a
  // baseUpdated message has just delivered. Call it only after Login, with the id of a building
  // that the base has.
  static std::shared_ptr<BuildingData> At(const char* entityId) {
    return LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(entityId);
  }

  const LocalizerForTest localizer;
  // Rows at level 0 stand for buildings not yet built: constructing the mill means upgrading
  // mill_00 to mill_01. The hall and the grove can each be upgraded once, as their level 2 rows
  // have no UpgradesTo. The vault and the crypt fail on more than price: one wants player level
  // 99, the other a hall at level 2 while the player's is at level 1. The grove makes one wood per
  // 10 seconds, so its basket of 40 is full after 400. The hall's 5400 seconds lie well above the
  // free limit of 300.
  const DataForTest townRules{
      {"Items.json", R"({
        "sc": {"id": "sc"},
        "wood": {"id": "wood", "type": 1, "rarity": 1, "calculatedValue": 2, "spriteName": "wood",
                 "isBuyable": true},
        "hour": {"id": "hour", "type": 5, "rarity": 1, "calculatedValue": 5, "spriteName": "hour"},
        "horn": {"id": "horn", "type": 5, "rarity": 1},
        "crate": {"id": "crate", "type": 5, "rarity": 1, "isPack": true,
                  "packRedeemers": [{"type": "inv", "data": "wood", "quantity": 7}]}
      })"},
      {"Consumables.json", R"({
        "hour": {"id": "hour", "methods": "building_upgrade_speedup", "dataValue": 3600},
        "horn": {"id": "horn", "methods": "march_speedup", "dataValue": 60},
        "crate": {"id": "crate"}
      })"},
      {"QuestsTehlani.json", R"({"hall": {"id": "hall", "type": "Building", "items": ["Hall"], "itemCount": [2]}})"},
      {"CraftRecipes.json", R"({"saw": {"id": "saw", "result": {"type": "inv", "data": "wood", "quantity": 1}}})"},
      {"StorageConfig.json", R"({"RawMaterial": {"id": "RawMaterial", "byRarity": [{"max": 0}, {"max": 100}]}})"},
      {"BuildingConfigs.json", R"({
        "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "BuildingClass": "commons", "duration": 5400,
                    "UpgradesTo": "hall_02", "Footprint": "3|3", "Faction": "Tehlani", "CanMove": true, "ChaseScore": 5,
                    "spends": [{"type": "inv", "data": "wood", "quantity": 30}]},
        "hall_02": {"id": "hall_02", "Level": 2, "BuildingType": "Hall", "BuildingClass": "commons", "duration": 60,
                    "Footprint": "3|3", "Faction": "Tehlani", "ChaseScore": 9},
        "grove_01": {"id": "grove_01", "Level": 1, "BuildingType": "Grove", "BuildingClass": "harvester",
                     "duration": 600, "UpgradesTo": "grove_02", "Footprint": "2|2", "Faction": "Tehlani",
                     "spends": [{"type": "inv", "data": "wood", "quantity": 60}]},
        "grove_02": {"id": "grove_02", "Level": 2, "BuildingType": "Grove", "BuildingClass": "harvester",
                     "Footprint": "2|2", "Faction": "Tehlani"},
        "mill_00": {"id": "mill_00", "Level": 0, "BuildOption": 1, "BuildingType": "Mill", "BuildingClass": "crafting",
                    "duration": 30, "UpgradesTo": "mill_01", "Footprint": "2|3", "Faction": "Tehlani",
                    "spends": [{"type": "inv", "data": "wood", "quantity": 20}]},
        "vault_00": {"id": "vault_00", "Level": 0, "BuildingType": "Vault", "duration": 30, "UpgradesTo": "mill_01",
                     "Footprint": "1|1", "Faction": "Tehlani", "RequiredPlayerLevel": 99,
                     "spends": [{"type": "inv", "data": "wood", "quantity": 51}]},
        "crypt_00": {"id": "crypt_00", "Level": 0, "BuildingType": "Crypt", "duration": 30, "UpgradesTo": "mill_01",
                     "Footprint": "1|1", "Faction": "Tehlani", "RequiredBuildingType": ["Hall"],
                     "RequiredBuildingLevel": [2], "spends": [{"type": "inv", "data": "wood", "quantity": 51}]},
        "mill_01": {"id": "mill_01", "Level": 1, "BuildingType": "Mill", "BuildingClass": "crafting",
                    "UnlockOptions": "plank|beam", "Footprint": "2|3", "Faction": "Tehlani"}
      })"},
      {"HarvesterConfig.json", R"({
        "g1": {"id": "g1", "Item": "wood", "Level": 1, "BuildingTypeList": ["Grove"], "TimePerUnit": 10,
               "TimeUntilPick": 60, "BasketCapacity": 40, "BasketCount": 1}
      })"},
      {"GuitarPickConfig.json", R"({"CraftReady": {"id": "CraftReady", "background": "CraftShelf"}})"},
      {"client_config.json", R"({"RegionConfig": {"BaseOriginX": 1, "BaseOriginY": 1, "InitialBaseBoundsX": 20,
                                                  "InitialBaseBoundsY": 20}})"},
      {"rush_costs.json", R"({"FreeRushSecondsBuilding": 300, "CostCurves": {
        "Building": [{"t": 600, "cost": 10}, {"t": 7200, "cost": 120}]}})"},
      {"escalating_costs.json", "{}"},
      {"global_values.json", R"({"MaxTimerHelps": 3, "TimerHelpDuration": 60, "InventoryUncappedThreshold": 1000,
                                 "BaseHealthCooldownSeconds": 10000})"}};
};
