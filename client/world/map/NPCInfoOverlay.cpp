/*
 * Shows the name of a target and a row of what can be won there, with a button to share its
 * position. CreateElement does the lookups once and stores name and loot in the properties; Render
 * only lays them out. An entity that is not a player's takes precedence over an object on the map,
 * and the choice also decides which heading the loot gets.
 */
#include "client/world/map/NPCInfoOverlay.h"

#include "client/army/harvest/HarvestableGridView.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/LootUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/bookmarks/BookmarkOptionsView.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"

static constexpr int kMaxCentered = 5;

ReactiveViewLayer::ElementPtr NPCInfoOverlay::CreateElement(const HexOverlayProperties& generalProps) {
  NPCInfoOverlayProperties props{generalProps};
  // Binds references to the two pointers in generalProps, without copying them.
  const auto& [entity, object] = std::tie(generalProps.entity, generalProps.objectData);
  // A player's entity does not count here, so the branches below then fall back to the object, if
  // there is one.
  props.isRewards = entity && !CombatInstanceData::IsPlayer(entity->uid);
  std::string commanderId;
  if (props.isRewards) {
    commanderId = entity->configId;
    props.lootList = WorldViewUtils::CalcOutpostRewards(entity.get());
  } else if (object) {
    commanderId = object->commanderId;
    // Loot data is optional; null tells GetDisplableLoot that the object has none.
    props.lootList = WorldShared::LootUtils::GetDisplableLoot(LocalPlayerUtils::Faction(),
                                                              object->lootData ? &*object->lootData : nullptr);
  }
  // If there is no configuration for the id, the name keeps its default, "NPC".
  if (const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId)) {
    props.name = commander->FlavorName();
  }
  return Element<NPCInfoOverlay>("NPCInfo", std::move(props));
}

ReactiveViewLayer::ElementPtr NPCInfoOverlay::Render() {
  auto root = GetComponentRoot();
  const auto panel =
      root->Add(Prefab("HexInfo", "UI/SharedComponents/Widgets/ui_generalHexOverlay_01_pre", {}, Flags::PooledUI));
  panel->Add(Bind("ContentFrame/Title", GOP().SetLabelText(props->name)));
  panel->Add(Bind("ContentFrame/LootLabel", GOP().SetLabelText(props->isRewards ? "ID_NPC_BASE_LOOT" : "ID_NPC_LOOT")));
  panel->Add(Bind("ContentFrame/Grid"))
      ->Add(Element<SimpleScrollViewComponent>("Scroller", {.contentID = props->name,
                                                            .movement = toolkit::ScrollView::Movement::Horizontal,
                                                            .contentPivot = toolkit::Pivot::Left}))
      ->Add(HarvestableGridView::Element(props->lootList, kMaxCentered, CostButton::LabelStyle::Reward));
  // Sharing needs a hex. The object's position goes first, then the hex that the entity comes
  // from; with neither, the button is left unbound.
  if (props->objectData || props->entity) {
    const HexPos hex = props->objectData ? props->objectData->pos : props->entity->pos.prev;
    panel->Add(BookmarkOptionsView::ShareButton("ContentFrame/ShareButton", props->name, hex));
  }
  return root;
}
