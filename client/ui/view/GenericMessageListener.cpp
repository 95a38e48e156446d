/*
 * Broadcasts a text to the listeners at and below an object: SendMessage collects them, then
 * HandleMessage notifies the subscribers of each one.
 */
#include "client/ui/view/GenericMessageListener.h"

#include "engine/core/NotifyAll.h"

namespace ReactiveViewLayer {

REGISTER_CLASS(GenericMessageListener, engine::Component);

GenericMessageListener& GenericMessageListener::Get(engine::SceneObject& object) {
  return object.GetOrAdd<GenericMessageListener>();
}

void GenericMessageListener::SendMessage(engine::SceneObject& object, const std::string& message) {
  // Collected before any handler runs, so a listener that a handler adds misses this message.
  std::vector<GenericMessageListener*> listeners;
  object.GetAllInChildren(listeners);
  for (GenericMessageListener* listener : listeners) listener->HandleMessage(message);
}

void GenericMessageListener::HandleMessage(const std::string& message) {
  engine::NotifyAll("GenericMessageListener.onMessage", onMessage, message);
}

}  // namespace ReactiveViewLayer
