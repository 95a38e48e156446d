#pragma once

namespace engine {

// What the player's machine is up to.
struct QualitySettings {
  enum class Shadows { Off, HardOnly, All };

  static QualitySettings& Instance();

  int multisampling = 1;  // samples of each pixel of the screen
  Shadows shadows = Shadows::All;
  float shadowDistance = 150;
  int textureLimit = 0;  // how often textures are halved: 0 to 2
  bool anisotropicTextures = false;
  int bonesPerVertex = 4;
  int maximumShaderLevel = 1300;
};

}  // namespace engine
