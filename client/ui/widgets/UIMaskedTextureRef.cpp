/*
 * Draws a texture as one masked quad and renews the shared material whenever the texture changes.
 */
#include "client/ui/widgets/UIMaskedTextureRef.h"

namespace Hux {

REGISTER_CLASS(UIMaskedTextureRef, UITextureRef);

void UIMaskedTextureRef::SetMainTexture(const engine::Held<engine::Texture>& texture) {
  if (texture == MainTexture()) return;
  // Released before the texture changes, since materials are keyed by their textures.
  ReleaseMaterial();
  UITextureRef::SetMainTexture(texture);
  UpdateMaterial();
}

void UIMaskedTextureRef::Fill(toolkit::Geometry& to) {
  if (!MainTexture() || !IsMaskReady()) return;
  to.AddQuad(Sides(), ShownUv(), ShownColor());
  AddMaskUvs(to, *this, maskingTexture.Get());
}

}  // namespace Hux
