#include "client/modes-extra/ave/screens/AvEDeckSelectView.h"

ReactiveViewLayer::ElementPtr AvEDeckSelectView::Render() { return GetComponentRoot(); }
