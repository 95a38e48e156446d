#include "client/region/RegionGameplayOverlay.h"

#include "client/progression/unlocks/UnlockableOverlay.h"
#include "client/region/BuildingPlacementButtons.h"
#include "client/region/overlay/BuildingOverlay.h"
#include "client/region/overlay/QuestGiverOverlay.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"

ReactiveViewLayer::ElementPtr RegionGameplayOverlay::Render() {
  auto root = GetComponentRoot();
  auto buildings = root->Add(Group("Buildings"));
  if (!town->ghostedBuildingConfigId.empty()) {
    buildings->Add(Element<BuildingPlacementButtons>("GhostUI", "UI/SharedComponents/BuildingPlacementButtons",
                                                     {.buildingConfigId = town->ghostedBuildingConfigId}));
  }
  if (menu->IsFlagSet(HUDVisibilityFlags::LockPicks)) AddPicks(*root->Add(Group("QuestGivers")));
  if (!menu->IsFlagSet(HUDVisibilityFlags::BuildingImageUI)) return root;
  for (const auto& building : town->buildings) {
    buildings->Add(
        Element<BuildingOverlay>(building->entityId, {.buildingData = building, .revision = town.Revision()}));
  }
  return root;
}

// Who is still locked has nothing to tell.
void RegionGameplayOverlay::AddPicks(ReactiveViewLayer::ViewElement& picks) {
  const RulesFacade& rules = RulesFacade::Instance();
  for (const RegionObjects* row : rules.GetRegionObjectsConfigForFaction(LocalPlayerUtils::Faction())) {
    const std::string_view unlock = row->unlockId;
    const bool canBeHad = rules.GetUnlocksConfig(unlock) || unlock.starts_with("rental");
    if (canBeHad && !LocalPlayerUtils::IsUnlocked(unlock)) {
      picks.Add(Element<UnlockableOverlay>(row->id, {.object = row}));
    } else if (unlock.starts_with("challenges") || unlock.starts_with("Campaign")) {
      picks.Add(Element<QuestGiverOverlay>(row->id, {.giverId = row->id}));
    }
  }
}
