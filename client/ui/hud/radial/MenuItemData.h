#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/RegionRows.h"

// An entry of the menu for a position on the map: what the player can do there, or why it isn't possible now. All
// setters return the entry, so that calls can be chained.
struct MenuItemData {
  enum class DisableType {
    NoReason,
    FeatureKilled,
    SoftMaintenace,
    AdvancedRelocate,  // the stronghold's level is too low to move the base to a chosen position
    RandomRelocate,    // the stronghold's level is too low to move the base to a random position
    Encamp,            // the stronghold's level is too low to encamp
    Shield,
    DefenderTooLow,
    AttackerTooLow,
    CanAttackFailure,
    DefeatedBase,
    Safe,
    RequiresAlliance,
  };

  const RadialMenuData* radialData = nullptr;  // icon and title; null: the entry is invisible
  std::string actionName;                      // what a tap does
  std::string targetId;                        // entity that the action applies to; may be empty
  std::string id;                              // id of the entry, or of a battle
  bool enabled = true;
  DisableType disableType = DisableType::NoReason;
  std::string titleOverride;  // replaces the usual title

  MenuItemData() = default;
  explicit MenuItemData(std::string actionName);  // uses the icon and title that the rules have for this action, if any

  MenuItemData& SetEntityId(std::string entityId);
  MenuItemData& SetId(std::string newId);
  MenuItemData& SetRadialData(std::string_view configId);  // if unknown, changes nothing and logs an error
  MenuItemData& SetRadialData(const RadialMenuData* data);
  MenuItemData& Disable(DisableType reason);

  const std::string& GetSpriteName(std::string_view faction) const;  // only for visible entries
  const std::string& GetTitle() const;                               // only for visible entries
};

// Base of the actions below: the player has tapped, pressed or dragged an entry. The menu itself only sends taps.
struct MenuItemAction {
  std::string name;  // the entry's actionName
  MenuItemData data;
};
struct MenuItemTapped : MenuItemAction {};
struct MenuItemPressed : MenuItemAction {};
struct MenuItemReleased : MenuItemAction {};
struct MenuItemDragStart : MenuItemAction {};
struct MenuItemDragEnd : MenuItemAction {};
struct MenuItemDragEndNearCenter : MenuItemAction {};
