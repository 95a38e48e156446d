#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/ui/items/CostButton.h"

struct ConsumableConfigData;
struct SSConfig;

// Helpers for the player's items, resources and units, by id.
struct LocalItemUtils {
  // Methods of consumables: what they can be used for.
  static constexpr std::string_view METHOD_RESUPPLY = "resupply";
  static constexpr std::string_view METHOD_RESUPPLY_SPEED = "boost_resupply_speed";
  static constexpr std::string_view METHOD_HARVEST_SPEED = "boost_harvest_speed";
  static constexpr std::string_view METHOD_HARVEST_CRIT = "harvest_crit";
  static constexpr std::string_view METHOD_UPGRADE_SPEED = "upgrade_speedup";  // for timers of any kind
  static constexpr std::string_view METHOD_TROOP_UPGRADE_SPEED = "troop_upgrade_speedup";
  static constexpr std::string_view METHOD_CRAFT_UPGRADE_SPEED = "craft_upgrade_speedup";
  static constexpr std::string_view METHOD_TECH_UPGRADE_SPEED = "tech_upgrade_speedup";
  static constexpr std::string_view METHOD_BUILDING_UPGRADE_SPEED = "building_upgrade_speedup";
  static constexpr std::string_view METHOD_BASE_HEALTH_SPEED = "baseHealth_speedup";
  static constexpr std::string_view METHOD_TURRET_SPEED = "turret_speedup";
  static constexpr std::string_view METHOD_RECOVERY_SPEED = METHOD_RESUPPLY_SPEED;
  static constexpr std::string_view FACTION_ALL = "All";

  // The methods that shorten each kind of timer, for ConsumableConfigData::Intersects.
  using Methods = std::array<std::string_view, 2>;
  static constexpr Methods TechUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_TECH_UPGRADE_SPEED};
  static constexpr Methods TroopUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_TROOP_UPGRADE_SPEED};
  static constexpr Methods CraftUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_CRAFT_UPGRADE_SPEED};
  static constexpr Methods BuildingUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_BUILDING_UPGRADE_SPEED};

  static bool IsValidItemId(std::string_view id);
  static std::vector<std::string> GetItemIdsForType(Item::ItemType type);
  // Supports resources, items and units; throws for any other id.
  static std::int32_t GetItemCount(std::string_view id);
  static bool CanUseItem(std::string_view id, std::int64_t quantity) { return GetItemCount(id) >= quantity; }
  static std::int32_t GetItemCap(std::string_view id);
  static std::vector<std::string> ItemNames();  // ids of items that the player has or had

  static bool HasAttribute(const Item& item, std::string_view attribute);
  static bool HasWorldAttribute(const Item& item) { return HasAttribute(item, "world"); }
  static float GetResupplyAmount(const Item& item);  // throws unless the item is for resupply
  static std::string GetConsumableTypeIconPath(const ConsumableConfigData& consumable);
  static std::string GetItemIconPath(std::string_view id);  // throws for an unknown id
  static std::string GetItemIconPath(const Item& item);

  static bool IsWorldItem(std::string_view id);        // whether it is found on the map
  static bool UseFinderOverride(std::string_view id);  // whether the finder shows it although it is not a world item
  static bool ShouldUseFinder(std::string_view id) { return IsWorldItem(id) || UseFinderOverride(id); }

  static std::vector<const Item*> GetResourcePackItems();  // packs that the player has or had
  // Returns the owned packs that contain the item `id`, and may be offered to a player who lacks it.
  static std::vector<const Item*> GetPackItemsFor(std::string_view id);
  static std::int64_t GetQuantity(const Item& pack);                         // sum of all its contents
  static std::int32_t SortLessRedeemersFirst(const Item& x, const Item& y);  // negative if x has fewer kinds of goods
  // Returns the largest pack whose contents don't exceed `deficit`. If all are larger, returns the one with the fewest
  // kinds of goods. Null if there is no pack.
  static const Item* GetFirstItemPackFor(std::string_view id, std::int64_t deficit);

  static std::string GetProtectedString(std::int32_t owned, std::int32_t protectedAmount);

  // Adds cards for what a sacred site gives to holders from the player's faction. The caller repositions the grids.
  static void AddSacredSiteRewardsToGrids(const SSConfig* site, engine::SceneObject& rewardsGrid,
                                          engine::SceneObject& seasonGrid, engine::SceneObject& siteGrid,
                                          CostButton::LabelStyle buffStyle, CostButton::LabelStyle rewardStyle,
                                          float buffsScale, float rewardsScale);
};
