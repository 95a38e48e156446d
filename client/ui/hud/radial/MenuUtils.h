#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/CombatUtils.h"
#include "client/ui/hud/radial/MenuItemData.h"

class ClientContinentContext;

// Whose entries a menu has. A menu with several kinds has them in this order.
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

// What the player can do with what is selected on the map, in the order in which the menu shows it. Main thread.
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
  static Items GetValidMenuItemsForMoveBaseActions(const Context& context);  // while the base looks for a place
  static Items GetValidMenuItemsForNUELocalBase();                           // in the tutorial

  // ---- Making entries
  static MenuItemData CreateMenuItem(std::string id, std::string action, std::string_view configId,
                                     bool buttonIsLocked);
  static MenuItemData CreateMoveBaseItemData(const EntityData& baseEntity, bool buttonIsLocked);
  static void AddMenuItem(MenuItemData item, Items& list);  // unless its feature is hidden
  // One that lets the player spend items on the entity.
  static void AddItemSelectorMenuItem(const Context& context, const EntityData& targetEntity,
                                      const std::string& menuItemId, Items& list);

  // ---- Why not
  static DisableType GetDisableTypeForCanAttack(WorldShared::CombatUtils::CanAttack canAttack);
  static DisableType GetDisableTypeForCanJoinRally(WorldShared::RallyJoinOutcome joinOutcome);
  static bool ShouldDisableAttacksForMaintenance();

  static std::shared_ptr<EntityData> GetFirstSelectedArmy(const Context& context);  // or null
  // Whether the base may be moved in the way that items of that use do; the player is told why not.
  static bool ValidateTeleportBase(std::string_view itemId);
  static int NumConsumableTypesWithMethod(std::string_view method);  // that the player owns
  // Points the player to the part of the HUD that has that name among its flags.
  static void MakeButtonSparkle(std::string_view flag);
};
