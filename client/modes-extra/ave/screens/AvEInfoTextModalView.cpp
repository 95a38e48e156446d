#include "client/modes-extra/ave/screens/AvEInfoTextModalView.h"

#include "client/ui/kit/ReactModalLite.h"

Hux::WindowInfoPtr AvEInfoTextModalView::Open() { return ReactModalLite::Open<AvEInfoTextModalView>({}, true); }

ReactiveViewLayer::ElementPtr AvEInfoTextModalView::Render() { return GetComponentRoot(); }
