#pragma once

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowInfo.h"

// What the mode is about.
class AvEInfoTextModalView : public ReactiveViewLayer::View<> {
 public:
  static Hux::WindowInfoPtr Open();

  ReactiveViewLayer::ElementPtr Render() override;
};
