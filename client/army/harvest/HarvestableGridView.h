#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/rules/world/ObjectData.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/view/ViewElement.h"

class ClientContinentContext;

// What a harvestable of the map gives: to who comes, to who is at it, and to who robs him. Main thread.
struct HarvestableGridView {
  using Context = ClientContinentContext;
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using EntityData = WorldShared::EntityData;
  using ObjectData = WorldShared::ObjectData;
  using Loot = std::vector<RedeemerObject>;

  // What the army has by now, or what the attacker could take from it. A row with more cards than `maxItemsToCenter`
  // begins at the left.
  static ElementPtr Element(const Context& context, EntityData& entity, const ObjectData& harvestable,
                            int maxItemsToCenter, const CommanderData* attacker);
  // What there is to win.
  static ElementPtr ElementWithEntity(const Context& context, const ObjectData& harvestable, bool includeCommonLoot,
                                      int maxItemsToCenter, EntityData* groupEntity = nullptr,
                                      const CommanderData* commander = nullptr);
  static ElementPtr Element(const Loot& loot, int maxItemsToCenter, CostButton::LabelStyle labelStyle);

  // The same as lists. A commander joins the group, or goes by himself.
  static Loot GetLootList(const Context& context, EntityData& target, const ObjectData& harvestable,
                          const CommanderData* attacker);
  static Loot GetLootList(const Context& context, const ObjectData& harvestable, bool includeCommonLoot,
                          EntityData* groupEntity, const CommanderData* commander);
};
