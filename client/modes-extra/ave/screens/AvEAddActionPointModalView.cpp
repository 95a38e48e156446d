#include "client/modes-extra/ave/screens/AvEAddActionPointModalView.h"

#include "client/ui/kit/ReactModalLite.h"

void AvEAddActionPointModalView::Open(int toBuy, const Hux::Action<>& onComplete) {
  Properties props;
  props.toBuy = toBuy;
  props.onComplete = onComplete;
  ReactModalLite::Open<AvEAddActionPointModalView>(std::move(props), true);
}

ReactiveViewLayer::ElementPtr AvEAddActionPointModalView::Render() { return GetComponentRoot(); }
