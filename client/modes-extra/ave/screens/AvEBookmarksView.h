#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/HexPos.h"
#include "client/sdk/social/Bookmark.h"
#include "client/social/bookmarks/BookmarkCreateStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

struct AvEBookmarksProperties : ReactiveViewLayer::GameObjectProperties {
  HexPos pos;
  std::string instanceId;
};

// Creates a bookmark on a map for the squad, or changes or removes the existing one.
class AvEBookmarksView : public ReactiveViewLayer::View<AvEBookmarksProperties> {
 public:
  static void Open(Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Bookmark = Hux::Zentro::Bookmark;

  std::int32_t SelectedId() const { return store->SelectedId(kOwner); }
  const Bookmark* localBookmark() const;  // the bookmark at this position; null if there is none
  void OnCreateBookmark();
  void Create(const ClientConfig::Bookmark& category);
  void OnBookmarkSaved(const std::string& error);
  void OnBookmarkUpdated(const std::string& error) { OnDone(error, "ID_AVE_BOOKMARK_UPDATED"); }
  void OnBookmarkRemoved(const std::string& error) { OnDone(error, "ID_AVE_BOOKMARK_REMOVED"); }
  void OnDone(const std::string& error, const char* message);
  void SpawnTextAndClose(const std::string& text);

  // An owner without any bookmarks, so that even categories limited to one bookmark per owner can always be selected.
  static constexpr std::int64_t kOwner = 3;

  ReactiveViewLayer::FromStore<BookmarkCreateStore> store{this};
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  bool isRequestPending_ = false;  // the backend has not answered yet
};
