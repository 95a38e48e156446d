#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"

struct BookmarkOptionsProps : ReactiveViewLayer::GameObjectProperties {
  std::string name;
  HexPos hexPos;
};

// Asks what the player wants with a place of the map: mark it, or tell his alliance.
class BookmarkOptionsView : public ReactiveViewLayer::View<BookmarkOptionsProps> {
 public:
  static void Open(const std::string& name, HexPos hexPos);  // where only one of them is possible, that begins
  // The button that opens it, in a panel about that place.
  static ReactiveViewLayer::ElementPtr ShareButton(std::string path, const std::string& name, HexPos hexPos);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnBookmark();
  void OnShare();
};
