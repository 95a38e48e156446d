#include "toolkit/input/Listener.h"

namespace toolkit {

REGISTER_CLASS(Listener, Component);

Listener& Listener::Get(SceneObject& object) { return object.GetOrAdd<Listener>(); }

bool Listener::HasUseFor(std::string_view method) const {
  return (method != "OnDrag" || onDrag) && (method != "OnScroll" || onScroll);
}

}  // namespace toolkit
