/*
 * Builds the view elements for paging: a button for one direction, and a grid with a dot per page.
 * Each element starts from a template and binds properties to its named children. Both looks of a
 * button or dot are in the template, and only the rendering flags decide which one is seen.
 */
#include "client/ui/kit/PaginationView.h"

#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

ElementPtr PageButtonView::Element(std::string id, Direction direction,
                                   ReactiveViewLayer::GameObjectProperties::OnClick onClick) {
  const auto rendering = [](bool isSeen) { return ViewContext::GOP().SetIsRendering(isSeen); };
  auto button = ViewContext::Prefab(std::move(id), kPrefab);
  // The click handler goes on the child "Collider", not on the root of the button.
  button->Add(ViewContext::Bind("Collider", ViewContext::GOP().SetOnClick(std::move(onClick))));
  button->Add(ViewContext::Bind("LeftIcon", rendering(direction == Direction::Left)));
  button->Add(ViewContext::Bind("RightIcon", rendering(direction == Direction::Right)));
  return button;
}

ElementPtr PaginationListView::Element(const Properties& props) {
  constexpr int kDotSize = 14;
  auto dots = ViewContext::Element<ReactiveViewLayer::GridViewComponent>(
      "PaginationGrid", {.elementWidth = kDotSize, .elementHeight = kDotSize});
  // A count of 0 gives an empty grid. If activeIndex is outside 0 to count - 1, no dot is shown as
  // active.
  for (int i = 0; i < props.count; ++i) dots->Add(PaginationDotView::Element(i == props.activeIndex, i));
  return dots;
}

ElementPtr PaginationDotView::Element(bool isActive, int index) {
  // The index in the name gives each dot in the grid an id of its own.
  auto dot =
      ViewContext::Prefab("PaginationDotView_" + std::to_string(index), "UI/SharedComponents/PaginationDotWidget");
  dot->Add(ViewContext::Bind("SpriteOn", ViewContext::GOP().SetIsRendering(isActive)));
  dot->Add(ViewContext::Bind("SpriteOff", ViewContext::GOP().SetIsRendering(!isActive)));
  return dot;
}
