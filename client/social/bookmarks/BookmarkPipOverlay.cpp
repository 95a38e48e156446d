/*
 * Builds the icon of one bookmark for the continent overview, or nothing if its category is
 * unknown or not shown on maps. The position is computed once from the hex and the overview's
 * width, so another width needs a new element.
 */
#include "client/social/bookmarks/BookmarkPipOverlay.h"

#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/ui/view/ViewContext.h"
#include "client/world/map/strategy/OverviewTerrainView.h"

ReactiveViewLayer::ElementPtr BookmarkPipOverlay::Element(const WorldShared::ContinentContext& context,
                                                          const Hux::Zentro::Bookmark& bookmark, float width) {
  const ClientConfig::Bookmark* category = BookmarkUtils::Config().GetById(bookmark.id);
  if (!category || !category->ShowOnMap) return nullptr;
  auto props = BookmarkUtils::Icon(*category);
  props.SetLocalPosition(OverviewTerrainView::ViewPosition(context, {bookmark.q, bookmark.r}, width));
  return ReactiveViewLayer::ViewContext::Prefab(
      bookmark.guid, "UI/SharedComponents/Widgets/ui_bookmarkStrategyObj_01_pre", std::move(props));
}
