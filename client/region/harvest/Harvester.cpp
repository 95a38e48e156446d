/*
 * Keeps the model of a harvester in step with its yield. Clock ticks and harvest events lead to
 * Refresh, which compares the current fill state with the one last shown and calls Show when they
 * differ. Show switches the stage objects and then lets ShowWork start or stop the animation and
 * effects. Everything hangs on _fillState, which Show alone changes.
 */
#include "client/region/harvest/Harvester.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/region/harvest/HarvestingManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/anim/Animation.h"
#include "engine/core/Enum.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(Harvester, BuildingViewBehaviour);

void Harvester::OnCreate() {
  // No building is set yet, so the state is Empty and the harvester appears to be working.
  ShowWork();
  ReactiveViewLayer::Dispatcher::RegisterHandler(this, &Harvester::OnHarvesterPopupClose);
}

void Harvester::OnDestroy() {
  ReactiveViewLayer::Dispatcher::UnregisterHandler(this, &Harvester::OnHarvesterPopupClose);
}

void Harvester::OnEnable() {
  NoxTimeManager::Instance().OnHuxTick += {this, &Harvester::Refresh};
  HarvestingManager::Instance().OnHarvest += {this, &Harvester::OnHarvest};
  // Ticks and harvests go unheard while the object is disabled, so it catches up here.
  Refresh();
}

void Harvester::OnDisable() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &Harvester::Refresh};
  HarvestingManager::Instance().OnHarvest -= {this, &Harvester::OnHarvest};
}

void Harvester::SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) {
  _building = buildingData;
  // Calls Show without comparing states, unlike Refresh. A first building that is Empty equals the
  // initial _fillState, and Refresh would leave its stages untouched.
  if (HasAllStages()) Show(FindFillState());
}

void Harvester::ShowAllSlots() {
  for (engine::SceneObject* stage : Stages()) {
    if (stage) stage->SetActive(true);
  }
}

void Harvester::OnHarvest(const std::shared_ptr<BuildingData>& harvested) {
  if (harvested == _building) Refresh();
}

void Harvester::Refresh() {
  // Show uses the stages without checking them for null, so a model with a missing stage must stop
  // here.
  if (!_building || !HasAllStages()) return;
  const FillState fillState = FindFillState();
  if (fillState != _fillState) Show(fillState);
}

Harvester::FillState Harvester::FindFillState() const {
  const BuildingConfig* building = _building ? _building->Config() : nullptr;
  const HarvesterConfig* config =
      building ? RulesFacade::Instance().GetHarvesterConfig(building->BuildingType, std::max(1, _building->level))
               : nullptr;
  if (!config) return FillState::Empty;
  const float yield = RegionHarvestUtils::GetYield(*_building, *config, Hux::Time::NowMS());
  const auto maxYield = static_cast<float>(config->GetMaxYield());  // ignores buffs, so the yield may exceed it
  // The order of the tests matters, as a full harvester also passes the later ones. With a maximum
  // of 10, a yield of 10 is Full, 5 is HalfFull, 1 is Low and 0.9 is Empty.
  if (yield >= maxYield) return FillState::Full;
  if (2 * yield >= maxYield) return FillState::HalfFull;
  return yield >= 1 ? FillState::Low : FillState::Empty;
}

std::array<engine::SceneObject*, 3> Harvester::Stages() const {
  return {FillStateLow.Get(), FillStateHalfFull.Get(), FillStateFull.Get()};
}

bool Harvester::HasAllStages() const { return FillStateLow && FillStateHalfFull && FillStateFull; }

void Harvester::Show(FillState fillState) {
  _fillState = fillState;
  int k = 0;
  for (engine::SceneObject* stage : Stages()) {
    // Here k counts Low, HalfFull, Full as 0, 1, 2, so Stages() must keep the order of the enum.
    // HalfFull switches on the first two stages; Empty is -1 and switches on none.
    stage->SetActive(static_cast<int>(fillState) >= k);
    // Inactive objects are included because the stage may just have been switched off.
    if (!stage->GetInChildren<engine::Renderer>(engine::Inactive::Included)) {
      engine::log::Error("[ERROR] Harvester [{}] has null renderer[{}], Check the Prefab!", Owner().Name(),
                         engine::EnumName(static_cast<FillState>(k)));
    }
    ++k;
  }
  ShowWork();
}

// The harvester works until it is full.
void Harvester::ShowWork() {
  const bool isFull = _fillState == FillState::Full;
  if (ActiveEffects) ActiveEffects->SetActive(!isFull);
  auto* animation = Owner().GetInChildren<engine::Animation>(engine::Inactive::Included);
  if (!animation) return;
  if (isFull) {
    // Goes by the state last shown and does not compute the yield again.
    animation->Stop();
  } else if (!animation->IsPlaying()) {
    animation->Play();
  }
}
