#pragma once

#include "engine/render/SceneSettings.h"
#include "engine/scene/Component.h"

namespace engine {

// How a scene wants its surroundings. They become so when it is switched on, and stay until others follow.
struct Surroundings : Component, SceneSettings {
  static void describe(auto& type) {
    type.field("skybox", &Surroundings::skybox);
    type.field("ambientMode", &Surroundings::ambientMode);
    type.field("ambientLight", &Surroundings::ambientLight);
    type.field("ambientSky", &Surroundings::ambientSky);
    type.field("ambientEquator", &Surroundings::ambientEquator);
    type.field("ambientGround", &Surroundings::ambientGround);
    type.field("ambientIntensity", &Surroundings::ambientIntensity);
    type.field("reflection", &Surroundings::reflection);
    type.field("reflectionIntensity", &Surroundings::reflectionIntensity);
  }

 protected:
  void OnEnable() override;
};

}  // namespace engine
