/*
 * Gives tests a player who can sign in against canned replies, with rule tables that fit that
 * player. The constructor fills the config and the login data, Login creates the hub from the
 * config when there is none and then signs in, and Of fetches a manager from the hub. Login has to
 * come before Of, which needs an existing hub. The ids in the login data and in the rule rows
 * refer to each other, so a change in one usually needs a look at the other.
 */
#pragma once

#include "client/army/CommanderManager.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "client/sdk/services/DataManager.h"
#include "client/sdk/services/SaveLoadManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/ForgetPlayer.h"
#include "client/session/PlayerDataManager.h"
#include "client/session/PlayerProfileManager.h"
#include "client/session/ZindleManager.h"

// For tests: a player with a few buildings, and the managers that hold the player's data. Tests may change `loginData`
// before Login.
class PlayerTest : public Hux::Zentro::FixedRepliesTest {
 protected:
  using Hub = Hux::Zentro::Hub;

  PlayerTest() {
    using Hux::Zentro::CreateManager;
    // Of dereferences what GetManager returns, so a manager that a test asks for must be in this
    // list.
    config.GameComponents = {CreateManager<Hux::Zentro::DataManager>,
                             CreateManager<Hux::Zentro::SaveLoadManager>,
                             CreateManager<Hux::Zentro::InventoryManager>,
                             CreateManager<Hux::Zentro::ResourcesManager>,
                             CreateManager<Hux::Zentro::LevelRewardsManager>,
                             CreateManager<Hux::Zentro::BuffsManager>,
                             CreateManager<BaseManager>,
                             CreateManager<PlayerDataManager>,
                             CreateManager<PlayerProfileManager>,
                             CreateManager<CommanderManager>,
                             CreateManager<ZindleManager>,
                             CreateManager<NUEDataManager>,
                             CreateManager<FeatureKillManager>};
    // The player owns a wood_02 of level 2 and a commons_03 of level 3, both of which have a row
    // in `data`, and has unlocked "gate". The tables "featurekill" and "ds" start without entries,
    // so no feature is switched off and no profile is stored until a test adds one.
    loginData = Hux::JSON::Parse(R"({
      "playerData": {"hcl": 3, "unlocks": ["gate"], "ud": {"bow": {"id": "bow", "rank": 2}}},
      "nueData": {"currentModule": "m1"},
      "bases": [{"baseId": "b1", "gateArmyId": "0", "buildingData": [
        {"entityId": "e1", "buildingConfigId": "wood_02", "level": 2},
        {"entityId": "e2", "buildingConfigId": "commons_03", "level": 3}]}],
      "commanders": [{"_id": "c1", "commanderId": "scout", "decks": [["bow", "bow"], ["bow"]]}],
      "inventory": {"sc": 50, "wood": 50},
      "res": {"hc": {"v": 99, "ts": 1}},
      "levelrewards": {"xp": {"last_awarded_level": 4}},
      "buffs_set": {"userBuffs": {"bld_buff_unlock": {"valueType": "abs", "value": 1},
                                  "bld_hc_buff_unlock": {"valueType": "abs", "value": 1}}},
      "buffs": {"activeBuffs": [{"id": "bld_buff_unlock", "c": 2}, {"id": "bld_hc_buff_unlock"}]},
      "featurekill": {"check": "1", "refresh": 1000000, "cache": false, "featurekill": {}},
      "ds": {}
    })");
  }
  // The body runs before the members are destroyed, so the rule rows in `data` still exist while
  // the player is forgotten.
  ~PlayerTest() override { ForgetPlayer(); }

  void Login() {
    Hub* hub = Hub::Instance();
    // A second Login in the same test reuses a hub that is still there, with its pointers already
    // set.
    if (!hub) {
      hub = &Hub::Create(config);
      // These pointers are members of the hub beside its list of managers. They are filled before
      // the sign-in below, so they are valid by the time login data arrives.
      hub->DataManager = hub->GetManager<Hux::Zentro::DataManager>();
      hub->InventoryManager = hub->GetManager<Hux::Zentro::InventoryManager>();
      hub->ResourcesManager = hub->GetManager<Hux::Zentro::ResourcesManager>();
      hub->LevelRewardsManager = hub->GetManager<Hux::Zentro::LevelRewardsManager>();
      hub->BuffsManager = hub->GetManager<Hux::Zentro::BuffsManager>();
    }
    // The qualified name is needed: this method hides the one of the base class, and a plain
    // Login() would call itself.
    FixedRepliesTest::Login();
  }
  template <class Manager>
  static Manager& Of() {
    return *Hub::Instance()->GetManager<Manager>();
  }

  // The rows cover requirements that are met and ones that are not. The types and levels of a
  // building's requirements belong together by position: forge_01 needs Wood 2, Commons 4 and Mill
  // 1, of which the player has just the first, as the commons is at level 3 and there is no mill.
  // "bell" has its prerequisite "gate" and a commons of level 3. "AvE" needs Wood 3 but the player
  // has 2, the "wall" that "tower" needs has no row, and no building here is a Harbour. The 50
  // wood in the inventory covers the 30 that mill_01 costs.
  const DataForTest data{
      {"Items.json", R"({"sc": {"id": "sc"}, "wood": {"id": "wood"}, "nail": {"id": "nail", "isBuyable": true}})"},
      {"UnitConfigs.json", R"({"bow": {"id": "bow"}})"},
      {"BuildingConfigs.json", R"({
                        "wood_02": {"id": "wood_02", "Level": 2, "BuildingType": "Wood", "BuildingClass": "harvester",
                                    "ChaseScore": 5, "spends": [{"type": "inv", "data": "wood", "quantity": 50}]},
                        "commons_03": {"id": "commons_03", "Level": 3, "BuildingType": "Commons", "ChaseScore": 7,
                                       "BuildingClass": "commons"},
                        "mill_01": {"id": "mill_01", "Level": 1, "BuildingType": "Mill", "BuildingClass": "crafting",
                                    "RequiredBuildingType": ["Commons"], "RequiredBuildingLevel": [3],
                                    "RequiredPlayerLevel": 4,
                                    "spends": [{"type": "inv", "data": "wood", "quantity": 30}]},
                        "forge_01": {"id": "forge_01", "Level": 1, "BuildingType": "Forge", "BuildingClass": "crafting",
                                     "RequiredBuildingType": ["Wood", "Commons", "Mill"],
                                     "RequiredBuildingLevel": [2, 4, 1]}
                      })"},
      {"Unlocks.json", R"({
                        "gate": {"id": "gate"},
                        "tower": {"id": "tower", "preReqId": "wall"},
                        "bell": {"id": "bell", "preReqId": "gate", "RequiredBuildingClass": ["commons"],
                                 "RequiredBuildingLevel": [3]},
                        "AvE": {"id": "AvE", "RequiredBuildingType": ["Wood"], "RequiredBuildingLevel": [3]},
                        "mast": {"id": "mast", "RequiredBuildingType": ["Harbour"], "RequiredBuildingLevel": [3]}
                      })"},
      {"global_values.json", R"({"BuffActivatorPaidSlotCost": [50, 100, 200]})"}};
};
