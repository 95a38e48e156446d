#include "client/modes-extra/ave/screens/AvEResultsModalView.h"

#include "client/ui/kit/ReactModalLite.h"

Hux::WindowInfoPtr AvEResultsModalView::Open(Mode mode, const std::string& aveId) {
  Properties props;
  props.aveId = aveId;
  props.mode = mode;
  return ReactModalLite::Open<AvEResultsModalView>(std::move(props), true);
}

ReactiveViewLayer::ElementPtr AvEResultsModalView::Render() { return GetComponentRoot(); }
