#pragma once

#include "client/region/relocation/BaseMoveStore.h"
#include "client/rules/data/HexPos.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/map/SelectionStore.h"
#include "toolkit/core/Panel.h"

struct BookmarkWorldUIProps : ReactiveViewLayer::GameObjectProperties {
  bool visible = true;
};

// Shows which hex of the continent the player is looking at. A tap opens a dialog for jumping to another one.
class BookmarkWorldUI : public ReactiveViewLayer::View<BookmarkWorldUIProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  void OncePerSecond();
  void OnTapped();

  ReactiveViewLayer::FromStore<SelectionStore> selection{this};  // `selection` and `baseMove` decide the panel's depth
  ReactiveViewLayer::FromStore<BaseMoveStore> baseMove{this};
  ReactiveViewLayer::Child<toolkit::Panel> panel{this, "BookmarkWorldUIWidget"};
  HexPos lastHexPos = HexPos::Invalid;
};
