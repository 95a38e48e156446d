#include "client/modes-extra/ave/screens/AvEMarchBuilderRewardsView.h"

ReactiveViewLayer::ElementPtr AvEMarchBuilderRewardsView::Render() { return GetComponentRoot(); }
