#include "client/modes-extra/ave/screens/AvELeaderboardPanelView.h"

ReactiveViewLayer::ElementPtr AvELeaderboardPanelView::Render() { return GetComponentRoot(); }
