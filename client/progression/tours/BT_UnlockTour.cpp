/*
 * Guides the player to a locked building and on to a button. The steps depend on their order: the
 * region must be reached before the camera can move to the building, and the button is pointed at
 * only once the unlock popup is on top.
 */
#include "client/progression/tours/BT_UnlockTour.h"

#include "client/progression/tours/PlaceTours.h"
#include "client/progression/tours/TourSteps.h"
#include "client/region/data/BuildingData.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"

namespace {

class BT_PointToUnlock : public BTBehavior {
 public:
  // The building must not be null, because Update reads its entity id without a test.
  explicit BT_PointToUnlock(std::shared_ptr<BuildingData> data) : m_data(std::move(data)) {}
  Status Update() override {
    if (!m_pannedTo && TourView().RegionReady()) {
      TourManager::Instance().PointToBuilding(m_data->entityId);
      m_pannedTo = true;
    }
    const auto* windows = Hux::WindowManager::Instance();
    const auto top = windows ? windows->Peek(QueltWindowLayer::Popup()) : nullptr;
    // Only the topmost popup counts. While another one covers the unlock popup, the step keeps
    // waiting.
    return top && top->name == "UnlockPopup" ? Status::Success : Status::Running;
  }

 private:
  const std::shared_ptr<BuildingData> m_data;
  bool m_pannedTo = false;
};

}  // namespace

BT_UnlockTour::BT_UnlockTour(const std::shared_ptr<BuildingData>& building) {
  Add<BT_AutoGoToRegion>();
  Add<BT_PointToUnlock>(building);
  Add<BT_PointToButton>();
  Add<BTAbort>();
}
