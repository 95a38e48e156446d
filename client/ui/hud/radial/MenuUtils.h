#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/world/CombatUtils.h"
#include "client/ui/hud/radial/MenuItemData.h"

class ClientContinentContext;

// Types of menu entries. A menu with several types shows them in this order.
enum class MenuType {
  None,
  ArmyActions,
  HexActions,
  BaseActions,
  ControlPointActions,
  SacredSite,
  AllianceHomeActions,
  EmojiChat,
  MoveBaseActions,
  Count
};

// Finds out what the player can do with the current selection on the map, in the order in which the menu shows it. Main
// thread.
struct MenuUtils {
  using Context = ClientContinentContext;
  using EntityData = WorldShared::EntityData;
  using Items = std::vector<MenuItemData>;
  using DisableType = MenuItemData::DisableType;

  static Items GetValidMenuItems(MenuType menuType, const Context& context);
  static Items GetValidMenuItemsForHex(const Context& context);
  static Items GetValidMenuItemsForArmy(const Context& context);
  static Items GetValidMenuItemsForBase(const Context& context);
  static Items GetValidMenuItemsForControlPoint(const Context& context);
  static Items GetValidMenuItemsForSacredSite(const Context& context);
  static Items GetValidMenuItemsForAllianceHome(const Context& context);
  static Items GetValidMenuItemsForMoveBaseActions(const Context& context);  // shown while the player moves the base
  static Items GetValidMenuItemsForNUELocalBase();                           // shown early in the tutorial

  // ---- Making entries
  static MenuItemData CreateMenuItem(std::string id, std::string action, std::string_view configId,
                                     bool buttonIsLocked);
  static MenuItemData CreateMenuItem(const std::string& id, std::same_as<bool> auto buttonIsLocked) {
    return CreateMenuItem(id, id, id, buttonIsLocked);
  }
  static MenuItemData CreateMenuItem(const std::string& id, std::string action) {
    return CreateMenuItem(id, std::move(action), id, /*buttonIsLocked=*/false);
  }
  static MenuItemData CreateMoveBaseItemData(const EntityData& baseEntity, bool buttonIsLocked);
  static void AddMenuItem(MenuItemData item, Items& list);  // does nothing if the item's feature is hidden
  // Adds an entry that lets the player use items on the entity.
  static void AddItemSelectorMenuItem(const Context& context, const EntityData& targetEntity,
                                      const std::string& menuItemId, Items& list);

  // ---- Reasons for disabled entries
  static DisableType GetDisableTypeForCanAttack(WorldShared::CombatUtils::CanAttack canAttack);
  static DisableType GetDisableTypeForCanJoinRally(WorldShared::RallyJoinOutcome joinOutcome);
  static bool ShouldDisableAttacksForMaintenance();

  static std::shared_ptr<EntityData> GetFirstSelectedArmy(const Context& context);  // null if there is none
  // Whether the base can be moved with an item of this type. If not, tells the player why.
  static bool ValidateTeleportBase(std::string_view itemId);
  static int NumConsumableTypesWithMethod(std::string_view method);  // counts owned types of items with this effect
  // Makes a part of the HUD sparkle, named as in HUDVisibilityFlags or HUDCurrencyType.
  static void MakeButtonSparkle(std::string_view flag);
};
