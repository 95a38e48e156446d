#pragma once

#include "client/region/scene/TownWatch.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/ViewComponent.h"

// What is said of the home base, over its scene.
class RegionGameplayOverlay : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  static void AddPicks(ReactiveViewLayer::ViewElement& picks);  // over what is no building
  static void AddQuestGivers(ReactiveViewLayer::ViewElement& picks);

  const TownWatch town{this};
  ReactiveViewLayer::FromStore<MenuStore> menu{this};
};
