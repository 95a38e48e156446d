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
  static void Open(const std::string& name, HexPos hexPos);
  // For panels about a hex: makes the button at `path` open the prompt, and hides it on the tutorial island.
  static ReactiveViewLayer::ElementPtr ShareButton(std::string path, const std::string& name, HexPos hexPos,
                                                   bool isSilent = false);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnBookmark();
  void OnShare();
};
