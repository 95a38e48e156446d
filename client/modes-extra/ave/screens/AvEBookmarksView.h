#pragma once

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

// Marks a place of a map for the squad, or changes or removes the mark that is there.
class AvEBookmarksView : public ReactiveViewLayer::View<AvEBookmarksProperties> {
 public:
  static void Open(Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Bookmark = Hux::Zentro::Bookmark;

  std::int32_t SelectedId() const { return store->SelectedId(kOwner); }
  const Bookmark* localBookmark() const;  // the one on this place; null without one
  void OnCreateBookmark();
  void Create(const ClientConfig::Bookmark& category);
  void OnBookmarkSaved(const std::string& error) { OnDone(error, "ID_AVE_BOOKMARK_CREATED"); }
  void OnBookmarkUpdated(const std::string& error) { OnDone(error, "ID_AVE_BOOKMARK_UPDATED"); }
  void OnBookmarkRemoved(const std::string& error) { OnDone(error, "ID_AVE_BOOKMARK_REMOVED"); }
  void OnDone(const std::string& error, const char* message);
  void SpawnTextAndClose(const std::string& text);

  static constexpr std::int64_t kOwner = 3;  // nobody: categories that mark one place only are free here

  ReactiveViewLayer::FromStore<BookmarkCreateStore> store{this};
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  bool isAsking_ = false;  // the backend has not answered yet
};
