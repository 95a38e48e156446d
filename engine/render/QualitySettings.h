#pragma once

#include "engine/scene/LayerMask.h"

namespace engine {

// Graphics settings that suit the player's machine.
struct QualitySettings {
  enum class Shadows { Off, HardOnly, All };
  enum class ShadowUpdate { Dynamic, Static, LastIsStatic };

  static QualitySettings& Instance();

  int multisampling = 1;  // samples of each pixel of the screen
  Shadows shadows = Shadows::All;
  float shadowDistance = 150;
  int shadowMaps = 2;  // 2: one for near objects and one for everything; 1: only one for everything
  // Which objects cast real shadows: all, only static ones, or (LastIsStatic) all nearby but only static ones farther
  // away. With Static, moving objects have shadows that are painted on level ground instead.
  ShadowUpdate shadowUpdate = ShadowUpdate::Dynamic;
  LayerMask castingLayers{~0u};  // the layers whose objects cast real shadows
  int textureLimit = 0;          // how many times textures are halved in size: 0 to 2
  bool anisotropicTextures = false;
  int bonesPerVertex = 4;
  int maximumShaderLevel = 1300;
  bool sharesCalls = true;  // draws equal objects in one call

  // Whether cameras cache their picture of static objects. If so, moving objects only have shadows that are painted on
  // level ground, as do objects outside of `castingLayers`.
  bool CachesStaticObjects() const { return shadowUpdate == ShadowUpdate::Static; }
};

}  // namespace engine
