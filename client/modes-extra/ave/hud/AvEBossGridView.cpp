#include "client/modes-extra/ave/hud/AvEBossGridView.h"

ReactiveViewLayer::ElementPtr AvEBossGridView::Render() { return GetComponentRoot(); }
