#pragma once

#include "client/ui/view/ViewComponent.h"
#include "toolkit/layout/Grid.h"

namespace ReactiveViewLayer {

struct GridViewProperties : GameObjectProperties {
  int maxPerLine = 0;  // 0: all in one line
  int elementWidth = 0, elementHeight = 0;
  toolkit::Pivot pivot = toolkit::Pivot::Top;  // point of the grid that is at the component's position
  toolkit::Cells::Arrangement arrangement = toolkit::Cells::Arrangement::Horizontal;
};

// Arranges its children in cells of equal size, overriding their own positions:
//
//   auto grid = Element<GridViewComponent>("Cards", {.maxPerLine = 3, .elementWidth = 200, .elementHeight = 260});
//   for (const Card& card : cards) grid->Add(Element<CardView>(card.id, {.card = card}));
struct GridViewComponent : View<GridViewProperties> {
  ElementPtr Render() override;
};

}  // namespace ReactiveViewLayer
