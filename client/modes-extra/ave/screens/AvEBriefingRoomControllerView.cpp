#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"

#include "client/ui/kit/ReactPopup.h"

void AvEBriefingRoomControllerView::Open() {
  ReactPopup::Open<AvEBriefingRoomControllerView>("", "", HUDVisibilityFlags::AvEKickOff, HUDCurrencyFlags::AvEKickOff);
}

ReactiveViewLayer::ElementPtr AvEBriefingRoomControllerView::Render() { return GetComponentRoot(); }
