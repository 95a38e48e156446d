/*
 * Turns the data of one building into up to three sibling objects below a common root: scaffold,
 * badge and model. Render decides which of them exist and where they stand. OnBuildingModelChanged
 * then looks up colliders and behaviours on a new model, and Refresh, which runs after the mount
 * and after each update, hands them the current data and sets what is visible.
 * ShouldComponentUpdate decides whether new properties lead to an update at all.
 */
#include "client/region/scene/BuildingView.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "client/core/runtime/Util.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/life/Decorations.h"
#include "client/region/life/VillagerNavManager.h"
#include "client/region/scene/CraftEntityInfo.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/region/scene/SleepIndicator.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionGrid.h"
#include "client/world/map/objects/WorldViewUtils.h"

using engine::SceneObject;

// The scaffold's model fits the largest buildings, which cover six cells each way.
static engine::Vector3 ScaffoldScale(const BuildingConfig& config) {
  // The footprint scales linearly, but the height only by the square root of the longer side, so
  // small scaffolds don't become too flat. A building of 3 by 3 cells gets 0.5 in x and z but
  // about 0.71 in y, and one of 6 by 6 gets 1 throughout.
  constexpr float kCells = 6;
  const RegionPos size = RegionGrid::SizeOf(config);
  const float x = static_cast<float>(size.px) / kCells, z = static_cast<float>(size.py) / kCells;
  return {x, std::sqrt(std::max(x, z)), z};
}

ReactiveViewLayer::ElementPtr BuildingView::Render() {
  auto root = GetComponentRoot();
  const BuildingData& building = *props->buildingData;
  const BuildingConfig* config = building.Config();
  // Without a config there is no prefab to name, so the root stays without children. Refresh
  // therefore checks each child before it uses it.
  if (!config) return root;
  engine::Vector3 position;
  engine::Quaternion rotation;
  LocalBuildingUtils::GetBuildingPositionAndRotation(building, position, rotation);
  const std::string_view scaffold = config->UpgradePrefabId, model = config->PrefabId;
  // A config with an empty UpgradePrefabId gets no scaffold. The scaffold stays unrotated even if
  // the model is turned.
  if (building.IsUpgrading() && !scaffold.empty()) {
    root->Add(Prefab("UpgradeScaffold", std::string(scaffold),
                     GOP()
                         .SetGlobalPosition(position)
                         .SetGlobalRotation(engine::kNoRotation)
                         .SetLocalScale(ScaffoldScale(*config))));
  }
  // Buildings that can't be moved load their badge and model synchronously. The scaffold doesn't
  // get this flag.
  const Flags loading = config->CanMove ? Flags::None : Flags::LoadPrefabSync;
  if (building.level > 0) root->Add(Prefab("LevelBadge", "ui3d_LevelIndicator_02_pre", GOP(), loading));
  root->Add(Prefab("BuildingModel", std::string(model), GOP().SetGlobalPosition(position).SetGlobalRotation(rotation),
                   loading));
  return root;
}

// The data is compared by its address, so a change in place is noticed only through `revision`:
// the same pointer with revision 5 instead of 4 causes an update. A new property that affects the
// view must be added to this tuple.
bool BuildingView::ShouldComponentUpdate(const Properties& newProps, const State&) {
  const auto visibleState = [](const Properties& properties) {
    return std::tuple(properties.buildingData.get(), properties.revision, properties.isGhosted,
                      properties.isPlacementModeActive, properties.isSelected, properties.isSelectModeActive);
  };
  return visibleState(newProps) != visibleState(*props);
}

// What villagers do at buildings of these types.
static constexpr std::pair<std::string_view, VillagerJob::jobType> kBuildingTypeToJobType[] = {
    {"FirePit", VillagerJob::jobType::PokeFirePit},
    {"FirePitAdvanced", VillagerJob::jobType::PokeFirePit},
    {"HarvesterWood", VillagerJob::jobType::UnloadHere},
    {"HarvesterFoodTehlani", VillagerJob::jobType::UnloadHere},
    {"HarvesterPlantTehlani", VillagerJob::jobType::UnloadHere},
    {"HarvesterDTehlani", VillagerJob::jobType::UnloadHere},
    {"HarvesterETehlani", VillagerJob::jobType::UnloadHere},
};

