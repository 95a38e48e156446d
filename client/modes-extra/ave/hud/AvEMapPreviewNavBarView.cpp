#include "client/modes-extra/ave/hud/AvEMapPreviewNavBarView.h"

ReactiveViewLayer::ElementPtr AvEMapPreviewNavBarView::Render() { return GetComponentRoot(); }
