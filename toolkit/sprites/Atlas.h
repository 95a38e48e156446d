#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "toolkit/core/Widget.h"

namespace toolkit {

// Where a sprite lies in the picture of its atlas, in pixels from the upper left corner.
struct SpriteRecord {
  std::string name;
  int x = 0, y = 0, width = 0, height = 0;
  int borderLeft = 0, borderRight = 0, borderTop = 0, borderBottom = 0;  // what keeps its size when it is stretched

  bool HasBorder() const { return borderLeft || borderRight || borderTop || borderBottom; }

  static void describe(auto& type) {
    type.field("name", &SpriteRecord::name);
    type.field("x", &SpriteRecord::x);
    type.field("y", &SpriteRecord::y);
    type.field("width", &SpriteRecord::width);
    type.field("height", &SpriteRecord::height);
    type.field("borderLeft", &SpriteRecord::borderLeft);
    type.field("borderRight", &SpriteRecord::borderRight);
    type.field("borderTop", &SpriteRecord::borderTop);
    type.field("borderBottom", &SpriteRecord::borderBottom);
  }
};

// Many sprites in one texture. It lies on the root of a template that sprites refer to.
class Atlas : public Component {
 public:
  float pixelSize = 1;              // units per pixel
  bool premultipliedAlpha = false;
  Ref<Atlas> replacement;           // answers for this one in everything

  const SpriteRecord* Find(const std::string& name) const;  // null when it has none of that name
  const std::vector<SpriteRecord>& Sprites() const { return Answering().sprites_; }
  void SetSprites(std::vector<SpriteRecord> sprites);
  float PixelSize() const { return Answering().pixelSize; }

  virtual Material* SpriteMaterial() const;
  virtual void SetSpriteMaterial(const Held<Material>& material);
  virtual Texture* GetTexture() const;  // the material's main one

  static void describe(auto& type) {
    type.prop("sprites", &Atlas::OwnSprites, &Atlas::SetSprites);
    type.field("pixelSize", &Atlas::pixelSize);
    type.field("premultipliedAlpha", &Atlas::premultipliedAlpha);
    type.field("replacement", &Atlas::replacement);
    type.field("texture", &Atlas::texture_);
  }

 protected:
  const Atlas& Answering() const { return replacement ? replacement->Answering() : *this; }

 private:
  std::vector<SpriteRecord> OwnSprites() const { return sprites_; }

  std::vector<SpriteRecord> sprites_;
  std::unordered_map<std::string, std::size_t> places_;  // by name
  Held<Texture> texture_;                                // drawn with the usual shader unless there is a material
  mutable Held<Material> material_;
};

}  // namespace toolkit
