/*
 * Waits until the list of commanders is open, meanwhile pointing at its HUD button. The tick that
 * finds the list open also points at the commander's icon and ends the tour.
 */
#include "client/progression/tours/BT_CommanderTour.h"

#include "client/army/commanders/CommanderListPopup.h"
#include "client/progression/tours/TourSteps.h"

bool BT_CommanderTour::IsViewingMatchingUI() {
  return TourView().CurrentState().View == ReactiveViewLayer::ViewState::ViewMode::CommanderList &&
         CommanderListPopup::Instance();
}

namespace {

struct BT_PointToCommanderList : BTBehavior {
  Status Update() override {
    if (BT_CommanderTour::IsViewingMatchingUI()) return Status::Success;
    // The flag keeps the call's result, so a failed attempt is repeated at the next tick, and
    // after a success the button is not pointed at again.
    if (!m_pointedToHudCommanderButton && (TourView().RegionReady() || TourView().WorldReady())) {
      m_pointedToHudCommanderButton = TourManager::Instance().PointToCommanderButton();
    }
    return Status::Running;
  }
  bool m_pointedToHudCommanderButton = false;
};

struct BT_PointToCommanderIcon : NodeOf<BT_CommanderTour> {
  using NodeOf::NodeOf;
  Status Update() override {
    TourManager::Instance().ResetTimout();
    TourManager::Instance().PointToCommanderIcon(tour.CommanderId);
    return Status::Success;
  }
};

}  // namespace

BT_CommanderTour::BT_CommanderTour(std::string commanderId) : CommanderId(std::move(commanderId)) {
  Add<BT_PointToCommanderList>();
  Add<BT_PointToCommanderIcon>(*this);
  Add<BTAbort>();
}
