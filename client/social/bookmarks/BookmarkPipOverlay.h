#pragma once

#include "client/sdk/social/BookmarkManager.h"
#include "client/ui/view/ViewElement.h"

namespace WorldShared {
class ContinentContext;
}

// The sign of a marked place on the picture of the whole continent.
struct BookmarkPipOverlay {
  // Null for one that is not seen on maps. `width` is the picture's.
  static ReactiveViewLayer::ElementPtr Element(const WorldShared::ContinentContext& context,
                                               const Hux::Zentro::Bookmark& bookmark, float width);
};
