#include "client/modes-extra/ave/hud/AvEBossProgressSquadView.h"

ReactiveViewLayer::ElementPtr AvEBossProgressSquadView::Render() { return GetComponentRoot(); }
