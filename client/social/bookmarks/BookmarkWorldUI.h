#pragma once

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"

struct BookmarkWorldUIProps : ReactiveViewLayer::GameObjectProperties {
  bool visible = true;
};

// Shows which hex of the continent the player is looking at. A tap opens a dialog for jumping to another one.
class BookmarkWorldUI : public ReactiveViewLayer::View<BookmarkWorldUIProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OncePerSecond();
  void OnTapped();

  HexPos lastHexPos = HexPos::Invalid;
};
