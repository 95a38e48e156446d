/*
 * Guides the player to the building that yields an item and stops once it is harvested or the
 * harvest view is open. The constructor hangs a pointing step and an abort behind the common steps
 * of the base class. While the pointing step runs, its tick and the harvest event share one flag:
 * the event sets it, and the next tick turns it into success.
 */
#include "client/progression/tours/BT_GatherItemTour.h"

#include "client/progression/tours/BuildingSteps.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/data/BuildingData.h"
#include "client/region/harvest/HarvestingManager.h"

bool BT_GatherItemTour::IsViewingMatchingHarvestUI() const {
  return SourceBuilding && TourView().CurrentState().View == ReactiveViewLayer::ViewState::ViewMode::HarvestUI;
}

namespace {

// Always stops listening at the end of its run, because later harvests must not hide the pointers of other tours.
struct BT_Gather_PointAtGatherBuilding : StepOf<BT_GatherItemTour>, Hux::Listening {
  using StepOf::StepOf;
  void Initialize() override {
    StepOf::Initialize();
    Listen(HarvestingManager::Instance().OnHarvest, &BT_Gather_PointAtGatherBuilding::OnHarvest);
  }
  void Terminate(Status) override { StopListening(); }
  Status Update() override {
    if (!TourView().AtRegion() || !tour.SourceBuilding) return Status::Failure;
    if (tour.IsViewingMatchingHarvestUI() || m_bHarvested) return Status::Success;
    BuildingSteps::PointOnce(m_pendingValidViewState, tour.SourceBuilding);
    return Status::Running;
  }
  void OnHarvest(const std::shared_ptr<BuildingData>& buildingData) {
    // A harvest is ignored only if it fails both tests, so a harvest at another building with the
    // same config row also ends the step.
    if (buildingData->buildingConfigId != tour.SourceBuildingConfigId && buildingData != tour.SourceBuilding) return;
    m_bHarvested = true;
    TourManager::Instance().HidePreviousPointer();
  }
  bool m_pendingValidViewState = true, m_bHarvested = false;
};

}  // namespace

BT_GatherItemTour::BT_GatherItemTour(const std::string& itemId, const BuildingPtr& sourceBuilding,
                                     const std::string& sourceBuildingConfigId)
    : BT_SourceBuildingTour(itemId, sourceBuilding, sourceBuildingConfigId) {
  if (!SourceBuildingConfig) return;
  auto& enter = AddCommonSteps(sourceBuildingConfigId).Add<BTSequence>();
  enter.Add<BT_Gather_PointAtGatherBuilding>(*this);
  enter.Add<BTAbort>();
}
