#pragma once

#include <string>

#include "client/ui/view/ViewComponent.h"
#include "toolkit/layout/Grid.h"

struct LayoutComponentProps : ReactiveViewLayer::GameObjectProperties {
  int size = 0;  // length along the row or column
};

// One cell of a LayoutContainerComponent, which holds whatever is added to it.
struct LayoutComponent : ReactiveViewLayer::View<LayoutComponentProps> {
  static ReactiveViewLayer::ElementPtr Element(std::string id, int size);
  ReactiveViewLayer::ElementPtr Render() override;
};

struct LayoutContainerProps : ReactiveViewLayer::GameObjectProperties {
  toolkit::Cells::Arrangement arrangement = toolkit::Cells::Arrangement::Horizontal;  // anything else is a column
  int containerSize = 0;  // maximum length of a centered row; longer rows start at the container's edge; 0: no limit
};

// Centers cells of different sizes in a row or column:
//
//   auto row = LayoutContainerComponent::Element("Row", toolkit::Cells::Arrangement::Horizontal, 600);
//   row->Add(LayoutComponent::Element("Icon", 80))->Add(Prefab("Icon", "Kit/IconButton"));
struct LayoutContainerComponent : ReactiveViewLayer::View<LayoutContainerProps> {
  static ReactiveViewLayer::ElementPtr Element(std::string id, toolkit::Cells::Arrangement arrangement,
                                               int containerSize = 0);
  ReactiveViewLayer::ElementPtr Render() override;
};
