#pragma once

#include <cstdint>
#include <optional>
#include <string>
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
  std::vector<RedeemerObject> Redeems;  // rewards of reaching the level

  std::string FlavorName() const;
  std::string FlavorInfo() const;
  std::string FlavorInfoAspirational() const;
  std::string FlavorInfoUpgrade() const;
  const std::optional<RegionPos>& BoundingFootprint() const { return boundingFootprint_; }
  const std::vector<std::string>& Craftables() const { return craftables_; }  // the pieces of UnlockOptions

  static RushCost::RushCostType BuildingRushCostType(const BuildingConfig& config);  // which prices hurry it

  void OnRead();
  static void describe(auto& type) {
    RequirementsConfig::describe(type);
    type.field("id", &BuildingConfig::id);
    type.field("Level", &BuildingConfig::Level);
    type.field("BuildOption", &BuildingConfig::BuildOption);
    type.field("CanMove", &BuildingConfig::CanMove);
    type.field("PrefabId", &BuildingConfig::PrefabId);
    type.field("UpgradePrefabId", &BuildingConfig::UpgradePrefabId);
    type.field("Footprint", &BuildingConfig::Footprint);
    type.field("Faction", &BuildingConfig::Faction);
    type.field("RequiredEntitlements", &BuildingConfig::RequiredEntitlements);
    type.field("BuildingType", &BuildingConfig::BuildingType);
    type.field("BuildingClass", &BuildingConfig::BuildingClass);
    type.field("UpgradesTo", &BuildingConfig::UpgradesTo);
    type.field("duration", &BuildingConfig::duration);
    type.field("ProtectedSC", &BuildingConfig::ProtectedSC);
    type.field("UnlockOptions", &BuildingConfig::UnlockOptions);
    type.field("MaxCraftCounts", &BuildingConfig::MaxCraftCounts);
    type.field("ChaseScore", &BuildingConfig::ChaseScore);
    type.field("spriteName", &BuildingConfig::spriteName);
    type.field("EventPoints", &BuildingConfig::EventPoints);
    type.field("BaseHealth", &BuildingConfig::BaseHealth);
    type.field("Buffs", &BuildingConfig::Buffs);
    type.field("Redeems", &BuildingConfig::Redeems);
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
  std::int32_t TimePerUnit = 0;    // seconds for a unit in each basket
  std::int32_t TimeUntilPick = 0;  // seconds until it can be collected by a tap
  std::int32_t BasketCapacity = 0;
  std::int32_t BasketCount = 0;

  std::int32_t GetMaxYield() const {
    return engine::Saturate<std::int32_t>(static_cast<double>(BasketCapacity) * BasketCount);
  }
  float GetRate() const {
    return 1.0f / static_cast<float>(TimePerUnit) * static_cast<float>(BasketCount);
  }  // each second

  static void describe(auto& type) {
    type.field("id", &HarvesterConfig::id);
    type.field("Item", &HarvesterConfig::Item);
    type.field("Level", &HarvesterConfig::Level);
    type.field("BuildingTypeList", &HarvesterConfig::BuildingTypeList);
    type.field("TimePerUnit", &HarvesterConfig::TimePerUnit);
    type.field("TimeUntilPick", &HarvesterConfig::TimeUntilPick);
    type.field("BasketCapacity", &HarvesterConfig::BasketCapacity);
    type.field("BasketCount", &HarvesterConfig::BasketCount);
  }
};

// How many items of a kind can be stored, by their rarity.
struct StorageConfig {
  struct Info {
    std::int32_t max = 0;
    std::string replacerItem;
    float replacerScaler = 0;

    static void describe(auto& type) {
      type.field("max", &Info::max);
      type.field("replacerItem", &Info::replacerItem);
      type.field("replacerScaler", &Info::replacerScaler);
    }
  };

  std::string id;
  std::vector<Info> byRarity;

  static void describe(auto& type) {
    type.field("id", &StorageConfig::id);
    type.field("byRarity", &StorageConfig::byRarity);
  }
};

// How a base looks on the world map while its commons is at a level, which is the row's key.
struct CommonsToObjectLevelConfig {
  std::string id;
  std::string wmBasePrefabTehlani;
  std::string wmBasePrefabKovant;
  float wmShieldScale = 0;

  static void describe(auto& type) {
    type.field("id", &CommonsToObjectLevelConfig::id);
    type.field("wmBasePrefabTehlani", &CommonsToObjectLevelConfig::wmBasePrefabTehlani);
    type.field("wmBasePrefabKovant", &CommonsToObjectLevelConfig::wmBasePrefabKovant);
    type.field("wmShieldScale", &CommonsToObjectLevelConfig::wmShieldScale);
  }
};

// How commanders of some levels recover, and what the hospital offers to hurry it.
struct CommanderHealingConfig {
  std::string id;
  std::int32_t minLevel = 0;
  std::int32_t maxLevel = 0;
  std::vector<RedeemerObject> tehlaniOptions;
  std::vector<RedeemerObject> kovantOptions;
  std::int32_t recoverySeconds = 0;

  static void describe(auto& type) {
    type.field("id", &CommanderHealingConfig::id);
    type.field("minLevel", &CommanderHealingConfig::minLevel);
    type.field("maxLevel", &CommanderHealingConfig::maxLevel);
    type.field("tehlaniOptions", &CommanderHealingConfig::tehlaniOptions);
    type.field("kovantOptions", &CommanderHealingConfig::kovantOptions);
    type.field("recoverySeconds", &CommanderHealingConfig::recoverySeconds);
  }
};
