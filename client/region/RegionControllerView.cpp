/*
 * Builds the element tree of the home base from the rules, the quest manager and the watched town.
 * Render puts region objects, quest givers, buildings and grids into separate groups, and keys
 * their elements by the id of what they show. Placement mode is on while ghostedBuildingConfigId
 * is not empty; AddPlacement then adds the ghost and the grid elements to the groups that Render
 * has made. Nothing is kept between renders, so a change shows up only when the view renders
 * again.
 */
#include "client/region/RegionControllerView.h"

#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/region/QuestGiverView.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/perches/SkyreaverPerchView.h"
#include "client/region/scene/BuildingView.h"
#include "client/region/scene/CampaignObjectView.h"
#include "client/region/scene/GhostBuildingView.h"
#include "client/region/scene/GriddedCursorView.h"
#include "client/region/scene/GroundGridView.h"
#include "client/region/scene/RegionObjectView.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"

static constexpr const char* kGridCursor = "Prefabs/Region/RegionGridCursor";

ReactiveViewLayer::ElementPtr RegionControllerView::Render() {
  auto root = GetComponentRoot();
  auto objects = root->Add(Group("RegionObjects"));
  for (const RegionObjects* row :
       RulesFacade::Instance().GetRegionObjectsConfigForFaction(LocalPlayerUtils::Faction())) {
    // A row without a prefab has nothing to show in the scene.
    if (row->prefab.empty()) continue;
    const RegionObjectProps properties{.regionObjectId = row->id};
    objects->Add(row->viewType == "CampaignObject"   ? Element<CampaignObjectView>(row->id, properties)
                 : row->viewType == "SkyreaverPerch" ? Element<SkyreaverPerchView>(row->id, properties)
                                                     : Element<RegionObjectView>(row->id, properties));
  }
  AddQuestGivers(*root->Add(Group("QuestGivers")));
  auto buildings = root->Add(Group("Buildings"));
  auto grids = root->Add(Group("Grids"));
  for (const auto& building : town->buildings) {
    buildings->Add(
        Element<BuildingView>(building->entityId, {.buildingData = building,
                                                   .revision = town.Revision(),
                                                   .isGhosted = building == town->ghostedBuilding,
                                                   .isPlacementModeActive = !town->ghostedBuildingConfigId.empty(),
                                                   .isSelected = building->entityId == town->selectedBuildingId,
                                                   .isSelectModeActive = !town->selectedBuildingId.empty()}));
  }
  if (!town->ghostedBuildingConfigId.empty()) AddPlacement(*buildings, *grids);
  return root;
}

void RegionControllerView::ComponentDidMount() {
  QuestManager* quests = QuestManager::Instance();
  // ShowQuestGivers belongs to the quest manager, not to the town, so a toggle needs its own
  // subscription to cause a render. Without a manager there is nothing to listen to, and
  // AddQuestGivers adds nothing either.
  if (quests) Listen(quests->onToggleQuestGivers, &RegionControllerView::OnToggleQuestGivers);
}

// Quest givers are hidden while a building is selected.
void RegionControllerView::AddQuestGivers(ReactiveViewLayer::ViewElement& givers) const {
  const QuestManager* quests = QuestManager::Instance();
  if (!quests) return;
  for (const QuestGiverData& giver : quests->QuestGivers) {
    const QuestGiversConfig* config = RulesFacade::Instance().GetQuestGiversConfig(giver.giverId);
    // Only subgivers wait for the "challenges" unlock; a giver without a config counts as
    // unlocked. Hidden givers are still added, with isVisible false, rather than left out of the
    // tree.
    const bool isUnlocked = !config || !config->isSubgiver || LocalPlayerUtils::IsUnlocked("challenges");
    givers.Add(Element<QuestGiverView>(
        giver.giverId, {.giverId = giver.giverId,
                        .isVisible = isUnlocked && quests->ShowQuestGivers && town->selectedBuildingId.empty()}));
  }
}

void RegionControllerView::AddPlacement(ReactiveViewLayer::ViewElement& buildings,
                                        ReactiveViewLayer::ViewElement& grids) const {
  for (const auto& building : town->buildings) {
    // The null config makes the loop skip the building that is being moved: its cursor is the
    // GhostGrid below, not one at its old position. Buildings without a config or that cannot move
    // get no cursor either.
    const BuildingConfig* config = building == town->ghostedBuilding ? nullptr : building->Config();
    if (!config || !LocalBuildingUtils::CanBuildingMove(*config)) continue;
    grids.Add(Element<GriddedCursorView>(building->entityId, kGridCursor,
                                         {.buildingConfigId = building->buildingConfigId, .ghostPos = building->pos}));
  }
  const std::string& ghost = town->ghostedBuildingConfigId;
  buildings.Add(Element<GhostBuildingView>("GhostBuilding", {.buildingConfigId = ghost}));
  grids.Add(Element<GroundGridView>("GroundGrid", "Prefabs/Region/RegionGridPrefab"));
  // The one cursor marked moveable. It has no ghostPos, unlike the cursors above, which mark where
  // the other buildings stand.
  grids.Add(Element<GriddedCursorView>("GhostGrid", kGridCursor, {.buildingConfigId = ghost, .moveable = true}));
}
