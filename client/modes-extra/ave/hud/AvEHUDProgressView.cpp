#include "client/modes-extra/ave/hud/AvEHUDProgressView.h"

ReactiveViewLayer::ElementPtr AvEHUDProgressView::Render() { return GetComponentRoot(); }
