#pragma once

#include "engine/render/SceneSettings.h"
#include "engine/scene/Component.h"

namespace engine {

// Scene settings as a component. They take effect when the component is enabled, and stay until another one replaces
// them.
struct Surroundings : Component, SceneSettings {
  static void describe(auto& type) {
    Fields<&Surroundings::skybox, &Surroundings::ambientMode, &Surroundings::ambientLight, &Surroundings::ambientSky,
           &Surroundings::ambientEquator, &Surroundings::ambientGround, &Surroundings::ambientIntensity,
           &Surroundings::reflection, &Surroundings::reflectionIntensity>(type);
  }

 protected:
  void OnEnable() override;
};

}  // namespace engine
