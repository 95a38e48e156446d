#pragma once

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowInfo.h"

// What the mode is about.
class AvEInfoTextModalView : public ReactiveViewLayer::View<> {
 public:
  static Hux::WindowInfoPtr Open();

  ReactiveViewLayer::ElementPtr Render() override;
};

// The text, which each side reads in its own words.
class AvEInfoTextEntryView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};
