/*
 * Subscribes the dispatcher to SetInputActive actions for exactly its own lifetime, so that no
 * action reaches a destroyed object.
 */
#include "client/world/input/InputEventDispatcher.h"

#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;

InputEventDispatcher::InputEventDispatcher() {
  Dispatcher::RegisterHandler(this, &InputEventDispatcher::OnSetInputActive);
}

InputEventDispatcher::~InputEventDispatcher() {
  Dispatcher::UnregisterHandler(this, &InputEventDispatcher::OnSetInputActive);
}
