/*
 * Supplies the balance values and data rows that rule tests run against, as JSON texts keyed by
 * file name, and a helper that sets an entity's attributes. A test holds a RulesForTest object
 * while it calls the rules, as the fixture in RallyUtils_test.cpp does before it builds its world.
 * Expected results there are worked out from these numbers, so changing a value here means
 * checking those tests again.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/world/ContinentForTest.h"
#include "client/rules/world/EntityAttributeUtils.h"

namespace WorldShared {

// Balance values and rows that the tests about armies share.
struct RulesForTest : DataForTest {
  // Several values are tied to expectations in the rally tests. MinLvToAtk of 4 separates levels 3
  // and 4, and the unlock rows at 10 and 20 make commander level 15 a tie. Among the commanders,
  // the scout can both attack and gather wood, the woodcutter cannot attack and the guard can do
  // nothing else. The tree has no activity, the bush is solo-only and the forest rally-only, which
  // covers the kinds of harvestables that the rally rules tell apart.
  RulesForTest()
      : DataForTest{
            {"global_values.json", R"({
              "MinLvToAtk": 4, "MinLvToBeAtkd": 3, "BaseHealthCooldownSeconds": 60, "BaseHealthCriticalSeconds": 600,
              "RallyDurations": [300], "SSRallyDurations": [60],
              "TravelTimeInfo": {"FastTravelDistance": 10, "EfficiencyFalloffDistance": 10, "SlowTimeMultiplier": 0.5},
              "NPCRallyUnlocks": [{"CommanderLevel": 10, "MinCommonsLevel": 5},
                                  {"CommanderLevel": 20, "MinCommonsLevel": 9}],
              "CeaseFireCombatPowerPanaltyCooldownSeconds": [
                {"ArmyPowerRatio": 1.5, "CooldownSeconds": 100}, {"ArmyPowerRatio": 2, "CooldownSeconds": 200},
                {"ArmyPowerRatio": 0.5, "CooldownSeconds": 50}, {"ArmyPowerRatio": 0.8, "CooldownSeconds": 80}]})"},
            {"army.json", R"({"PVPAttackCost": "redeemer[res:food:3]", "NPCAttackCost": "redeemer[res:food:1]",
                              "NPCRallyAttackCost": "redeemer[res:food:2]"})"},
            {"world_harvesting.json", R"({"minSHToHarvest": 2})"},
            {"sacred_sites.json", R"({"CaravanCommanders": {"Tehlani": "caravan", "Kovant": "caravan"}})"},
            {"Commanders.json", R"({"scout": {"classId": "Scout", "rarity": 1}, "caravan": {"classId": "Donator"},
                                    "woodcutter": {"classId": "Woodcutter"}, "guard": {"classId": "Guard"}})"},
            {"CommanderClasses.json", R"({"Scout": {"validActions": ["Attack", "Encamp", "Wood"]},
                                          "Woodcutter": {"validActions": ["Encamp", "Wood"]},
                                          "Guard": {"validActions": ["Attack"]},
                                          "Donator": {"validActions": ["Encamp"]}})"},
            {"CommanderLevels.json", R"({"1": {"classId": "Scout", "rarity": 1, "level": 1,
                                               "stats": {"moveSpeed": 60}}})"},
            {"WorldHarvestables.json", R"({
              "tree": {"safeUntilTier": 2, "factionData": {"Tehlani": {"type": "Wood", "reward": {}},
                                                           "Kovant": {"type": "Salvage", "reward": {}}}},
              "bush": {"activity": "SoloOnly", "factionData": {"Tehlani": {"type": "Wood", "reward": {}},
                                                               "Kovant": {"type": "Salvage", "reward": {}}}},
              "forest": {"activity": "RallyOnly", "factionData": {"Tehlani": {"type": "Wood", "reward": {}},
                                                                  "Kovant": {"type": "Salvage", "reward": {}}}}})"},
            {"AllianceConfig.json", R"({"1": {"id": "1", "elderspireRadius": 2}})"},
            {"Unlocks.json", R"({
              "npcRallyKovant": {"RequiredBuildingType": ["CommonsKovant"], "RequiredBuildingLevel": [6]},
              "harvestRallyTehlani": {"RequiredBuildingType": ["CommonsTehlani"], "RequiredBuildingLevel": [2]}})"}} {}
};

// Gives the entity an attribute, and removes its other attributes of this type.
inline EntityData& Give(EntityData& entity, std::string_view type, double data = 0, std::int64_t expireTS = 0) {
  // Calling it again replaces the value: after 5 and then 3 for "clvl", the base has level 3, not
  // 8. The entity is returned so that the call can be used within an expression.
  EntityAttributeUtils::UpdateAttribute(entity, {std::string(type), data, expireTS, StackType::Add, {}, {}});
  return entity;
}

}  // namespace WorldShared
