#include "client/modes-extra/ave/screens/AvEOverviewModal.h"

#include "client/ui/kit/ReactSlideModal.h"

void AvEOverviewModal::Open(const std::string& aveId) {
  Properties props;
  props.aveId = aveId;
  ReactSlideModal::Open<AvEOverviewModal>(std::move(props));
}

ReactiveViewLayer::ElementPtr AvEOverviewModal::Render() { return GetComponentRoot(); }
