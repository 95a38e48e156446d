#include "toolkit/template/Relay.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"

namespace toolkit {

REGISTER_CLASS(Relay, Component);

void Relay::Call(const std::string& method, const engine::Value& argument) const {
  if (method.empty()) return;
  for (SceneObject* at = &Owner(); at; at = at->Parent()) {
    for (const auto& component : at->Components()) {
      const engine::Class* type = dynamic_cast<Relay*>(component.get()) ? nullptr : engine::Class::Of(*component);
      const engine::Method* found = type ? type->FindMethod(method) : nullptr;
      if (found) return (*found)(type->Self(component.get()), argument);
    }
  }
  engine::log::Warning("nothing on or above {} has a method {}", ObjectName(), method);
}

}  // namespace toolkit
