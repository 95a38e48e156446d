#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/InternedString.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/RegionPos.h"
#include "client/rules/data/RequirementsConfig.h"
#include "engine/core/Saturate.h"

namespace RushCost {
enum class RushCostType;
}

// A building at one level.
struct BuildingConfig : RequirementsConfig {
  static constexpr std::string_view CRAFTING = "crafting";
  static constexpr std::string_view ORDER = "order";
  static constexpr std::string_view TECH = "tech";
  static constexpr std::string_view TECH_ORDER = "techOrder";
  static constexpr std::string_view GATE = "gate";
  static constexpr std::string_view COMMONS = "commons";
  static constexpr std::string_view TRAINING = "training";
  static constexpr std::string_view HOUSING = "housing";
  static constexpr std::string_view HOSPITAL = "hospital";
  static constexpr std::string_view STORAGE = "storage";
  static constexpr std::string_view HARVESTER = "harvester";
  static constexpr std::string_view COMMANDER = "commander";
  static constexpr std::string_view BUFF_ACTIVATOR = "buffactivator";

  std::string id;
  std::int32_t Level = 0;
  std::int32_t BuildOption = 0;  // above 0: offered in the build menu
  bool CanMove = false;
  InternedString PrefabId;
  InternedString UpgradePrefabId;
  InternedString Footprint;  // "3|2": cells along x and y
  InternedString Faction;
  std::vector<std::string> RequiredEntitlements;
  InternedString BuildingType;
  InternedString BuildingClass;  // one of the names above
  std::string UpgradesTo;        // the row of the next level; empty on the last one
  std::int32_t duration = 0;     // of building and upgrading, in seconds
  std::int32_t ProtectedSC = 0;
  std::string UnlockOptions;  // recipes, or items that it harvests: "plank|beam"
  std::vector<std::int32_t> MaxCraftCounts;
  std::int32_t ChaseScore = 0;
  InternedString spriteName;
  std::int32_t EventPoints = 0;
  std::int32_t BaseHealth = 0;
  std::vector<RedeemerObject> Buffs;
  std::vector<RedeemerObject> Redeems;  // rewards for reaching the level

  std::string FlavorName() const;
  std::string FlavorInfo() const;
  std::string FlavorInfoAspirational() const;
  std::string FlavorInfoUpgrade() const;
  const std::optional<RegionPos>& BoundingFootprint() const { return boundingFootprint_; }
  const std::vector<std::string>& Craftables() const { return craftables_; }  // the entries of UnlockOptions

  // Returns which prices apply when the player pays to finish the building's work immediately.
  static RushCost::RushCostType BuildingRushCostType(const BuildingConfig& config);

  void OnRead();
  static void describe(auto& type) {
    RequirementsConfig::describe(type);
    Fields<&BuildingConfig::id, &BuildingConfig::Level, &BuildingConfig::BuildOption, &BuildingConfig::CanMove,
           &BuildingConfig::PrefabId, &BuildingConfig::UpgradePrefabId, &BuildingConfig::Footprint,
           &BuildingConfig::Faction, &BuildingConfig::RequiredEntitlements, &BuildingConfig::BuildingType,
           &BuildingConfig::BuildingClass, &BuildingConfig::UpgradesTo, &BuildingConfig::duration,
           &BuildingConfig::ProtectedSC, &BuildingConfig::UnlockOptions, &BuildingConfig::MaxCraftCounts,
           &BuildingConfig::ChaseScore, &BuildingConfig::spriteName, &BuildingConfig::EventPoints,
           &BuildingConfig::BaseHealth, &BuildingConfig::Buffs, &BuildingConfig::Redeems>(type);
  }

 private:
  std::optional<RegionPos> boundingFootprint_;
  std::vector<std::string> craftables_;
};

// What buildings of some types collect at one level.
struct HarvesterConfig {
  std::string id;
  std::string Item;
  std::int32_t Level = 0;
  std::vector<std::string> BuildingTypeList;
  std::int32_t TimePerUnit = 0;    // seconds in which each basket gains one unit
  std::int32_t TimeUntilPick = 0;  // seconds after a harvest until a tap can collect again
  std::int32_t BasketCapacity = 0;
  std::int32_t BasketCount = 0;

  std::int32_t GetMaxYield() const {
    return engine::Saturate<std::int32_t>(static_cast<double>(BasketCapacity) * BasketCount);
  }
  float GetRate() const {
    return 1.0f / static_cast<float>(TimePerUnit) * static_cast<float>(BasketCount);
  }  // units per second

  static void describe(auto& type) {
    Fields<&HarvesterConfig::id, &HarvesterConfig::Item, &HarvesterConfig::Level, &HarvesterConfig::BuildingTypeList,
           &HarvesterConfig::TimePerUnit, &HarvesterConfig::TimeUntilPick, &HarvesterConfig::BasketCapacity,
           &HarvesterConfig::BasketCount>(type);
  }
};

// Storage limits for a kind of item, by rarity.
struct StorageConfig {
  struct Info {
    std::int32_t max = 0;
    std::string replacerItem;
    float replacerScaler = 0;

    static void describe(auto& type) { Fields<&Info::max, &Info::replacerItem, &Info::replacerScaler>(type); }
  };

  std::string id;
  std::vector<Info> byRarity;

  static void describe(auto& type) { Fields<&StorageConfig::id, &StorageConfig::byRarity>(type); }
};

// How a base looks on the world map. The key is the level of its commons.
struct CommonsToObjectLevelConfig {
  std::string id;
  std::string wmBasePrefabTehlani;
  std::string wmBasePrefabKovant;
  float wmShieldScale = 0;

  static void describe(auto& type) {
    Fields<&CommonsToObjectLevelConfig::id, &CommonsToObjectLevelConfig::wmBasePrefabTehlani,
           &CommonsToObjectLevelConfig::wmBasePrefabKovant, &CommonsToObjectLevelConfig::wmShieldScale>(type);
  }
};

// How commanders in a range of levels recover, and what the hospital offers to speed that up.
struct CommanderHealingConfig {
  std::string id;
  std::int32_t minLevel = 0;
  std::int32_t maxLevel = 0;
  std::vector<RedeemerObject> tehlaniOptions;
  std::vector<RedeemerObject> kovantOptions;
  std::int32_t recoverySeconds = 0;

  static void describe(auto& type) {
    Fields<&CommanderHealingConfig::id, &CommanderHealingConfig::minLevel, &CommanderHealingConfig::maxLevel,
           &CommanderHealingConfig::tehlaniOptions, &CommanderHealingConfig::kovantOptions,
           &CommanderHealingConfig::recoverySeconds>(type);
  }
};
