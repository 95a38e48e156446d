#pragma once

#include <memory>

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"

struct AvECommanderSelectBarProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvEState> aveState;
  bool isRendering = true;
};

// The bar of the HUD with the commanders who will come along. It stands on the screen's lower edge.
class AvECommanderSelectBarView : public ReactiveViewLayer::View<AvECommanderSelectBarProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnConfirm();
};
