#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "toolkit/core/Widget.h"
#include "toolkit/sprites/MultiSlicedSpriteData.h"

namespace toolkit {

// The position of a sprite in the texture of its atlas, in pixels from the upper left corner.
struct SpriteRecord {
  std::string name;
  int x = 0, y = 0, width = 0, height = 0;
  // Parts that keep their size when the sprite is stretched.
  int borderLeft = 0, borderRight = 0, borderTop = 0, borderBottom = 0;
  // Null unless the sprite stretches in several places.
  std::shared_ptr<Hux::UI::MultiSlicedSpriteData> slicedSpriteData = nullptr;

  bool HasBorder() const { return borderLeft || borderRight || borderTop || borderBottom; }
  bool HasMultiSlicing() const { return slicedSpriteData && slicedSpriteData->hasMultiSlicing(); }

  static void describe(auto& type) {
    Fields<&SpriteRecord::name, &SpriteRecord::x, &SpriteRecord::y, &SpriteRecord::width, &SpriteRecord::height,
           &SpriteRecord::borderLeft, &SpriteRecord::borderRight, &SpriteRecord::borderTop,
           &SpriteRecord::borderBottom>(type);
    type.prop("slicedSpriteData", &SpriteRecord::Slices, &SpriteRecord::SetSlices);
  }

 private:
  Hux::UI::MultiSlicedSpriteData Slices() const;  // empty if the sprite has none
  void SetSlices(Hux::UI::MultiSlicedSpriteData slices);
};

// Many sprites in one texture. This component is on the root of a template, by whose address widgets refer to it.
class Atlas : public Component {
 public:
  ~Atlas() override;

  static inline std::string defaultAddress = "Atlases/UI";  // used by sprites that set no atlas
  static Atlas* Default();                                  // the atlas at defaultAddress, or null

  float pixelSize = 1;  // units per pixel
  bool premultipliedAlpha = false;
  Ref<Atlas> replacement;  // if set, used instead of this atlas

  const SpriteRecord* Find(const std::string& name) const;  // null if there is no sprite with that name
  const std::vector<SpriteRecord>& Sprites() const { return Resolved().sprites_; }
  void SetSprites(std::vector<SpriteRecord> sprites);
  float PixelSize() const { return Resolved().pixelSize; }
  bool HasPremultipliedAlpha() const { return Resolved().premultipliedAlpha; }
  // Converts a rectangle in pixels, from the texture's upper left corner, to texture coordinates from 0 to 1: left,
  // bottom, right, top.
  Vector4 UvOf(int x, int y, int width, int height) const;

  virtual Material* SpriteMaterial() const;
  virtual void SetSpriteMaterial(const Held<Material>& material);
  virtual Texture* GetTexture() const;  // the material's main texture

  static void describe(auto& type) {
    type.prop("sprites", &Atlas::OwnSprites, &Atlas::SetSprites);
    Fields<&Atlas::pixelSize, &Atlas::premultipliedAlpha, &Atlas::replacement>(type);
    Fields<&Atlas::texture_>(type);
  }

 protected:
  const Atlas& Resolved() const { return replacement ? replacement->Resolved() : *this; }

 private:
  std::vector<SpriteRecord> OwnSprites() const { return sprites_; }
  void Unlink();

  std::vector<SpriteRecord> sprites_;
  std::unordered_map<std::string, std::size_t> indices_;  // by name
  Held<Texture> texture_;                                 // drawn with the default shader if there is no material
  mutable Held<Material> material_;
};

}  // namespace toolkit
