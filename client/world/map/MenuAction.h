#pragma once

#include <memory>
#include <string_view>

#include "client/rules/world/EntityUtils.h"
#include "client/ui/hud/radial/MenuItemData.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Entry.h"

// A tap on an item of the radial menu, with what is selected on the map at that time.
struct MenuTap {
  using EntityData = WorldShared::EntityData;

  explicit MenuTap(MenuItemData item);

  const MenuItemData item;
  const std::shared_ptr<ClientContinentContext> context;  // null until the continent's map has loaded
  const std::shared_ptr<const SelectionState> selection;
  const HexPos pos;  // the selected hex

  std::shared_ptr<EntityData> Home() const { return context->GetHomeBaseEntity(); }
  std::shared_ptr<EntityData> Owner() const { return context->continent().GetOwnerAt(pos); }
  std::shared_ptr<WorldShared::ObjectData> Object() const { return context->continent().GetObjectAt(pos); }
  // Whether the hex belongs to a place that alliances fight over.
  bool IsOwnerSite() const {
    const auto owner = Owner();
    return owner && WorldShared::EntityUtils::IsSite(*owner);
  }
  bool IsOwnerSacredSite() const {
    const auto owner = Owner();
    return owner && owner->type == WorldShared::EntityType::SacredSite;
  }

  static void ClearSelection();
};

// What a tap on an item of the radial menu does. Register the function under the action's name, in the family that
// implements the action:
//
//   const MenuAction encamp("EncampHex", [](const MenuTap& tap) { ... });
//
// Items without a registered action are not offered.
struct MenuAction : engine::Entry<MenuAction> {
  using Run = void (*)(const MenuTap& tap);
  MenuAction(std::string_view name, Run run) : Entry(name), run(run) {}

  const Run run;
};
