#pragma once

#include "client/ui/window/focus/ControllerInputHandler.h"
#include "client/ui/window/transitions/UITransition.h"

namespace engine {
class BoxCollider;
}
namespace toolkit {
class Listener;
}

namespace Hux {

// Lets a controller focus and click its object, or the first clickable object below it. In a template,
// "BasicInputHandler": {} is enough; a child called ActivateWhenFocused shows the focus.
class BasicInputHandler : public engine::Component, public ControllerInputHandler {
 public:
  engine::Ref<UITransition> focusTransition;             // plays IN when it gets the focus, OUT when it loses it
  engine::Ref<engine::SceneObject> activateWhenFocused;  // active while it has the focus
  engine::Ref<UITransition> enabledTransition;           // plays IN when it is enabled, OUT when it is disabled

  toolkit::Listener* EventListener();  // receives its clicks; null if there is nothing to click
  void SetEventListener(toolkit::Listener* listener);
  engine::BoxCollider* ListenerBoxCollider();  // the area that can be touched; null if there is none

  void SetFocus(bool isFocused) override;
  bool HandleInput(FocusManager::UIInput input) override;
  bool IsEnabled() const override { return Component::IsEnabled(); }
  void SetEnabled(bool isEnabled) override;  // also enables or disables touches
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
  bool isCreated_ = false;  // false: objects below this one may not exist yet
};

}  // namespace Hux
