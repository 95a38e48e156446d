#include "client/modes-extra/ave/hud/AvEBossIconView.h"

ReactiveViewLayer::ElementPtr AvEBossIconView::Render() { return GetComponentRoot(); }
