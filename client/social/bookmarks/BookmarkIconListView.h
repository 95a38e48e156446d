#pragma once

#include "client/social/bookmarks/BookmarkCreateStore.h"
#include "client/ui/view/ViewComponent.h"

struct BookmarkIconListProps : ReactiveViewLayer::GameObjectProperties {
  int scrollWidth = 0, scrollHeight = 0;
  std::int64_t uid = 0;  // whose marks these will be
};

// The categories of marks, of which the player chooses one.
class BookmarkIconListView : public ReactiveViewLayer::View<BookmarkIconListProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnCategoryTapped(std::int32_t id);

  ReactiveViewLayer::FromStore<BookmarkCreateStore> store{this};
};
