#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"

namespace Hux::Zentro {
struct Bookmark;
}

// The places that the player and his alliance have marked: the ways there, and the means to forget them.
class BookmarkPopupManagerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using Bookmark = Hux::Zentro::Bookmark;

  static bool IsOfAlliance();  // the tab that is open
  static std::int64_t Owner();
  bool CanDelete() const;
  ElementPtr Tabs();
  ElementPtr Row(const Bookmark& mark);
  void OnTab(int index);
  void OnGoTo(HexPos hex);
  void OnShare(const std::string& name, HexPos hex);
  void OnDelete(const std::string& guid);

  static inline int tab_ = 0;  // one for each category of the player's own marks, then one for the alliance
  FromScreen screen{this};
};
