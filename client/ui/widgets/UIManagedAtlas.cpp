/*
 * Answers for an atlas's material, texture and shader without storing any of them. A replacement
 * atlas is asked first for the material and texture; otherwise the material comes from
 * UIAtlasManager, and the texture is that material's "_MainTex". Both are null while there is no
 * manager.
 */
#include "client/ui/widgets/UIManagedAtlas.h"

#include "client/core/runtime/Debug.h"
#include "client/ui/widgets/UIAtlasManager.h"

namespace Hux {

REGISTER_CLASS(UIManagedAtlas, toolkit::Atlas);

toolkit::Material* UIManagedAtlas::SpriteMaterial() const {
  if (replacement) return replacement->SpriteMaterial();
  const UIAtlasManager* manager = UIAtlasManager::Instance();
  return manager ? manager->GetMaterialForAtlas(this) : nullptr;
}

void UIManagedAtlas::SetSpriteMaterial(const engine::Held<toolkit::Material>&) {
  Debug::LogError("You cannot set the material on a managed atlas, it is controlled by the UIAtlasManager.");
}

toolkit::Texture* UIManagedAtlas::GetTexture() const {
  if (replacement) return replacement->GetTexture();
  const toolkit::Material* material = SpriteMaterial();
  return material ? material->GetTexture("_MainTex") : nullptr;
}

toolkit::Shader* UIManagedAtlas::GetShader() const {
  // An override that cannot be found falls back to the default shader, just like an empty path.
  toolkit::Shader* overrideShader = OverrideShaderPath.empty() ? nullptr : toolkit::Shader::Find(OverrideShaderPath);
  return overrideShader ? overrideShader : toolkit::Shader::Find("HuxG/UI/BlendColored");
}

}  // namespace Hux
