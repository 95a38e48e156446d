#include "engine/render/DirectionalLight.h"

#include <vector>

namespace engine {

REGISTER_CLASS(DirectionalLight, Component);

static std::vector<DirectionalLight*>& TheLights() {
  static auto& lights = *new std::vector<DirectionalLight*>;
  return lights;
}

DirectionalLight* DirectionalLight::Sun() { return TheLights().empty() ? nullptr : TheLights().front(); }

void DirectionalLight::OnEnable() { TheLights().push_back(this); }
void DirectionalLight::OnDisable() { std::erase(TheLights(), this); }

}  // namespace engine
