#pragma once

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

// Warns of a nearly empty battery on the way into a battle, which it might cut short.
class DeviceStateComponent : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;
};

struct BatteryWidget : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override;
};

// Draws that over the whole game, from the start to the end.
class DeviceStateWindow : public Hux::Window {
 public:
  static void Initialize();  // opens it; once
  void SetupWindow() override;
};

// Writes into the log what device this is.
class DeviceInfo : public engine::Component {
 protected:
  void OnStart() override;
};
