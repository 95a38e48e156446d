#include "client/modes-extra/ave/screens/AvECommanderSelectBarView.h"

ReactiveViewLayer::ElementPtr AvECommanderSelectBarView::Render() { return GetComponentRoot(); }
