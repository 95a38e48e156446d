#pragma once

#include <array>
#include <cstddef>

#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"

// A button that changes the speed of a replay: 2x, 4x, and back to normal. When it is removed, the game's clock returns
// to normal speed.
class CombatReplaySpeedControlView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { updateState(); }
  void ComponentWillUnmount() override;

 private:
  static constexpr std::array<float, 3> m_speeds{1, 2, 4};

  void onClick();
  void updateState();

  std::size_t m_speed = 0;
  FromScreen screen{this};
};
