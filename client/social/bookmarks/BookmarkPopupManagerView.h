#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/HexPos.h"
#include "client/social/bookmarks/BookmarkManageStore.h"
#include "client/ui/view/ViewComponent.h"

namespace Hux::Zentro {
struct Bookmark;
}

// The content of a ManageBookmarkPopup: the bookmarks of the player and of their alliance. The player can go to them,
// share them or delete them.
class BookmarkPopupManagerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using Bookmark = Hux::Zentro::Bookmark;

  bool IsAllianceTab() const;  // whether the open tab is the alliance's
  std::int64_t Owner() const;
  bool CanDelete() const;
  ElementPtr Tabs();
  ElementPtr Row(const Bookmark& mark);
  void OnTab(int index);
  void OnGoTo(HexPos hex);
  void OnShare(const std::string& name, HexPos hex);
  void OnDelete(const std::string& guid);

  ReactiveViewLayer::FromStore<BookmarkManageStore> store{this};
};
