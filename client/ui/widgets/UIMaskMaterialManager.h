#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/core/data/Collections.h"
#include "engine/render/Material.h"

namespace Hux {

// The materials that draw one texture masked by another. Widgets with the same textures and shader share a material, so
// that they are drawn in one batch; the material is destroyed with its last user.
class UIMaskMaterialManager {
 public:
  using Texture = engine::Texture;
  using Material = engine::Material;
  using Shader = engine::Shader;

  struct MaterialInstance {
    int refCount = 1;
    engine::Held<Material> mat;
  };

  // Without `overrideShader`, uses the default shader for masks.
  static Material* UseMaterial(Texture* baseTex, Texture* maskTex, Shader* overrideShader = nullptr);
  static void ReleaseMaterial(const std::string& key);
  static void ReleaseMaterial(const Texture* baseTex, const Texture* maskTex, Shader* overrideShader = nullptr);
  static std::string GetKey(const Texture* t1, const Texture* t2, const Shader* s);
  static Shader* ShaderOrDefault(Shader* overrideShader);  // `overrideShader`, or the default shader if it is null

  static std::vector<Collections::Tuple<std::string, int>> GetUseCounts();  // by the names of both textures

 private:
  static std::map<std::string, MaterialInstance>& cachedMaterials();
};

}  // namespace Hux
