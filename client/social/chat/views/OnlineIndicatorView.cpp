/*
 * Builds the dot from a pooled prefab; for an inactive one, the element stays in place and only
 * its sprite is not rendered.
 */
#include "client/social/chat/views/OnlineIndicatorView.h"

ReactiveViewLayer::ElementPtr OnlineIndicatorView::Element(const Properties& props) {
  using ReactiveViewLayer::ViewContext;
  auto dot = ViewContext::Prefab("OnlineIndicator", "UI/SharedComponents/Chat/OnlineIndicatorWidget", {},
                                 ViewContext::Flags::PooledUI);
  dot->Add(ViewContext::Bind("Sprite", ViewContext::GOP().SetIsRendering(props.isActive).SetWidgetColor(props.color)));
  return dot;
}
