/*
 * Draws a horizontal strip of category cells for the owner in the props and marks the selected
 * one. A tap doesn't change the view directly: it dispatches an action to BookmarkCreateStore,
 * whose new state supplies the selection for the next rendering.
 */
#include "client/social/bookmarks/BookmarkIconListView.h"

#include "client/fx/AudioClick.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr BookmarkIconListView::Render() {
  constexpr int kCellWidth = 170;
  auto root = GetComponentRoot();
  auto scroller = root->Add(Element<SimpleScrollViewComponent>("BookmarkCategoryScroller",
                                                               {.contentID = "BookmarkCategories",
                                                                .movement = toolkit::ScrollView::Movement::Horizontal,
                                                                .contentPivot = toolkit::Pivot::Center,
                                                                .width = static_cast<float>(props->scrollWidth),
                                                                .height = static_cast<float>(props->scrollHeight)}));
  auto cells = scroller->Add(Element<ReactiveViewLayer::GridViewComponent>(
      "BookmarkCategories", {.elementWidth = kCellWidth, .pivot = toolkit::Pivot::Center}));
  // May differ from the category last tapped, because SelectedId() falls back to the first
  // available one when the owner can't have another bookmark of the chosen kind.
  const std::int32_t selectedId = store->SelectedId(props->uid);
  for (const ClientConfig::Bookmark& category : store->Set().Categories) {
    const bool canBeSelected = BookmarkCreateState::CanBeSelected(category, props->uid);
    auto choice = GOP();
    // Without a handler, a tap on an unavailable category dispatches nothing. The cell stays in
    // the grid, only dimmed, so the player still sees that the category exists.
    if (canBeSelected) choice.SetOnClick(this, &BookmarkIconListView::OnCategoryTapped, category.Id);
    auto cell = cells->Add(
        Prefab(std::to_string(category.Id), "UI/SharedComponents/Bookmarks/BookmarkCategoryWidget", std::move(choice)));
    cell->Add(Bind("BookmarkIcon", BookmarkUtils::Icon(category).SetWidgetAlpha(canBeSelected ? 1 : 0.4f)));
    cell->Add(Bind("BookmarkLabel", GOP().SetLabelText(category.Loca)));
    cell->Add(Bind("BookmarkSelectedIndicator", GOP().SetActive(category.Id == selectedId)));
  }
  return root;
}

void BookmarkIconListView::OnCategoryTapped(std::int32_t id) {
  AudioClick::Play();
  // The store keeps its current Type when it handles this, so the id must come from the set that
  // is on display.
  ReactiveViewLayer::Dispatcher::Dispatch(SelectBookmarkId{id});
}
