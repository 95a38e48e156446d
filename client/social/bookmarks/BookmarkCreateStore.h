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
  std::int32_t Id;  // of a category
};

// Whose mark the player is about to make, and of which category. It is as he left it when he makes the next one.
struct BookmarkCreateState {
  BookmarkStateType Type = BookmarkStateType::Personal;
  std::optional<std::int32_t> Chosen;  // among the categories; none: the first

  const ClientConfig::BookmarkSet& Set() const;
  // Some categories mark one place only, and then there is no second.
  static bool CanBeSelected(const ClientConfig::Bookmark& category, std::int64_t owner);
  std::int32_t SelectedId(std::int64_t owner) const;  // the chosen one, or else the first that can be; 0: none can
};

class BookmarkCreateStore : public ReactiveViewLayer::Store<BookmarkCreateStore, BookmarkCreateState> {
 public:
  BookmarkCreateStore();

 private:
  void OnSelectBookmarkMode(const SelectBookmarkMode& action) { SetState({action.Type, {}}); }
  void OnSelectBookmarkId(const SelectBookmarkId& action) { SetState({GetState()->Type, action.Id}); }
};
