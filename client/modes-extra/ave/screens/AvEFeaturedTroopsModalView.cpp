#include "client/modes-extra/ave/screens/AvEFeaturedTroopsModalView.h"

#include "client/ui/kit/ReactModalLite.h"

void AvEFeaturedTroopsModalView::Open(const std::string& aveConfigId) {
  Properties props;
  props.aveConfigId = aveConfigId;
  ReactModalLite::Open<AvEFeaturedTroopsModalView>(std::move(props), true);
}

ReactiveViewLayer::ElementPtr AvEFeaturedTroopsModalView::Render() { return GetComponentRoot(); }
