#pragma once

#include "client/ui/widgets/Masked.h"
#include "client/ui/widgets/UITextureRef.h"

namespace Hux {

// A named texture in the shape of a mask.
class UIMaskedTextureRef : public Masked<UITextureRef> {
 public:
  engine::Held<engine::Shader> customShader;  // null: the default shader for masks

  void SetMainTexture(const engine::Held<engine::Texture>& texture) override;
  void Fill(toolkit::Geometry& to) override;

  static void describe(auto& type) {
    Fields<&UIMaskedTextureRef::maskingTexture, &UIMaskedTextureRef::customShader>(type);
  }

 protected:
  engine::Shader* MaskShader() const override { return customShader.Get(); }
};

}  // namespace Hux
