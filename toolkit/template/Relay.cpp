/*
 * Forwards a touch to a method whose name is a string. The search starts at the relay's own object
 * and climbs through the parents; the first component whose class has the method is called, and
 * the search ends there.
 */
#include "toolkit/template/Relay.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/controls/Feedback.h"

namespace toolkit {

REGISTER_CLASS(Relay, engine::Component);

bool Relay::Handles(std::string_view method) const {
  return (method != "OnDrag" || !drag.empty()) && (method != "OnScroll" || !scroll.empty());
}

static bool IsControl(const engine::Component& component) {
  return dynamic_cast<const Feedback*>(&component) || dynamic_cast<const TouchGuard*>(&component) ||
         dynamic_cast<const TouchFilter*>(&component);
}

void Relay::Call(std::string_view touch, const std::string& method, const engine::Value& argument) const {
  if (method.empty() || !IsEnabled()) return;
  for (engine::SceneObject* at = &Owner(); at; at = at->Parent()) {
    for (const auto& component : at->Components()) {
      // Relays have methods such as OnClick themselves, so without this a `click` of "OnClick"
      // would make the relay call itself without end.
      if (dynamic_cast<const Relay*>(component.get())) continue;
      if (at == &Owner() && method == touch && IsControl(*component)) continue;
      const engine::Class* type = engine::Class::Of(*component);
      const engine::Method* found = type ? type->FindMethod(method) : nullptr;
      // Returning here keeps a method from also running on objects further up.
      if (found) return (*found)(type->Self(component.get()), argument);
    }
  }
  engine::log::Warning("nothing on or above {} has a method {}", ObjectName(), method);
}

}  // namespace toolkit
