#include "toolkit/input/Listener.h"

namespace toolkit {

REGISTER_CLASS(Listener, Component);

Listener& Listener::Get(SceneObject& object) {
  auto* listener = object.Get<Listener>();
  return listener ? *listener : *object.Add<Listener>();
}

}  // namespace toolkit
