#pragma once

#include <cstdint>
#include <optional>

#include "client/rules/data/ClientConfig.h"
#include "client/ui/view/Store.h"

enum class BookmarkStateType : std::int32_t { Personal, Alliance, AvE };

struct SelectBookmarkMode {
  BookmarkStateType Type;
};
struct SelectBookmarkId {
  std::int32_t Id;  // id of the category
};

// Owner and category of the bookmark that the player is about to create. Both are kept as the default for the next
// bookmark.
struct BookmarkCreateState {
  BookmarkStateType Type = BookmarkStateType::Personal;
  std::optional<std::int32_t> Chosen;  // id of the chosen category; if empty, the first one is used

  const ClientConfig::BookmarkSet& Set() const;
  // Whether the owner can have another bookmark of the category. Some categories allow only one.
  static bool CanBeSelected(const ClientConfig::Bookmark& category, std::int64_t owner);
  std::int32_t SelectedId(std::int64_t owner) const;  // the chosen category or the first available; 0: none
};

class BookmarkCreateStore : public ReactiveViewLayer::Store<BookmarkCreateStore, BookmarkCreateState> {
 public:
  BookmarkCreateStore();

 private:
  void OnSelectBookmarkMode(const SelectBookmarkMode& action) { SetState({action.Type, {}}); }
  void OnSelectBookmarkId(const SelectBookmarkId& action) { SetState({GetState()->Type, action.Id}); }
};
