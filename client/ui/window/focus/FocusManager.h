#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace Hux {

// Knows whether the player uses a controller.
class FocusManager : public engine::Component {
 public:
  enum class UIInput : std::uint8_t { Up, Down, Left, Right, Action, Back };

  static FocusManager* Instance();  // null while there is none

  bool ControllerEnabled() const { return controllerEnabled_; }
  void SetControllerEnabled(bool enabled);
  Hux::Action<> OnControllerEnabledChange;  // after each change

 protected:
  void OnCreate() override;

 private:
  bool controllerEnabled_ = false;
};

}  // namespace Hux
