#pragma once

#include "engine/render/Material.h"

namespace engine {

// The surroundings of the scene: sky, ambient light and reflections.
struct SceneSettings {
  enum class AmbientMode { Skybox = 0, Trilight = 1, Flat = 3, Custom = 4 };
  enum class ReflectionMode { Skybox, Custom };

  static SceneSettings& Instance();

  Held<Material> skybox;  // background of cameras that clear to the sky; null: their background color

  // Ambient light: one color or, with Trilight, one each from above, the sides and below.
  AmbientMode ambientMode = AmbientMode::Flat;
  Color ambientLight{0.4f, 0.42f, 0.48f};
  Color ambientSky{0.5f, 0.5f, 0.5f}, ambientEquator{0, 0, 0}, ambientGround{0, 0, 0};
  float ambientIntensity = 1;

  // For shaders that reflect the surroundings.
  ReflectionMode reflectionMode = ReflectionMode::Skybox;
  Held<Texture> reflection;
  int reflectionResolution = 128;
  float reflectionIntensity = 1;
  int reflectionBounces = 1;
};

}  // namespace engine
