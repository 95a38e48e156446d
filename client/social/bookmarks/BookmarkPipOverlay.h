#pragma once

#include "client/sdk/social/BookmarkManager.h"
#include "client/ui/view/ViewElement.h"

namespace WorldShared {
class ContinentContext;
}

// The icon of a bookmark on the overview of the whole continent.
struct BookmarkPipOverlay {
  // Returns null for categories that maps don't show. `width` is the width of the overview.
  static ReactiveViewLayer::ElementPtr Element(const WorldShared::ContinentContext& context,
                                               const Hux::Zentro::Bookmark& bookmark, float width);
};
