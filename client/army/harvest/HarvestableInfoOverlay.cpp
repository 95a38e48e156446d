/*
 * Fills a pooled panel for one harvestable with its loot, name, share button and loot label, plus
 * a protection badge for low tiers. Whether an entity with harvest data is present decides both
 * the loot shown and its label, so Loot and LootText branch on the same check. After mounting, a
 * clock tick compares the collected amount with the highest one seen and asks for a new render
 * only when it has grown.
 */
#include "client/army/harvest/HarvestableInfoOverlay.h"

#include "client/army/harvest/HarvestableGridView.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkOptionsView.h"
#include "client/ui/kit/GenericModal.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr HarvestableInfoOverlay::Render() {
  auto root = GetComponentRoot();
  const auto panel =
      root->Add(Prefab("HexInfo", "UI/SharedComponents/Widgets/ui_generalHexOverlay_01_pre", {}, Flags::PooledUI));
  // Added before the config lookup, so a harvestable without a config still shows its loot, but no
  // title, share button or label.
  panel->Add(Bind("ContentFrame/Grid"))->Add(Loot());
  const std::string& id = props->objectData->configId;
  const auto* config = WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(id);
  if (!config) {
    engine::log::Error("No WorldHarvestableConfig found for harvestable id = {}", id);
    return root;
  }
  panel->Add(Bind("ContentFrame/Title", GOP().SetLabelText(config->FlavorName())));
  panel->Add(
      BookmarkOptionsView::ShareButton("ContentFrame/ShareButton", config->FlavorName(), props->objectData->pos));
  panel->Add(Bind("ContentFrame/LootLabel", GOP().SetLabelText(LootText(*config))));
  // The comparison is strict: with safeUntilTier 3, tiers 1 and 2 get the badge and tier 3 does
  // not.
  if (props->objectData->tier < config->safeUntilTier) {
    panel->Add(Bind("ContentFrame/InfoContainer"))
        ->Add(Prefab("ProtectedResourceWidget", kProtectedWidgetPrefab,
                     GOP().SetOnClick(this, &HarvestableInfoOverlay::OnProtectedResourceIconClicked)));
  }
  return root;
}

ElementPtr HarvestableInfoOverlay::Loot() const {
  const ClientContinentContext& context = **continentContext;
  if (!IsHarvesting()) {
    return HarvestableGridView::ElementWithEntity(context, *props->objectData, /*includeCommonLoot=*/true,
                                                  kMaxItemsToCenter);
  }
  // The null attacker asks for what the army has collected, not for what could be stolen.
  return HarvestableGridView::Element(context, *props->entity, *props->objectData, kMaxItemsToCenter, nullptr);
}

const char* HarvestableInfoOverlay::LootText(const WorldHarvestableConfig& config) const {
  if (IsHarvesting()) {
    const bool isEnemy =
        WorldShared::CombatUtils::AreEnemies(*props->entity, LocalPlayerUtils::uid(), AllianceUtils::LocalAID());
    return isEnemy ? "ID_UI_HARVEST_STEALABLE_RESOURCES" : "ID_UI_HARVEST_COLLECTING_RESOURCES";
  }
  return config.activity == WorldHarvestableActivity::RallyOnly ? "ID_UI_HARVEST_RESOURCES_PER_ARMY"
                                                                : "ID_UI_HARVEST_AVAILABLE_RESOURCES";
}

void HarvestableInfoOverlay::ComponentDidMount() {
  PinnedView::ComponentDidMount();
  Listen(NoxTimeManager::Instance().OnHuxTick, &HarvestableInfoOverlay::OncePerSecond);
}

// Runs while `props` still holds the old values, so the two object ids can differ here. Without
// the reset, a high amount from the previous harvestable would hold back redraws for the next one.
void HarvestableInfoOverlay::ComponentWillUpdate(const HexOverlayProperties& newProps) {
  if (newProps.objectData->oid != props->objectData->oid) numLoot = 0;
}

void HarvestableInfoOverlay::OncePerSecond() {
  if (!IsHarvesting()) return;
  const std::int32_t collectedQuantity =
      WorldShared::HarvestUtils::GetQuantityCollected(**continentContext, *props->entity);
  // Equal or lower amounts cause no render: after 40, another 40 is ignored, while 45 is stored
  // and redraws the panel.
  if (collectedQuantity <= numLoot) return;
  numLoot = collectedQuantity;
  MarkDirty();
}

void HarvestableInfoOverlay::OnProtectedResourceIconClicked() {
  AudioClick::Play();
  GenericModal::OpenSingle("ID_UI_PROTECTED_RESOURCE_TITLE", "ID_UI_PROTECTED_RESOURCE_DESCRIPTION", "ID_OK");
}
