#pragma once

#include <string>
#include <utility>

#include "client/ui/kit/GenericTimer.h"
#include "client/ui/view/ViewComponent.h"

struct TimerOverlayProperties : ReactiveViewLayer::GameObjectProperties {
  enum class Style { WorldOverlay, SSWidget, MOTDTimer };

  std::string textOverride;  // shown instead of the time
  int secondsRemaining = 0;  // the countdown restarts from here whenever the view is updated
  bool shortFormat = true;
  Hux::Function<engine::Vector3> getWorldPos;  // position in the world to follow; null: stays at `localPos`
  engine::Vector3 localPos{0};
  Style style = Style::WorldOverlay;
};

// Shows a GenericTimer in a view, at a fixed position or above a point in the world.
class TimerOverlay : public ReactiveViewLayer::View<TimerOverlayProperties> {
 public:
  using Style = Properties::Style;
  static constexpr engine::Vector3 kAboveWorldOffset{0, 14, 0};

  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props) {
    return ViewContext::Element<TimerOverlay>(std::move(id), std::move(props));
  }

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Refresh(); }

 private:
  void Refresh();  // restarts the countdown
  void Tick();

  ReactiveViewLayer::Child<GenericTimer> timerUI{this, "TimerGO"};
};
