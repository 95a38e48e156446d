#pragma once

#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/rules/world/ObjectData.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/view/ViewElement.h"

class ClientContinentContext;

// Loot of a harvestable on the map: what an army can expect, has collected, or could steal. Main thread.
struct HarvestableGridView {
  using Context = ClientContinentContext;
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using EntityData = WorldShared::EntityData;
  using ObjectData = WorldShared::ObjectData;
  using Loot = std::vector<RedeemerObject>;

  // Shows the loot that the army has collected, or that `attacker` could steal from it. More than `maxItemsToCenter`
  // cards are aligned to the left.
  static ElementPtr Element(const Context& context, EntityData& entity, const ObjectData& harvestable,
                            int maxItemsToCenter, const CommanderData* attacker);
  // Shows the loot to expect if `commander` joins the group, or harvests alone if there is no group.
  static ElementPtr ElementWithEntity(const Context& context, const ObjectData& harvestable, bool includeCommonLoot,
                                      int maxItemsToCenter, EntityData* groupEntity = nullptr,
                                      const CommanderData* commander = nullptr);
  static ElementPtr Element(const Loot& loot, int maxItemsToCenter, CostButton::LabelStyle labelStyle);

  // Returns the loot that `Element` shows.
  static Loot GetLootList(const Context& context, EntityData& target, const ObjectData& harvestable,
                          const CommanderData* attacker);
  // Returns the loot that `ElementWithEntity` shows.
  static Loot GetLootList(const Context& context, const ObjectData& harvestable, bool includeCommonLoot,
                          EntityData* groupEntity, const CommanderData* commander);
};
