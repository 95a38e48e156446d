#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Shines along its object's forward axis. The light that was enabled first is the sun.
class DirectionalLight : public Component {
 public:
  enum class Shadows : std::uint8_t { None, Hard, Soft };

  Color color;
  float intensity = 1;
  Shadows shadows = Shadows::None;
  float shadowStrength = 1;
  bool hasGround = true;  // whether there is level ground at height 0, on which shadows can be painted

  static DirectionalLight* Sun();  // null if no light is enabled

  static void describe(auto& type) {
    Fields<&DirectionalLight::color, &DirectionalLight::intensity, &DirectionalLight::shadows,
           &DirectionalLight::shadowStrength, &DirectionalLight::hasGround>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
