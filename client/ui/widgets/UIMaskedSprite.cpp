/*
 * Draws nothing until the mask is ready, then fills the sprite's geometry and adds mask
 * coordinates to it.
 */
#include "client/ui/widgets/UIMaskedSprite.h"

namespace Hux {

REGISTER_CLASS(UIMaskedSprite, toolkit::Sprite);

void UIMaskedSprite::Fill(toolkit::Geometry& to) {
  const toolkit::SpriteRecord* record = Record();
  if (!record || !IsMaskReady()) return;
  if (GetType() == Type::Sliced) {
    FillSliced(to, *record);
  } else {
    FillSimple(to, *record);
  }
  AddMaskUvs(to, *this, maskingTexture.Get());
}

}  // namespace Hux
