#pragma once

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewElement.h"

namespace WorldShared {
class ContinentContext;
}

// Marks on the overview picture of the continent. `width` is the width of the picture.
struct OverviewPipOverlay {
  using Context = WorldShared::ContinentContext;

  // Returns the mark of an entity. Its look comes from the balance data, or from the template if these data have no row
  // for the entity.
  static ReactiveViewLayer::ElementPtr Element(const Context& context, const WorldShared::EntityData& entity,
                                               float width);
  static ReactiveViewLayer::ElementPtr CameraElement(const Context& context, HexPos hex, float width);
};
