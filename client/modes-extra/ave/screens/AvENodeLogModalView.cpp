#include "client/modes-extra/ave/screens/AvENodeLogModalView.h"

#include "client/ui/kit/ReactModalLite.h"

void AvENodeLogModalView::Open(std::shared_ptr<const AvE::NodeData> node) {
  Properties props;
  props.node = std::move(node);
  ReactModalLite::Open<AvENodeLogModalView>(std::move(props), true);
}

ReactiveViewLayer::ElementPtr AvENodeLogModalView::Render() { return GetComponentRoot(); }
