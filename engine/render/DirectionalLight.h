#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Shines along its object's forward axis. There is one sun: the light that was switched on first.
class DirectionalLight : public Component {
 public:
  enum class Shadows : std::uint8_t { None, Hard, Soft };

  Color color;
  float intensity = 1;
  Shadows shadows = Shadows::None;
  float shadowStrength = 1;
  bool hasGround = true;  // level, at height 0: else no shadows are painted there

  static DirectionalLight* Sun();  // null: it is night

  static void describe(auto& type) {
    Fields<&DirectionalLight::color, &DirectionalLight::intensity, &DirectionalLight::shadows,
           &DirectionalLight::shadowStrength, &DirectionalLight::hasGround>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
