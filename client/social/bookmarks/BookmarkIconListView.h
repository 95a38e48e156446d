#pragma once

#include <cstdint>

#include "client/social/bookmarks/BookmarkCreateStore.h"
#include "client/ui/view/ViewComponent.h"

struct BookmarkIconListProps : ReactiveViewLayer::GameObjectProperties {
  int scrollWidth = 0, scrollHeight = 0;
  std::int64_t uid = 0;  // owner of the new bookmark: a player or an alliance
};

// Lets the player choose the category of a bookmark.
class BookmarkIconListView : public ReactiveViewLayer::View<BookmarkIconListProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnCategoryTapped(std::int32_t id);

  ReactiveViewLayer::FromStore<BookmarkCreateStore> store{this};
};
