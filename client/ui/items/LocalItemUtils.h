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

// The player's goods, by their ids alone.
struct LocalItemUtils {
  // Uses of consumable items.
  static constexpr std::string_view METHOD_RESUPPLY = "resupply";
  static constexpr std::string_view METHOD_RESUPPLY_SPEED = "boost_resupply_speed";
  static constexpr std::string_view METHOD_HARVEST_SPEED = "boost_harvest_speed";
  static constexpr std::string_view METHOD_HARVEST_CRIT = "harvest_crit";
  static constexpr std::string_view METHOD_UPGRADE_SPEED = "upgrade_speedup";  // of any timer
  static constexpr std::string_view METHOD_TROOP_UPGRADE_SPEED = "troop_upgrade_speedup";
  static constexpr std::string_view METHOD_CRAFT_UPGRADE_SPEED = "craft_upgrade_speedup";
  static constexpr std::string_view METHOD_TECH_UPGRADE_SPEED = "tech_upgrade_speedup";
  static constexpr std::string_view METHOD_BUILDING_UPGRADE_SPEED = "building_upgrade_speedup";
  static constexpr std::string_view METHOD_BASE_HEALTH_SPEED = "baseHealth_speedup";
  static constexpr std::string_view METHOD_TURRET_SPEED = "turret_speedup";
  static constexpr std::string_view METHOD_RECOVERY_SPEED = METHOD_RESUPPLY_SPEED;
  static constexpr std::string_view FACTION_ALL = "All";

  // Those that shorten a timer of each kind, for ConsumableConfigData::Intersects.
  using Methods = std::array<std::string_view, 2>;
  static constexpr Methods TechUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_TECH_UPGRADE_SPEED};
  static constexpr Methods TroopUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_TROOP_UPGRADE_SPEED};
  static constexpr Methods CraftUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_CRAFT_UPGRADE_SPEED};
  static constexpr Methods BuildingUpgradeMethods{METHOD_UPGRADE_SPEED, METHOD_BUILDING_UPGRADE_SPEED};

  static bool IsValidItemId(std::string_view id);
  static std::vector<std::string> GetItemIdsForType(Item::ItemType type);
  // Resources, items and units. Throws for anything else.
  static std::int32_t GetItemCount(std::string_view id);
  static bool CanUseItem(std::string_view id, std::int64_t quantity) { return GetItemCount(id) >= quantity; }
  static std::int32_t GetItemCap(std::string_view id);
  static std::vector<std::string> ItemNames();  // of what the player has or had

  static bool HasAttribute(const Item& item, std::string_view attribute);
  static bool HasWorldAttribute(const Item& item) { return HasAttribute(item, "world"); }
  static float GetResupplyAmount(const Item& item);  // throws for an item that is not for that
  static std::string GetConsumableTypeIconPath(const ConsumableConfigData& consumable);
  static std::string GetItemIconPath(std::string_view id);  // throws for what is no item
  static std::string GetItemIconPath(const Item& item);

  // What is found on the map, and what the finder shows all the same.
  static bool IsWorldItem(std::string_view id);
  static bool UseFinderOverride(std::string_view id);
  static bool ShouldUseFinder(std::string_view id) { return IsWorldItem(id) || UseFinderOverride(id); }

  // Packs that the player owns, and could open for an item.
  static std::vector<const Item*> GetResourcePackItems();
  static std::vector<const Item*> GetPackItemsFor(std::string_view id);
  static std::int64_t GetQuantity(const Item& pack);  // of all that is in it
  static std::int32_t SortLessRedeemersFirst(const Item& x, const Item& y);  // below 0: there are fewer things in x
  // The largest that does not give more than is missing, or else one of few things; null without any.
  static const Item* GetFirstItemPackFor(std::string_view id, std::int64_t deficit);

  static std::string GetProtectedString(std::int32_t owned, std::int32_t protectedAmount);

  // What a sacred site gives to who holds it, for the player's faction. Whoever owns the grids arranges them.
  static void AddSacredSiteRewardsToGrids(const SSConfig* site, engine::SceneObject& rewardsGrid,
                                          engine::SceneObject& seasonGrid, engine::SceneObject& siteGrid,
                                          CostButton::LabelStyle buffStyle, CostButton::LabelStyle rewardStyle,
                                          float buffsScale, float rewardsScale);
};
