#include "toolkit/sprites/Atlas.h"

namespace toolkit {

REGISTER_CLASS(Atlas, Component);

const SpriteRecord* Atlas::Find(const std::string& name) const {
  if (replacement) return replacement->Find(name);
  const auto found = places_.find(name);
  return found == places_.end() ? nullptr : &sprites_[found->second];
}

void Atlas::SetSprites(std::vector<SpriteRecord> sprites) {
  sprites_ = std::move(sprites);
  places_.clear();
  for (std::size_t i = 0; i < sprites_.size(); ++i) places_[sprites_[i].name] = i;
}

Material* Atlas::SpriteMaterial() const {
  if (replacement) return replacement->SpriteMaterial();
  if (!material_ && texture_) {
    material_ = engine::MakeAsset<Material>(Shader::Find("HuxG/UI/BlendColored"));
    material_->SetTexture("_MainTex", texture_);
  }
  return material_.Get();
}

void Atlas::SetSpriteMaterial(const Held<Material>& material) {
  if (replacement) return replacement->SetSpriteMaterial(material);
  material_ = material;
}

Texture* Atlas::GetTexture() const {
  const Material* material = SpriteMaterial();
  return material ? material->GetTexture("_MainTex") : nullptr;
}

}  // namespace toolkit
