#include "client/modes-extra/ave/hud/AvEHUDCommanderSidebarView.h"

ReactiveViewLayer::ElementPtr AvEHUDCommanderSidebarView::Render() { return GetComponentRoot(); }
