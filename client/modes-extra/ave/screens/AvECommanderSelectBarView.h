#pragma once

#include <memory>

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"

struct AvECommanderSelectBarProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvEState> aveState;
  bool isRendering = true;
};

// The HUD bar at the bottom of the screen with the commanders selected for a run.
class AvECommanderSelectBarView : public ReactiveViewLayer::View<AvECommanderSelectBarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { ComponentDidMount(); }  // the screen may have changed its size

 private:
  void OnConfirm();
};
