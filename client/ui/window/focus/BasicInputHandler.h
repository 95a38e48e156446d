#pragma once

#include "client/ui/window/focus/ControllerInputHandler.h"
#include "client/ui/window/transitions/UITransition.h"

namespace toolkit {
class Listener;
}

namespace Hux {

// Lets a controller focus and click what a touch can click: the first such thing on or below its object. In a template,
// "BasicInputHandler": {} does it, and a child called ActivateWhenFocused shows the focus.
class BasicInputHandler : public engine::Component, public ControllerInputHandler {
 public:
  engine::Ref<UITransition> focusTransition;             // plays IN and OUT as the focus comes and goes
  engine::Ref<engine::SceneObject> activateWhenFocused;  // is there meanwhile
  engine::Ref<UITransition> enabledTransition;           // the same for whether it can be used

  toolkit::Listener* EventListener();  // of its clicks; null when there is nothing to click

  void SetFocus(bool isFocused) override;
  bool HandleInput(FocusManager::UIInput input) override;
  bool IsEnabled() const override { return Component::IsEnabled(); }
  void SetEnabled(bool isEnabled) override;  // for touches too
  engine::SceneObject* sceneObject() const override { return &Owner(); }

  static void describe(auto& type) {
    Fields<&BasicInputHandler::focusTransition, &BasicInputHandler::activateWhenFocused,
           &BasicInputHandler::enabledTransition>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void ShowEnabled();

  engine::Ref<toolkit::Listener> eventListener_;
  bool isCreated_ = false;  // before that, the objects below it need not be there
};

}  // namespace Hux
