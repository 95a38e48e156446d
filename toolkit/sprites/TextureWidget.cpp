/*
 * Adds its rectangle to the geometry with the flipped uv edges, but only while a texture or a
 * material is set.
 */
#include "toolkit/sprites/TextureWidget.h"

namespace toolkit {

REGISTER_CLASS(TextureWidget, Image);

Vector4 TextureWidget::ShownUv() const {
  return Flipped({uvRect_.x, uvRect_.y, uvRect_.x + uvRect_.width, uvRect_.y + uvRect_.height});
}

void TextureWidget::Fill(Geometry& to) {
  if (MainTexture() || GetMaterial()) AddFilled(to, Sides(), ShownUv(), ShownColor());
}

}  // namespace toolkit
