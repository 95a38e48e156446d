#include "toolkit/input/Listener.h"

namespace toolkit {

REGISTER_CLASS(Listener, Component);

Listener& Listener::Get(SceneObject& object) {
  auto* listener = object.Get<Listener>();
  return listener ? *listener : *object.Add<Listener>();
}

bool Listener::HasUseFor(std::string_view method) const {
  return (method != "OnDrag" || onDrag) && (method != "OnScroll" || onScroll);
}

}  // namespace toolkit
