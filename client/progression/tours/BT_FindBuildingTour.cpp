/*
 * Leads the player to the home base and points at a building there. Pointing does not end the
 * tour: the last step keeps running until the player leaves the region, then fails, and the
 * selector moves on to BTAbort.
 */
#include "client/progression/tours/BT_FindBuildingTour.h"

#include "client/progression/tours/BuildingSteps.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/data/BuildingData.h"
#include "client/ui/kit/UIUtils.h"

namespace {

class BT_PointAtBuilding : public BTBehavior {
 public:
  explicit BT_PointAtBuilding(std::shared_ptr<BuildingData> sourceBuilding)
      : SourceBuilding(std::move(sourceBuilding)) {}
  void Initialize() override { TourManager::Instance().ResetTimout(); }
  Status Update() override {
    if (!TourView().AtRegion()) return Status::Failure;
    // While popups are open, the pointing is put off: PointOnce is not called, and the flag stays
    // set for a later tick.
    if (!Hux::UIUtils::ArePopupsOpen()) BuildingSteps::PointOnce(m_pendingValidViewState, SourceBuilding);
    return Status::Running;
  }

 private:
  const std::shared_ptr<BuildingData> SourceBuilding;
  bool m_pendingValidViewState = true;
};

}  // namespace

BT_FindBuildingTour::BT_FindBuildingTour(const std::shared_ptr<BuildingData>& sourceBuilding,
                                         const std::string& /*sourceBuildingConfigId*/) {
  if (!sourceBuilding) return;
  Add<BT_ComeToRegion>();
  auto& find = Add<BTSequence>();
  find.Add<BT_AtRegion>();
  find.Add<BT_IsRegionReady>();
  find.Add<BT_PointAtBuilding>(sourceBuilding);
  Add<BTAbort>();
}
