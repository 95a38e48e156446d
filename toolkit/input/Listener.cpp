/*
 * Creates listeners on demand and decides which events they let pass.
 */
#include "toolkit/input/Listener.h"

namespace toolkit {

REGISTER_CLASS(Listener, Component);

Listener& Listener::Get(SceneObject& object) { return object.GetOrAdd<Listener>(); }

void Listener::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(onClick, onPress, onHover, onDragStart, onDrag, onDragEnd, onScroll);
}

// Without an onDrag listener, the search for a handler can go on to the parent.
bool Listener::Handles(std::string_view method) const {
  return (method != "OnDrag" || onDrag) && (method != "OnScroll" || onScroll);
}

}  // namespace toolkit
