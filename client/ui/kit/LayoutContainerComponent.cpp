/*
 * Lines up cells of known size in a row or a column, centered on the container's origin. Render
 * first adds up the sizes, and then walks through the children again to place each cell by its
 * center.
 */
#include "client/ui/kit/LayoutContainerComponent.h"

#include "client/core/runtime/Debug.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewElement;

ElementPtr LayoutComponent::Element(std::string id, int size) {
  return ViewContext::Element<LayoutComponent>(std::move(id), {.size = size});
}

ElementPtr LayoutComponent::Render() {
  ElementPtr root = GetComponentRoot();
  for (const ElementPtr& child : children) root->Add(child);
  return root;
}

// Returns null if the element is not a cell.
static const LayoutComponentProps* FindCell(const ViewElement& element) {
  // The component type of a sample element, made once, identifies cells. Only a match makes the
  // cast of the props valid.
  static const auto* cells = LayoutComponent::Element("Cell", 0)->ComponentType;
  return element.ComponentType == cells ? static_cast<const LayoutComponentProps*>(element.Props.get()) : nullptr;
}

ElementPtr LayoutContainerComponent::Element(std::string id, toolkit::Cells::Arrangement arrangement,
                                             int containerSize) {
  return ViewContext::Element<LayoutContainerComponent>(std::move(id),
                                                        {.arrangement = arrangement, .containerSize = containerSize});
}

ElementPtr LayoutContainerComponent::Render() {
  int length = 0;
  for (const ElementPtr& child : children) {
    if (const auto* cell = FindCell(*child)) {
      length += cell->size;
    } else {
      Hux::Debug::LogError(
          "LayoutContainerComponent child: " + child->ID +
          " has props that don't inherit from LayoutComponent.Properties (and won't position correctly)");
    }
  }
  // A container size matters only if it is smaller than the content. The cells then start at the
  // container's edge and run over its far end.
  const bool isLimited = props->containerSize > 0 && props->containerSize < length;
  // Cells of 100 and 50 have a length of 150, so the offset starts at -75. The centers come out at
  // -25 and 50, and the cells fill -75 to 75.
  int offset = -(isLimited ? props->containerSize : length) / 2;
  ElementPtr root = GetComponentRoot();
  for (const ElementPtr& child : children) {
    if (const auto* cell = FindCell(*child)) {
      const int halfSize = cell->size / 2;
      const auto center = static_cast<float>(offset + halfSize);
      const bool isRow = props->arrangement == toolkit::Cells::Arrangement::Horizontal;
      // The y axis points up, so a column negates the center to run downwards.
      child->Placement->SetLocalPosition(isRow ? engine::Vector3(center, 0, 0) : engine::Vector3(0, -center, 0));
      offset += 2 * halfSize;
    }
    // Children that aren't cells are added too, but keep their own position and take no space.
    root->Add(child);
  }
  return root;
}
