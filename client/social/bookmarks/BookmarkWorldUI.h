#pragma once

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/SelectionStore.h"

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

  // While something is selected, this view is hidden, because the selection's panel may cover the same area.
  ReactiveViewLayer::FromStore<SelectionStore> selection{this};
  HexPos lastHexPos = HexPos::Invalid;
};
