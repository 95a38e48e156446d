#pragma once

#include "client/ui/window/focus/FocusManager.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Something that can get a controller's focus: a button, a list, or a group of controls.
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
