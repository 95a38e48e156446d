#pragma once

#include "client/region/scene/TownWatch.h"
#include "client/ui/view/ViewComponent.h"

// Shows what is in the home base: the player's buildings, and the objects that the rules place there. While the player
// places a building, it also shows the building's ghost and the grid.
class RegionControllerView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnToggleQuestGivers(bool) { MarkDirty(); }
  void AddQuestGivers(ReactiveViewLayer::ViewElement& givers) const;
  void AddPlacement(ReactiveViewLayer::ViewElement& buildings, ReactiveViewLayer::ViewElement& grids) const;

  const TownWatch town{this};
};
