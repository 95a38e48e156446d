#pragma once

#include <cstdint>
#include <string_view>

#include "client/rules/PlayerFacts.h"

struct BuildingConfig;
struct ConsumableConfigData;
struct RequirementsConfig;

// What a player may build, and how long it takes. Times are in milliseconds.
struct BuildingRules {
  // What prevents a construction, apart from its costs.
  enum class Obstacle { None, NotOffered, AtBuildingLimit, InsufficientPrereq, InsufficientLevel, BuildQueuesFull };
  static Obstacle ObstacleToBuild(const BuildingConfig& config, const PlayerFacts& player, std::int64_t now);
  static Obstacle ObstacleToUpgrade(const BuildingConfig& config, const PlayerFacts& player, std::int64_t now);

  // Whether the player has the building at this level or above. True if `type` is empty.
  static bool HasBuilding(std::string_view type, std::int32_t level, const PlayerFacts& player);
  // Throws if the lists of required buildings and levels differ in length.
  static bool HasBuildings(const RequirementsConfig& requirements, const PlayerFacts& player);
  // Ignores the costs.
  static bool MeetsRequirements(const RequirementsConfig& requirements, const PlayerFacts& player);

  // Returns the index of a builder who could start the upgrade now. 0 is the base's own builder, all others are hired
  // for a limited time; -1: nobody.
  static std::int32_t FindFreeBuilder(const BuildingConfig& config, const PlayerFacts& player, std::int64_t now);
  // Whether an unlock grants the building's next level immediately, without a builder.
  static bool ComesWithUnlock(const BuildingConfig& config, const PlayerFacts& player);

  static std::int64_t UpgradeDuration(const BuildingConfig& config, const PlayerFacts& player, std::int64_t now);
  // Returns the end of an upgrade with the alliance's help. `ts` is its end without help.
  static std::int64_t UpgradeEnd(std::int64_t ts, std::int32_t timerHelps, const PlayerFacts& player, std::int64_t now);
  static std::int64_t MaxTimerHelps(const PlayerFacts& player, std::int64_t now);  // for one upgrade
  static std::int64_t SpeedupMS(const ConsumableConfigData& item);  // 0 if the item does not speed up buildings
  static std::int32_t PriceToFinish(std::int64_t end, const PlayerFacts& player, std::int64_t now);  // in "hc"

  // Returns how many of the player's coins cannot be stolen. The buffs of all buildings count, but only the first
  // ProtectedSC.
  static std::int32_t ProtectedCoins(const PlayerFacts& player, std::int64_t now);
};
