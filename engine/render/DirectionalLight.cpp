/*
 * Keeps the enabled lights in the order of enabling. When the sun is disabled, the next oldest
 * takes over; enabled again, it goes to the end.
 */
#include "engine/render/DirectionalLight.h"

#include <vector>

#include "engine/core/NeverDestroyed.h"

namespace engine {

REGISTER_CLASS(DirectionalLight, Component);

static std::vector<DirectionalLight*>& TheLights() {
  static NeverDestroyed<std::vector<DirectionalLight*>> lights;
  return *lights;
}

DirectionalLight* DirectionalLight::Sun() { return TheLights().empty() ? nullptr : TheLights().front(); }

void DirectionalLight::OnEnable() { TheLights().push_back(this); }
void DirectionalLight::OnDisable() { std::erase(TheLights(), this); }

}  // namespace engine
