#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/view/ViewComponent.h"

struct ToggleButtonProperties : ReactiveViewLayer::GameObjectProperties {
  bool isToggled = false;
  std::string toggleOnSprite, toggleOffSprite;
  Hux::Action<bool> onToggled;
};

// An icon that is on or off. A click only calls `onToggled`; the owner changes the state.
class ToggleButtonView : public ReactiveViewLayer::View<ToggleButtonProperties> {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/ToggleButton";

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnToggleClicked();
};
