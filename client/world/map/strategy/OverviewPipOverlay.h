#pragma once

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewElement.h"

namespace WorldShared {
class ContinentContext;
}

// Marks on the picture of the whole continent, whose width they are told.
struct OverviewPipOverlay {
  using Context = WorldShared::ContinentContext;

  // By the balance data; what has no row there looks as the template.
  static ReactiveViewLayer::ElementPtr Element(const Context& context, const WorldShared::EntityData& entity,
                                               float width);
  static ReactiveViewLayer::ElementPtr CameraElement(const Context& context, HexPos hex, float width);
};
