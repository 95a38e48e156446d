/*
 * Chooses which overlays float above the town, from the watched town, the rules and the visibility
 * flags of the menu. Locked objects get an UnlockableOverlay and quest givers a QuestGiverOverlay;
 * AddPicks and AddQuestGivers fill the same two groups from different sources, each under its own
 * flag. Building overlays come last and depend on a third flag.
 */
#include "client/region/RegionGameplayOverlay.h"

#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/region/QuestGiverOverlay.h"
#include "client/progression/unlocks/UnlockableOverlay.h"
#include "client/region/BuildingPlacementButtons.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/overlay/BuildingOverlay.h"
#include "client/region/scene/RegionObjectView.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Text.h"

ReactiveViewLayer::ElementPtr RegionGameplayOverlay::Render() {
  auto root = GetComponentRoot();
  auto buildings = root->Add(Group("Buildings"));
  // Comes before the flag checks, so the placement buttons appear whatever the menu hides.
  if (!town->ghostedBuildingConfigId.empty()) {
    buildings->Add(Element<BuildingPlacementButtons>("GhostUI", "UI/SharedComponents/BuildingPlacementButtons",
                                                     {.buildingConfigId = town->ghostedBuildingConfigId}));
  }
  auto unlockables = root->Add(Group("Unlockables"));
  auto questGivers = root->Add(Group("QuestGivers"));
  if (menu->IsFlagSet(HUDVisibilityFlags::LockPicks)) AddPicks(*unlockables, *questGivers);
  if (menu->IsFlagSet(HUDVisibilityFlags::Other)) AddQuestGivers(*unlockables, *questGivers);
  // Returns the tree built so far: the placement buttons, picks and quest givers stay even when
  // the building overlays are hidden.
  if (!menu->IsFlagSet(HUDVisibilityFlags::BuildingImageUI)) return root;
  for (const auto& building : town->buildings) {
    buildings->Add(
        Element<BuildingOverlay>(building->entityId, {.buildingData = building, .revision = town.Revision()}));
  }
  return root;
}

// Locked objects show how to unlock them; unlocked quest givers show their quests.
void RegionGameplayOverlay::AddPicks(ViewElement& unlockables, ViewElement& questGivers) {
  const RulesFacade& rules = RulesFacade::Instance();
  for (const RegionObjects* row : rules.GetRegionObjectsConfigForFaction(LocalPlayerUtils::Faction())) {
    const std::string_view unlock = row->unlockId;
    const UnlocksConfig* config = rules.GetUnlocksConfig(unlock);
    // Unlocks whose id starts with "rental" count as obtainable even without a config row.
    const bool isObtainable = config || unlock.starts_with("rental");
    // An object with a locked "challenges" unlock that has a config gets the lock overlay; once
    // unlocked, it falls to the branch below and gets the quest overlay. Other unlocked objects
    // get neither.
    if (isObtainable && !LocalPlayerUtils::IsUnlocked(unlock)) {
      // Ties the lock to the building named by the config's autoUpgrade. Rentals without a config,
      // and players without that building, leave entityId empty.
      const auto upgraded = config ? LocalBuildingUtils::GetBuildingByConfigId(config->autoUpgrade) : nullptr;
      unlockables.Add(Element<UnlockableOverlay>(row->id, {.locatorId = RegionObjectView::LocatorOf(*row),
                                                           .unlockId = row->unlockId,
                                                           .entityId = upgraded ? upgraded->entityId : ""}));
    } else if (engine::ContainsText(unlock, "challenges") || engine::ContainsText(unlock, "Campaign")) {
      questGivers.Add(Element<QuestGiverOverlay>(row->id, {.giverId = row->id}));
    }
  }
}

void RegionGameplayOverlay::AddQuestGivers(ViewElement& unlockables, ViewElement& questGivers) {
  const QuestManager* quests = QuestManager::Instance();
  if (!quests) return;
  const RulesFacade& rules = RulesFacade::Instance();
  for (const QuestGiverData& giver : quests->QuestGivers) {
    const QuestGiversConfig* config = rules.GetQuestGiversConfig(giver.giverId);
    const RegionLocatorConfig* locator = rules.GetRegionLocatorConfig(giver.giverId);
    // Subgivers get no overlay here, and neither do givers without a config.
    if (!config || config->isSubgiver) continue;
    // The locator's unlockConfigId alone decides between the two overlays; the player's progress
    // is not consulted here, as it is in AddPicks.
    if (locator && !locator->unlockConfigId.empty()) {
      unlockables.Add(
          Element<UnlockableOverlay>(giver.giverId, {.locatorId = giver.giverId, .unlockId = locator->unlockConfigId}));
    } else {
      questGivers.Add(Element<QuestGiverOverlay>(giver.giverId, {.giverId = giver.giverId}));
    }
  }
}
