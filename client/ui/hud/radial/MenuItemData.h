#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/RegionRows.h"

// An entry of the menu on a place of the map: what can be done there, or why it cannot be done now. All setters give
// the entry, so that calls can be chained.
struct MenuItemData {
  enum class DisableType {
    NoReason,
    FeatureKilled,
    SoftMaintenace,
    AdvancedRelocate,  // the stronghold's level is too low to move the base ...
    RandomRelocate,    // ... to move it anywhere
    Encamp,            // ... or to encamp
    Shield,
    DefenderTooLow,
    AttackerTooLow,
    CanAttackFailure,
    DefeatedBase,
    Safe,
    RequiresAlliance,
    Tutorial,  // which tells itself what comes first
  };

  const RadialMenuData* radialData = nullptr;  // how it looks; without it nothing is seen of the entry
  std::string actionName;                      // what a tap does
  std::string targetId;                        // to which entity, where it takes one
  std::string id;                              // its own, or that of a battle
  bool enabled = true;
  DisableType disableType = DisableType::NoReason;
  std::string titleOverride;  // in place of the usual one

  MenuItemData() = default;
  explicit MenuItemData(std::string actionName);  // looks as the rules have it for that action, if they do

  MenuItemData& SetEntityId(std::string entityId);
  MenuItemData& SetId(std::string newId);
  MenuItemData& SetRadialData(std::string_view configId);  // unknown: it stays as it is, and the log has a line
  MenuItemData& SetRadialData(const RadialMenuData* data);
  MenuItemData& Disable(DisableType reason);

  const std::string& GetSpriteName(std::string_view faction) const;  // of an entry that is seen
  const std::string& GetTitle() const;                               // likewise
};

// What a finger does with an entry. The menu itself tells of taps only.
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
