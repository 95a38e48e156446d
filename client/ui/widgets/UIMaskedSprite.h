#pragma once

#include "client/ui/widgets/Masked.h"
#include "toolkit/sprites/Sprite.h"

namespace Hux {

// A simple or sliced sprite in the shape of a mask.
class UIMaskedSprite : public Masked<toolkit::Sprite> {
 public:
  void Fill(toolkit::Geometry& to) override;
  static void describe(auto& type) { Fields<&UIMaskedSprite::maskingTexture>(type); }
};

}  // namespace Hux
