#pragma once

#include "client/region/scene/TownWatch.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/ViewComponent.h"

// Shows the overlays above the buildings and other objects of the home base.
class RegionGameplayOverlay : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  using ViewElement = ReactiveViewLayer::ViewElement;

  static void AddPicks(ViewElement& unlockables, ViewElement& questGivers);  // adds overlays to objects, not buildings
  static void AddQuestGivers(ViewElement& unlockables, ViewElement& questGivers);

  const TownWatch town{this};
  ReactiveViewLayer::FromStore<MenuStore> menu{this};
};
