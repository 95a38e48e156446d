#pragma once

#include "client/region/scene/TownWatch.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/ViewComponent.h"

// Shows the overlays above the buildings and other objects of the home base.
class RegionGameplayOverlay : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  static void AddPicks(ReactiveViewLayer::ViewElement& picks);  // above objects that are not buildings
  static void AddQuestGivers(ReactiveViewLayer::ViewElement& picks);

  const TownWatch town{this};
  ReactiveViewLayer::FromStore<MenuStore> menu{this};
};
