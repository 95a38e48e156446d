#pragma once

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

struct AvEAddActionPointModalProperties : ReactiveViewLayer::GameObjectProperties {
  int toBuy = 0;
  Hux::Action<> onComplete;  // called only after a successful conversion
};

// Lets the player convert items into action points, one point for each item.
class AvEAddActionPointModalView : public ReactiveViewLayer::View<AvEAddActionPointModalProperties> {
 public:
  static void Open(int toBuy, const Hux::Action<>& onComplete);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnConfirmClicked();

  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
};
