#pragma once

#include <cstdint>
#include <vector>

#include "client/social/bookmarks/BookmarkCreateStore.h"
#include "client/ui/view/Store.h"

struct ManageBookmarkIds {
  BookmarkStateType Type;
  std::vector<std::int32_t> Ids;  // ids of the categories to list
  std::int32_t Index;             // index of the tab that lists them
};

// The open tab of the list of bookmarks. It stays the same when the list opens again.
struct BookmarkManageState {
  BookmarkStateType Type = BookmarkStateType::Personal;
  std::vector<std::int32_t> FilterForIds = {0};  // ids of the listed categories
  std::int32_t Index = 0;  // open tab: one for each category of the player's bookmarks, then one for the alliance
};

class BookmarkManageStore : public ReactiveViewLayer::Store<BookmarkManageStore, BookmarkManageState> {
 public:
  BookmarkManageStore() { RegisterHandler(&BookmarkManageStore::OnManageBookmarkIds); }

 private:
  void OnManageBookmarkIds(const ManageBookmarkIds& action) { SetState({action.Type, action.Ids, action.Index}); }
};
