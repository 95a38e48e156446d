#pragma once

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewElement.h"

namespace WorldShared {
class ContinentContext;
}

// Marks on the overview picture of the continent. `width` is the width of the picture.
struct OverviewPipOverlay {
  using Context = WorldShared::ContinentContext;

  // Looks as the balance data says; entities without a row there look like the template.
  static ReactiveViewLayer::ElementPtr Element(const Context& context, const WorldShared::EntityData& entity,
                                               float width);
  static ReactiveViewLayer::ElementPtr CameraElement(const Context& context, HexPos hex, float width);
};
