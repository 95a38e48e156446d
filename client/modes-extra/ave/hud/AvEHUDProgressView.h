#pragma once

#include <memory>

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/ui/view/ViewComponent.h"

struct AvEHUDProgressProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const AvEState> aveState;
  bool isRendering = true;
};

// The panel of the HUD with the bosses of a squad, and the time that is left.
class AvEHUDProgressView : public ReactiveViewLayer::View<AvEHUDProgressProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
