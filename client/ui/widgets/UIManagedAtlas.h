#pragma once

#include <string>

#include "toolkit/sprites/Atlas.h"

namespace Hux {

// An atlas whose texture is in memory only while a part of the game needs it. Its sprites can always be looked up, and
// are white until the texture has loaded. UIAtlasManager holds the texture and the material.
class UIManagedAtlas : public toolkit::Atlas {
 public:
  std::string TexturePath;         // name in the texture pool
  std::string OverrideShaderPath;  // empty: the default shader

  toolkit::Material* SpriteMaterial() const override;
  void SetSpriteMaterial(const engine::Held<toolkit::Material>& material) override;  // not supported: logs an error
  toolkit::Texture* GetTexture() const override;
  toolkit::Shader* GetShader() const;

  static void describe(auto& type) { Fields<&UIManagedAtlas::TexturePath, &UIManagedAtlas::OverrideShaderPath>(type); }
};

}  // namespace Hux
