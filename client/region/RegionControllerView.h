#pragma once

#include "client/region/scene/TownWatch.h"
#include "client/ui/view/ViewComponent.h"

// What stands in the home base: the player's buildings, and other things that the rules place there. While he places a
// building, it also shows where it would stand.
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
