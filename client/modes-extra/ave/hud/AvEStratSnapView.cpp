#include "client/modes-extra/ave/hud/AvEStratSnapView.h"

ReactiveViewLayer::ElementPtr AvEStratSnapView::Render() { return GetComponentRoot(); }
