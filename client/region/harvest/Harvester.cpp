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

REGISTER_CLASS(Harvester, BuildingViewBehaviour);

void Harvester::OnCreate() {
  Show(FillState::Empty);
  ReactiveViewLayer::Dispatcher::RegisterHandler(this, &Harvester::OnHarvesterPopupClose);
}

void Harvester::OnDestroy() {
  ReactiveViewLayer::Dispatcher::UnregisterHandler(this, &Harvester::OnHarvesterPopupClose);
}

void Harvester::OnEnable() {
  NoxTimeManager::Instance().OnHuxTick += {this, &Harvester::Refresh};
  HarvestingManager::Instance().OnHarvest += {this, &Harvester::OnHarvest};
  Refresh();
}

void Harvester::OnDisable() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &Harvester::Refresh};
  HarvestingManager::Instance().OnHarvest -= {this, &Harvester::OnHarvest};
}

void Harvester::SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) {
  _building = buildingData;
  Show(FindFillState());
}

void Harvester::ShowAllSlots() { Show(FillState::Full); }

void Harvester::OnHarvest(const std::shared_ptr<BuildingData>& harvested) {
  if (harvested == _building) Refresh();
}

void Harvester::Refresh() {
  if (!_building) return;
  const FillState fillState = FindFillState();
  if (fillState != _fillState) Show(fillState);
}

Harvester::FillState Harvester::FindFillState() const {
  const BuildingConfig* building = _building ? _building->Config() : nullptr;
  const HarvesterConfig* config =
      building ? RulesFacade::Instance().GetHarvesterConfig(building->BuildingType, std::max(1, _building->level))
               : nullptr;
  if (!config) return FillState::Empty;
  if (RegionHarvestUtils::CollectorIsFull(*_building, *config)) return FillState::Full;
  const float yield = RegionHarvestUtils::GetYield(*_building, *config, Hux::Time::NowMS());
  if (2 * yield >= static_cast<float>(RegionHarvestUtils::GetMaxYield(*_building, *config))) return FillState::HalfFull;
  return yield >= 1 ? FillState::Low : FillState::Empty;
}

std::array<engine::SceneObject*, 3> Harvester::Stages() const {
  return {FillStateLow.Get(), FillStateHalfFull.Get(), FillStateFull.Get()};
}

void Harvester::Show(FillState fillState) {
  _fillState = fillState;
  const auto stages = Stages();
  const bool isComplete = std::ranges::find(stages, nullptr) == stages.end();
  for (int k = 0; k < 3; ++k) {
    if (stages[k]) stages[k]->SetActive(isComplete && static_cast<int>(fillState) >= k);
  }
  ShowWork();
}

// The harvester works until it is full.
void Harvester::ShowWork() {
  const bool isFull = _fillState == FillState::Full;
  if (ActiveEffects) ActiveEffects->SetActive(!isFull);
  auto* animation = Owner().GetInChildren<engine::Animation>(true);
  if (!animation) return;
  if (isFull) {
    animation->Stop();
  } else if (!animation->IsPlaying()) {
    animation->Play();
  }
}