// Everything found on the previous model is dropped first, so a null model leaves no stale
// references. The new model gets its data later, from Refresh.
void BuildingView::OnBuildingModelChanged(SceneObject* model) {
  colliders.clear();
  behaviours.clear();
  upgradeIndicatorLocator = nullptr;
  if (!model) return;
  std::vector<engine::Collider*> ownColliders;
  model->AppendAll(ownColliders);
  colliders.assign(ownColliders.begin(), ownColliders.end());
  const BuildingConfig* config = props->buildingData->Config();
  if (colliders.empty()) {
    engine::log::Error("The model {} of {} has no collider", model->Name(), props->buildingData->buildingConfigId);
  }
  SceneObject* locator = Hux::Util::GetObjectExactMatch(model, "UpgradeIndicatorContainer");
  // A model without the container carries the badge at its own position.
  upgradeIndicatorLocator = locator ? locator : model;
  model->GetOrAdd<CraftEntityInfo>();
  if (config && SleepIndicator::UsesSleepIndicator(*config)) model->GetOrAdd<SleepIndicator>();
  if (config) TintHousingColor::UpdateGameObject(*model, config->id);
  for (const auto& [buildingType, jobType] : kBuildingTypeToJobType) {
    if (!config || config->BuildingType != buildingType) continue;
    // A model may already have a job from an earlier building, so the component is reused and its
    // type overwritten.
    VillagerJob& job = model->GetOrAdd<VillagerJob>();
    job.JobType = jobType;
    VillagerNavManager::AddJob(job);
  }
  // This search has to follow the GetOrAdd calls above. Otherwise a CraftEntityInfo that was just
  // added would be missing from the list and never learn its building.
  const auto found = Hux::Util::FindAllComponents<BuildingViewBehaviour>(model);
  behaviours.assign(found.begin(), found.end());
}

void BuildingView::Refresh() {
  const std::shared_ptr<BuildingData>& building = props->buildingData;
  const BuildingConfig* config = building->Config();
  if (levelBadge) ShowLevel(*levelBadge);
  for (const auto& behaviour : behaviours) {
    if (behaviour) behaviour->SetBuildingData(building);
  }
  if (buildingModelGO) RegionGameObjectStore::Instance().Set(building->entityId, buildingModelGO.Get());
  // Only jobs at fire pits depend on crafting. Jobs of type UnloadHere stay as they were added.
  if (auto* job = buildingModelGO ? buildingModelGO->Get<VillagerJob>() : nullptr;
      job && job->JobType == VillagerJob::jobType::PokeFirePit) {
    // Villagers only tend the fire while something is being crafted.
    job->CheckIfAddJob(CraftUtils::GetNumPending(*building) > 0);
  }

  // Select mode overrides the ghosted state: a selected building shows its model even if it is
  // ghosted, while badge and scaffold are hidden for all buildings, including the selected one.
  bool isModelShown = !props->isGhosted, areSignsShown = isModelShown;
  if (props->isSelectModeActive) {
    // The center of the town and its gate stay visible, for orientation.
    isModelShown =
        props->isSelected ||
        (config && (config->BuildingClass == BuildingConfig::COMMONS || config->BuildingClass == BuildingConfig::GATE));
    areSignsShown = false;
  }
  if (buildingModelGO) buildingModelGO->SetActive(isModelShown);
  if (levelBadge) levelBadge->SetActive(areSignsShown);
  if (upgradeScaffold) upgradeScaffold->SetActive(areSignsShown);
  for (const auto& collider : colliders) {
    // In placement mode only the ghosted building keeps its colliders enabled, so the others can't
    // be hit.
    if (collider) collider->SetEnabled(props->isGhosted || !props->isPlacementModeActive);
  }
}

// Shows the level and whether the building can be upgraded: green if everything is available, yellow if only goods are
// missing.
void BuildingView::ShowLevel(SceneObject& badge) const {
  const BuildingData& building = *props->buildingData;
  // The badge is a sibling of the model and not its child, so its position has to be copied from
  // the locator.
  if (upgradeIndicatorLocator) badge.SetPosition(upgradeIndicatorLocator->Position());
  badge.SetLocalRotation(engine::FromEuler({-31.17f, -10.73f, 37.23f}));
  WorldViewUtils::SetNumber(&badge, building.level);
  const bool canUpgrade = !building.IsUpgrading() && LocalBuildingUtils::CanUpgrade(building);
  // The two signs exclude each other, because this one requires that `canUpgrade` is false. During
  // an upgrade both are false and neither sign shows.
  const bool lacksGoods =
      !building.IsUpgrading() && !canUpgrade && LocalBuildingUtils::FulfillsRequirementsForUpgrade(building);
  const auto showSign = [&](const char* sign, bool isShown) {
    if (SceneObject* object = Hux::Util::GetObjectExactMatch(&badge, sign)) object->SetActive(isShown);
  };
  showSign("UpgradeGreen", canUpgrade);
  showSign("UpgradeYellow", lacksGoods);
}
