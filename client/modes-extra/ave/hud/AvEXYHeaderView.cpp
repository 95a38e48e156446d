#include "client/modes-extra/ave/hud/AvEXYHeaderView.h"

ReactiveViewLayer::ElementPtr AvEXYHeaderView::Render() { return GetComponentRoot(); }
