#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

struct Rules;
struct WorldNPCConfig;

namespace WorldShared {

// Army power: one number by which armies, bases and computer opponents are compared. The server stores it in attributes
// of the entity, with further values for situations in which it differs. A situation is a list of tags such as
// "attacking,npc".
struct ArmyPowerUtils {
  static constexpr std::string_view ATTRIBUTE_SOURCE = "ArmyPower";
  static constexpr std::string_view ATTRIBUTE_KEY = "AP_";  // prefix of the attribute's type; the tags follow
  static constexpr std::string_view DEFAULT_POWER_KEY = "default";
  static constexpr std::string_view DEFAULT_ATTRIBUTE_KEY = "AP_default";

  // Returns the power of a deck and of the buildings that support it; buildings of level 0 do not count. Without rules,
  // all troops cost the same. Throws if the balance data have no values for a deck of this size.
  static std::int32_t CalculateArmyPower(const Rules* rules, const std::vector<std::string>& troopConfigs,
                                         const std::vector<std::int32_t>& troopLevels, std::int32_t commanderTowerLevel,
                                         std::int32_t sentryTowerLevel, std::int32_t gateLevel);
  static std::int32_t CalculateArmyPower(const Rules* rules, const WorldNPCConfig& npcConfig);
  struct PowerCost {
    std::int32_t index = 0;  // in the deck
    float power = 0;
    float cost = 1;
  };
  // Compares troops for the order of a deck: the strongest comes first, and of equal ones the last of the deck. Powers
  // that differ by less than 1 count as equal. Negative if `a` comes first.
  static std::int32_t CompareTroopPower(const PowerCost& a, const PowerCost& b);
  // Compares levels; the highest comes first.
  static std::int64_t CompareTroopLevel(std::int32_t a, std::int32_t b) { return std::int64_t{b} - a; }
  static float calcPower(double LvMult, double level, double powerMultiplier);
  // Reads troops from a loadout such as "archer|3,guard|2", which repeats until the army is full. Throws if a level is
  // not a number.
  static void GetTroops(std::string_view loadout, std::int32_t armySize, std::vector<std::string>& troopConfigs,
                        std::vector<std::int32_t>& troopLevels);
  // Returns the weight of each troop, the strongest first. Troops of the same level get their average weight.
  static std::vector<float> getAveragedMultipliers(std::vector<std::int32_t> troopLevels);
  static float troopModifier(std::string_view troop);

  static void WriteArmyPower(EntityData& entity, std::int32_t armyPower);
  static void WriteArmyPower(EntityData& entity, const Table<std::int32_t>& armyPowers);  // by tags
  // Returns the power whose tags fit the situation best; otherwise the default power, or 0 if there is none.
  static std::int32_t GetArmyPower(const ContinentContext& context, EntityData& entity, std::string_view tags);
  static std::int32_t GetArmyPower(const ContinentContext& context, EntityData& entity,
                                   std::optional<EntityFaction> opponentFaction = {});
  // Returns how many of `tags` are among `armyPowerTags`.
  static std::int64_t matches(const std::vector<std::string_view>& armyPowerTags,
                              const std::vector<std::string_view>& tags);
  static std::int32_t GetHighestArmyPower(const ContinentContext& context, EntityData& entity);

  // Returns the tags of the situation that an entity is in, or marches into.
  static std::string GetTagsFromEntity(const ContinentContext& context, EntityData& entity,
                                       std::optional<EntityFaction> opponentFaction = {});
};

}  // namespace WorldShared
