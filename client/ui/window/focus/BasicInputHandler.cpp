/*
 * Connects a controller's focus and action input to an object that can be touched. EventListener
 * finds that object on first use and caches it; clicks, enabling and the collider all go through
 * it. SetEnabled may run before OnCreate. It then only stores the flag, and OnCreate shows the
 * result later, once the objects below exist.
 */
#include "client/ui/window/focus/BasicInputHandler.h"

#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/transitions/Transition.h"
#include "engine/physics/Collider.h"
#include "toolkit/controls/Button.h"
#include "toolkit/input/Listener.h"
#include "toolkit/template/Relay.h"

namespace Hux {

REGISTER_CLASS(BasicInputHandler, engine::Component);

static void Play(const engine::Ref<UITransition>& transition, bool in) {
  if (!transition) return;
  // Pauses the opposite transition first, so that a quick change does not leave both playing
  // against each other.
  if (auto* oppositeTransition = transition->GetTransition(in ? "OUT" : "IN")) oppositeTransition->Pause();
  transition->PlayTransitionByName(in ? "IN" : "OUT", {});
}

void BasicInputHandler::OnCreate() {
  isCreated_ = true;
  SetFocus(false);
  // An enabled handler starts without playing IN; only a disabled one needs a change here.
  if (!IsEnabled()) ShowEnabled();
}

static bool ReceivesTouches(const engine::SceneObject& object) {
  return object.Get<toolkit::Listener>() || object.Get<toolkit::Button>() || object.Get<toolkit::Relay>();
}

// The first object that accepts touches wins, because later visits leave a found listener alone. A
// failed search caches nothing, so the next call searches again.
toolkit::Listener* BasicInputHandler::EventListener() {
  if (eventListener_) return eventListener_.Get();
  Util::RecursiveOp(&Owner(), [this](engine::SceneObject& object) {
    if (!eventListener_ && ReceivesTouches(object)) eventListener_ = &toolkit::Listener::Get(object);
    return !eventListener_;
  });
  return eventListener_.Get();
}

void BasicInputHandler::SetEventListener(toolkit::Listener* listener) { eventListener_ = listener; }

engine::BoxCollider* BasicInputHandler::ListenerBoxCollider() {
  const toolkit::Listener* listener = EventListener();
  return listener ? listener->Owner().Get<engine::BoxCollider>() : nullptr;
}

void BasicInputHandler::SetFocus(bool isFocused) {
  Play(focusTransition, isFocused);
  if (activateWhenFocused) activateWhenFocused->SetActive(isFocused);
}

void BasicInputHandler::SetEnabled(bool isEnabled) {
  Component::SetEnabled(isEnabled);
  if (isCreated_) ShowEnabled();
}

void BasicInputHandler::ShowEnabled() {
  Play(enabledTransition, IsEnabled());
  if (toolkit::Listener* listener = EventListener()) {
    listener->SetEnabled(IsEnabled());
  } else {
    engine::log::Error("> Missing event listener on GO: {}", UIUtils::GetFullName(&Owner()));
  }
  if (engine::BoxCollider* collider = ListenerBoxCollider()) {
    collider->SetEnabled(IsEnabled());
  } else {
    engine::log::Error("> Missing ListenerBoxCollider on GO: {}", UIUtils::GetFullName(&Owner()));
  }
}

bool BasicInputHandler::HandleInput(FocusManager::UIInput input) {
  // Directions are refused, so that they remain free to move the focus.
  if (input != FocusManager::UIInput::Action || !IsEnabled() || !EventListener()) return false;
  EventListener()->Owner().Send("OnClick");  // notifies the same components as a touch
  return true;
}

}  // namespace Hux
