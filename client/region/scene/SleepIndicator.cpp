/*
 * Hangs an indicator above a building and shows it while the building has nothing to do.
 * SetBuildingData creates the indicator once, stores the data and forces an update; after that
 * OnUpdate asks IsIdle again at a fixed interval. Without an indicator, updates do nothing.
 */
#include "client/region/scene/SleepIndicator.h"

#include "client/assets/BundleManager.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/Time.h"

REGISTER_CLASS(SleepIndicator, BuildingViewBehaviour);

bool SleepIndicator::UsesSleepIndicator(const BuildingConfig& buildingConfig) {
  return buildingConfig.BuildingClass == BuildingConfig::CRAFTING ||
         buildingConfig.BuildingClass == BuildingConfig::TECH;
}

void SleepIndicator::SetBuildingData(const std::shared_ptr<BuildingData>& newBuildingData) {
  constexpr float kHeight = 6.5f;
  if (!sleepIndicator) {
    // If loading fails, this stays empty and the next call of SetBuildingData tries again.
    static engine::Ref<engine::SceneObject> source;  // template, shared by all buildings
    if (!source) source = BundleManager::Load("UI/SharedComponents/SleepIndicator");
    if (source) {
      sleepIndicator = source->Instantiate(&Owner());
      sleepIndicator->SetLocalPosition({0, kHeight, 0});
      sleepIndicator->SetLocalScale(engine::Vector3(1));
    }
  }
  buildingData = newBuildingData;
  // Zero lets the call below pass the interval check, so that new data shows at once instead of up
  // to 0.3 seconds later.
  nextUpdateTime = 0;
  OnUpdate();
}

void SleepIndicator::OnUpdate() {
  constexpr float kIntervalSeconds = 0.3f;
  const float now = engine::time::Game();
  if (!sleepIndicator || now < nextUpdateTime) return;
  nextUpdateTime = now + kIntervalSeconds;
  sleepIndicator->SetActive(IsIdle());
}

bool SleepIndicator::IsIdle() const {
  const BuildingConfig* config = buildingData ? buildingData->Config() : nullptr;
  if (!config) return false;
  if (config->BuildingClass == BuildingConfig::CRAFTING) {
    const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
    // A missing tracker means not idle here, whereas missing research data below means idle.
    return tracker && tracker->CanPointAtRegionObjects() && CraftUtils::HasCraftData(*buildingData) &&
           CraftUtils::GetNumPending(*buildingData) == 0;
  }
  if (config->BuildingClass != BuildingConfig::TECH ||
      !LocalPlayerUtils::IsUnlocked(BySide("TechTree", "TechTreeKovant"))) {
    return false;
  }
  const auto* research = NoxSkillTreeManager::Instance();
  // Research is busy only if something is being finalized, skill trees are present and time
  // remains. At 0 seconds left the building already counts as idle.
  return !research || !research->HasAnyFinalizing() || !research->HasSkillTrees() ||
         research->GetFinalizeTimeRemaining() <= 0;
}
