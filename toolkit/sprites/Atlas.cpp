/*
 * Finds sprites by name and supplies the material and texture that draw them, passing such
 * requests on to the replacement if there is one. The slices of a sprite are shared and can
 * outlive its record, so both SetSprites and the destructor cut their links back to the records
 * first.
 */
#include "toolkit/sprites/Atlas.h"

#include "engine/assets/Resources.h"
#include "engine/core/Find.h"

namespace toolkit {

REGISTER_CLASS(Atlas, Component);

Hux::UI::MultiSlicedSpriteData SpriteRecord::Slices() const {
  return slicedSpriteData ? *slicedSpriteData : Hux::UI::MultiSlicedSpriteData();
}

void SpriteRecord::SetSlices(Hux::UI::MultiSlicedSpriteData slices) {
  slicedSpriteData = nullptr;
  if (!slices.hasMultiSlicing()) return;
  slices.Sanatize();
  slicedSpriteData = std::make_shared<Hux::UI::MultiSlicedSpriteData>(std::move(slices));
}

Atlas* Atlas::Default() {
  static std::string address;
  static Ref<Atlas> atlas;
  // An empty reference is looked up again on each call, so an atlas that becomes available later
  // is still found.
  if (!atlas || address != defaultAddress) {
    address = defaultAddress;
    atlas = engine::resources::Find<Atlas>(defaultAddress);
  }
  return atlas.Get();
}

Atlas::~Atlas() { Unlink(); }

// Widgets may still hold the slices of a sprite that is about to be removed, so the slices must no longer refer to it.
void Atlas::Unlink() {
  for (const SpriteRecord& sprite : sprites_) {
    // Copies of a record share its slices, so the link may point to another record and must then
    // stay.
    if (sprite.slicedSpriteData && sprite.slicedSpriteData->spriteData == &sprite) {
      sprite.slicedSpriteData->spriteData = nullptr;
    }
  }
}

const SpriteRecord* Atlas::Find(const std::string& name) const {
  if (replacement) return replacement->Find(name);
  const auto* index = engine::FindByKey(indices_, name);
  return index ? &sprites_[*index] : nullptr;
}

void Atlas::SetSprites(std::vector<SpriteRecord> sprites) {
  Unlink();
  sprites_ = std::move(sprites);
  indices_.clear();
  // The map holds positions in `sprites_`, so it must be rebuilt with the list. If two sprites
  // have the same name, the later one is found.
  for (std::size_t i = 0; i < sprites_.size(); ++i) indices_[sprites_[i].name] = i;
}

Vector4 Atlas::UvOf(int x, int y, int width, int height) const {
  const Texture* texture = GetTexture();
  if (!texture) return {0, 0, 1, 1};
  const Vector2 size(texture->Width(), texture->Height());
  // Pixels count from the top but texture coordinates from the bottom. In a texture of 100 by 200,
  // the rectangle 10, 20, 30, 40 becomes 0.1, 0.7, 0.4, 0.9.
  const Vector2 low = Vector2(x, texture->Height() - y - height) / size;
  return {low, low + Vector2(width, height) / size};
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
