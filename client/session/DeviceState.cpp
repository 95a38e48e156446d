/*
 * Shows a battery warning on the way into combat and, separately, logs facts about the device.
 * DeviceStateWindow renders DeviceStateComponent, which asks ViewStateTracker to mark it dirty at
 * each change of view state. Its Render then checks the game mode and battery level afresh.
 */
#include "client/session/DeviceState.h"

#include "client/modes/GameModeCog.h"
#include "client/session/LoadingOverlay.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Device.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewStateTracker;
using WylGameplay::GameModeCog;

REGISTER_CLASS(DeviceStateWindow, Hux::Window);
REGISTER_CLASS(DeviceInfo, engine::Component);

ElementPtr DeviceStateComponent::Render() {
  constexpr float kLowBatteryFraction = 0.2f;
  ElementPtr root = GetComponentRoot();
  const GameModeCog* modes = GameModeCog::GetInstance();
  if (!modes || modes->GetCurrentStateName() != GameModeCog::TRANSITION_TO_COMBAT) return root;
  const float battery = engine::platform::BatteryLevel();
  // The limit is included: 0.2 shows the warning, 0.21 doesn't. A level below zero shows nothing,
  // so it isn't taken for an empty battery.
  if (battery >= 0 && battery <= kLowBatteryFraction) root->Add(Element<BatteryWidget>("BatteryWidget", {}, Flags::UI));
  return root;
}

void DeviceStateComponent::ComponentDidMount() {
  // The subscription follows view states, not the battery, so a level that drops in between is
  // noticed only at the next render.
  if (auto* tracker = ViewStateTracker::Instance()) tracker->OnViewStateChange += {this, &ViewComponent::MarkDirty};
}

void DeviceStateComponent::ComponentWillUnmount() {
  // Must name the same object and method as ComponentDidMount, or the tracker would keep calling a
  // component that is no longer mounted.
  if (auto* tracker = ViewStateTracker::Instance()) tracker->OnViewStateChange -= {this, &ViewComponent::MarkDirty};
}

ElementPtr BatteryWidget::Render() {
  return Prefab("BatteryWidget", "UI/SharedComponents/NetworkState/WeakBattery", GOP(), Flags::UI);
}

void DeviceStateWindow::Initialize() { OpenLoadingOverlay("DeviceStateWindow"); }

void DeviceStateWindow::SetupWindow() {
  using ReactiveViewLayer::ViewContext;
  ViewContext::RenderHierarchy(ViewContext::Element<DeviceStateComponent>("DeviceStateComponent"),
                               engine::SceneObject::Create("DeviceStateRoot", &Owner()));
  Window::SetupWindow();
}

void DeviceInfo::OnStart() {
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  const engine::render::Device* graphics = engine::render::Device::Current();
  // Without a graphics device, logs an empty name, level 0 and "False". With one, the level
  // depends only on IsEs, and instancing is reported as supported.
  engine::log::Info(
      "Device Model: {}\nDevice Name: {}\nGraphics Device Name: {}\nGraphics Shader Level: {}\n"
      "Supports GPU Instancing: {}\n",
      system.model, system.name, graphics ? graphics->Name() : "",
      !graphics          ? 0
      : graphics->IsEs() ? 35
                         : 40,
      graphics ? "True" : "False");
}
