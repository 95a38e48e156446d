#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"

namespace Hux::Zentro {
struct Bookmark;
}

// Lists the bookmarks of the player and of their alliance. The player can go to them, share them or delete them.
class BookmarkPopupManagerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using Bookmark = Hux::Zentro::Bookmark;

  static bool IsAllianceTab();  // whether the open tab is the alliance's
  static std::int64_t Owner();
  bool CanDelete() const;
  ElementPtr Tabs();
  ElementPtr Row(const Bookmark& mark);
  void OnTab(int index);
  void OnGoTo(HexPos hex);
  void OnShare(const std::string& name, HexPos hex);
  void OnDelete(const std::string& guid);

  // Index of the open tab: first the categories of the player's own bookmarks, then the alliance.
  static inline int tab_ = 0;
};
