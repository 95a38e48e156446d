#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"

struct BookmarkOptionsProps : ReactiveViewLayer::GameObjectProperties {
  std::string name;
  HexPos hexPos;
};

// Asks whether to bookmark a hex of the map or to share it with the alliance.
class BookmarkOptionsView : public ReactiveViewLayer::View<BookmarkOptionsProps> {
 public:
  // If only one of the two is possible, does it without asking.
  static void Open(const std::string& name, HexPos hexPos);
  // The button that opens this prompt, for panels about that hex.
  static ReactiveViewLayer::ElementPtr ShareButton(std::string path, const std::string& name, HexPos hexPos);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnBookmark();
  void OnShare();
};
