#pragma once

#include "engine/render/SceneSettings.h"
#include "engine/scene/Component.h"

namespace engine {

// How a scene wants its surroundings. They become so when it is switched on, and stay until others follow.
struct Surroundings : Component, SceneSettings {
  static void describe(auto& type) {
    Fields<&Surroundings::skybox, &Surroundings::ambientMode, &Surroundings::ambientLight,
           &Surroundings::ambientSky, &Surroundings::ambientEquator, &Surroundings::ambientGround,
           &Surroundings::ambientIntensity, &Surroundings::reflection, &Surroundings::reflectionIntensity>(
        type);
  }

 protected:
  void OnEnable() override;
};

}  // namespace engine
