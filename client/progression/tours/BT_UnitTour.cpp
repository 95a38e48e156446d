/*
 * Guides the player to the training grounds and then to the card of one unit. The building is
 * looked up when the tour is constructed, and the first pointing step fails without it. That step
 * points once and waits until the loadout window is open; only then does the next step point at
 * the unit's card, and the abort ends the tour.
 */
#include "client/progression/tours/BT_UnitTour.h"

#include "client/army/units/ArmyLoadoutUI.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"

bool BT_UnitTour::IsViewingMatchingUI() {
  return TourView().CurrentState().View == ReactiveViewLayer::ViewState::ViewMode::ArmyLoadoutUI &&
         ArmyLoadoutUI::IsOpen();
}

static std::shared_ptr<BuildingData> FindTrainingGrounds() {
  const auto buildings = LocalBuildingUtils::GetBuildingsOfClass(BuildingConfig::TRAINING);
  return buildings.empty() ? nullptr : buildings.front();
}

namespace {

struct BT_PointToTrainingGrounds : NodeOf<BT_UnitTour> {
  using NodeOf::NodeOf;
  Status Update() override {
    constexpr float kSeconds = 20;
    if (!TourView().AtRegion() || !tour.Building) return Status::Failure;
    // Tested before any pointing, so a player who has already opened the window goes straight on
    // to the card.
    if (BT_UnitTour::IsViewingMatchingUI()) return Status::Success;
    // While the region does not allow pointing, `pointed` stays false and the next tick tries
    // again.
    if (pointed || !TourView().CanPointAtRegionObjects()) return Status::Running;
    pointed = true;
    TourManager::Instance().PointToBuilding(tour.Building->entityId, /*wantsPointer=*/true, /*wantsCameraMove=*/true,
                                            kSeconds);
    return Status::Running;
  }
  bool pointed = false;
};

struct BT_PointToUnitIcon : NodeOf<BT_UnitTour> {
  using NodeOf::NodeOf;
  Status Update() override {
    TourManager::Instance().PointToUnitOption(tour.UnitId);
    return Status::Success;
  }
};

}  // namespace

// Building keeps the result of this one search, so training grounds that are built later do not
// count for this tour.
BT_UnitTour::BT_UnitTour(std::string unitId) : UnitId(std::move(unitId)), Building(FindTrainingGrounds()) {
  Add<BT_ComeToRegion>();
  auto& train = Add<BTSequence>();
  train.Add<BT_IsRegionReady>();
  train.Add<BT_PointToTrainingGrounds>(*this);
  train.Add<BT_PointToUnitIcon>(*this);
  train.Add<BTAbort>();
}
