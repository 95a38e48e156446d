#include "toolkit/template/Relay.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "toolkit/input/Listener.h"

namespace toolkit {

REGISTER_CLASS(Relay, Component);

void Relay::OnCreate() {
  const auto join = [this]<class... Args>(Action<SceneObject*, Args...>& event, const std::string& method) {
    if (method.empty()) return;  // a listener for drags would keep them from what is around
    event += [self = Ref<Relay>(this), method](SceneObject*, Args... args) {
      if (self) self->Call(method, engine::Value(args...));
    };
  };
  Listener& listener = Listener::Get(Owner());
  join(listener.onClick, click);
  join(listener.onPress, press);
  join(listener.onHover, hover);
  join(listener.onDragStart, dragStart);
  join(listener.onDrag, drag);
  join(listener.onDragEnd, dragEnd);
  join(listener.onScroll, scroll);
}

void Relay::Call(const std::string& method, const engine::Value& argument) const {
  for (SceneObject* at = &Owner(); at; at = at->Parent()) {
    for (const auto& component : at->Components()) {
      const engine::Class* type = engine::Class::Of(*component);
      const engine::Method* found = type ? type->FindMethod(method) : nullptr;
      if (found) return (*found)(type->Self(component.get()), argument);
    }
  }
  engine::log::Warning("nothing on or above {} has a method {}", ObjectName(), method);
}

}  // namespace toolkit
