#pragma once

#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/SelectionStore.h"

struct BookmarkWorldUIProps : ReactiveViewLayer::GameObjectProperties {
  bool visible = true;
};

// Tells where on the continent the player looks, and takes him elsewhere.
class BookmarkWorldUI : public ReactiveViewLayer::View<BookmarkWorldUIProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OncePerSecond();
  void OnTapped();

  ReactiveViewLayer::FromStore<SelectionStore> selection{this};  // whose panel may lie there
  HexPos lastHexPos = HexPos::Invalid;
};
