#pragma once

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewElement.h"

namespace WorldShared {
class ContinentContext;
}

// Marks on the overview picture of the continent. `width` is the width of the picture.
struct OverviewPipOverlay {
  using Context = WorldShared::ContinentContext;

  // The balance data determines how the mark looks; entities without a row there keep the look of the template.
  static ReactiveViewLayer::ElementPtr Element(const Context& context, const WorldShared::EntityData& entity,
                                               float width);
  static ReactiveViewLayer::ElementPtr CameraElement(const Context& context, HexPos hex, float width);
};
