#pragma once

#include "client/ui/window/focus/FocusManager.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// What a controller can move the focus to: a button, a list, or a group of them.
class ControllerInputHandler {
 public:
  virtual ~ControllerInputHandler() = default;

  virtual void SetFocus(bool isFocused) = 0;
  virtual bool HandleInput(FocusManager::UIInput input) = 0;  // returns true if the input was used
  virtual bool IsEnabled() const = 0;                         // whether it can take the focus
  virtual void SetEnabled(bool isEnabled) = 0;
  virtual engine::SceneObject* sceneObject() const = 0;  // the object with this component
};

}  // namespace Hux
