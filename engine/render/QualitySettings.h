#pragma once

#include "engine/scene/LayerMask.h"

namespace engine {

// What the player's machine is up to.
struct QualitySettings {
  enum class Shadows { Off, HardOnly, All };
  enum class ShadowUpdate { Dynamic, Static, LastIsStatic };

  static QualitySettings& Instance();

  int multisampling = 1;  // samples of each pixel of the screen
  Shadows shadows = Shadows::All;
  float shadowDistance = 150;
  int shadowMaps = 2;  // one for what is near and one for all, or only the latter
  // What throws real shadows: all, or only what stands still; with the last, that only far away.
  ShadowUpdate shadowUpdate = ShadowUpdate::Dynamic;
  LayerMask castingLayers{~0u};  // that throw any
  int textureLimit = 0;  // how often textures are halved: 0 to 2
  bool anisotropicTextures = false;
  int bonesPerVertex = 4;
  int maximumShaderLevel = 1300;
  bool sharesCalls = true;  // equal things are drawn in one

  // With shadows that are static, cameras draw only once what stands still. What moves throws shadows that are painted on
  // level ground, and so does what stands on other layers than these.
  bool DrawsStillOnce() const { return shadowUpdate == ShadowUpdate::Static; }
};

}  // namespace engine
