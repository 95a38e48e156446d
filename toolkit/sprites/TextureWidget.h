#pragma once

#include "toolkit/sprites/Image.h"

namespace toolkit {

// Shows a texture, or a part of one.
class TextureWidget : public Image {
 public:
  Texture* MainTexture() const override { return texture_.Get(); }
  virtual void SetMainTexture(const Held<Texture>& texture) { SetAndRedraw(texture_, texture); }
  // A material, if there is one, replaces the texture and the shader.
  Material* GetMaterial() const override { return material_.Get(); }
  virtual void SetMaterial(const Held<Material>& material) { SetAndRedraw(material_, material); }
  const engine::Rect& UvRect() const { return uvRect_; }  // the part that is shown; 0, 0, 1, 1 is all of it
  void SetUvRect(const engine::Rect& rect) { SetAndRedraw(uvRect_, rect); }

  void Fill(Geometry& to) override;

  static void describe(auto& type) {
    type.prop("texture", &TextureWidget::OwnTexture, &TextureWidget::SetMainTexture).main();
    type.prop("material", &TextureWidget::OwnMaterial, &TextureWidget::SetMaterial);
    type.prop("uvRect", &TextureWidget::UvRect, &TextureWidget::SetUvRect);
  }

 protected:
  Vector4 ShownUv() const;

 private:
  const Held<Texture>& OwnTexture() const { return texture_; }
  const Held<Material>& OwnMaterial() const { return material_; }

  Held<Texture> texture_;
  Held<Material> material_;
  engine::Rect uvRect_{0, 0, 1, 1};
};

}  // namespace toolkit
