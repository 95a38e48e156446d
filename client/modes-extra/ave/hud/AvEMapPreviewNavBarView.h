#pragma once

#include <memory>

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"

struct AvEMapPreviewNavBarProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvEState> aveState;
  bool isRendering = true;
  std::shared_ptr<const AvE::InstanceData> instanceData;
};

// The HUD's bar for browsing the maps of all squads and joining one, or for returning to the player's own map.
class AvEMapPreviewNavBarView : public ReactiveViewLayer::View<AvEMapPreviewNavBarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { ComponentDidMount(); }  // the screen may have changed its size

 private:
  void AddSquadSelect(ReactiveViewLayer::ViewElement& root) const;
  void AddReturnToMap(ReactiveViewLayer::ViewElement& root) const;
};
