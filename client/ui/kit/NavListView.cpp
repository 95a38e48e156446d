/*
 * Builds a scroll view with the given sizes and adds the items to it in the order in which they
 * are listed.
 */
#include "client/ui/kit/NavListView.h"

#include "client/ui/kit/ScrollViewComponent.h"

ReactiveViewLayer::ElementPtr NavListView::Element(const Properties& props) {
  auto list = ReactiveViewLayer::ViewContext::Element<ScrollViewComponent>(
      "NavListScroller",
      {.elementSize = props.elementSize, .width = props.scrollerWidth, .height = props.scrollerHeight});
  for (const auto& item : props.items) list->Add(item);
  return list;
}
