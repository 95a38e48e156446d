#pragma once

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

// Warns the player on the way into a battle if the device's battery is nearly empty.
class DeviceStateComponent : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;
};

struct BatteryWidget : ReactiveViewLayer::View<> {
  ReactiveViewLayer::ElementPtr Render() override;
};

// Shows DeviceStateComponent above everything. Opens only if Initialize is called, which the startup does not do.
class DeviceStateWindow : public Hux::Window {
 public:
  static void Initialize();  // does nothing if it is open already
  void SetupWindow() override;
};

// Logs the device's model, name and graphics.
class DeviceInfo : public engine::Component {
 protected:
  void OnStart() override;
};
