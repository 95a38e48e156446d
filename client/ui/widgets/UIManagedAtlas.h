#pragma once

#include "toolkit/sprites/Atlas.h"

namespace Hux {

// An atlas whose texture is in memory only while a part of the game needs it. Its sprites can always be looked up;
// until the texture is there, they are white. UIAtlasManager has the texture and the material.
class UIManagedAtlas : public toolkit::Atlas {
 public:
  std::string TexturePath;         // in the texture pool
  std::string OverrideShaderPath;  // empty: the default shader

  toolkit::Material* SpriteMaterial() const override;
  void SetSpriteMaterial(const engine::Held<toolkit::Material>& material) override;  // not allowed
  toolkit::Texture* GetTexture() const override;
  toolkit::Shader* GetShader() const;

  static void describe(auto& type) { Fields<&UIManagedAtlas::TexturePath, &UIManagedAtlas::OverrideShaderPath>(type); }
};

}  // namespace Hux
