#pragma once

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowInfo.h"

// Explains the mode to the player.
class AvEInfoTextModalView : public ReactiveViewLayer::View<> {
 public:
  static Hux::WindowInfoPtr Open();

  ReactiveViewLayer::ElementPtr Render() override;
};

// The explanation, which is different for each faction.
class AvEInfoTextEntryView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
