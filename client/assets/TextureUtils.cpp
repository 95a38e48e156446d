/*
 * Turns colors and render textures into ordinary textures, and textures into PNG or JPG bytes.
 * Render textures are first copied into a readable temporary texture, and the overloads for
 * ordinary textures then encode that copy.
 */
#include "client/assets/TextureUtils.h"

#include "client/core/runtime/JPGEncoder.h"
#include "engine/render/RenderTexture.h"

namespace Hux {

using engine::RenderTexture;
using engine::Texture;

// Each call creates another texture that stays in memory, so callers should store the result
// instead of asking again in every frame.
Texture* TextureUtils::GetFader(const engine::Color& color) {
  Texture* fader = engine::MakeAsset<Texture>(1, 1);
  fader->SetPixel(0, 0, color);
  fader->Apply();
  fader->keep = true;
  return fader;
}

Texture* TextureUtils::FromRenderTexture(RenderTexture& renderTexture, bool mipMaps, bool readable) {
  auto* copy =
      engine::MakeAsset<Texture>(renderTexture.Width(), renderTexture.Height(), Texture::Format::ARGB32, mipMaps);
  return FromRenderTexture(&renderTexture, *copy, readable);
}

Texture* TextureUtils::FromRenderTexture(RenderTexture* renderTexture, Texture& texture, bool readable) {
  const engine::Ref<RenderTexture> active = RenderTexture::Active();
  // ReadPixels reads from the active render texture, so the source is made active for the copy and
  // the previous one restored afterwards. The area read is the size of the target.
  RenderTexture::SetActive(renderTexture);
  texture.ReadPixels({0, 0, static_cast<float>(texture.Width()), static_cast<float>(texture.Height())});
  RenderTexture::SetActive(active.Get());
  texture.Apply(readable);
  return &texture;
}

// Encodes a temporary copy of the render texture.
template <class Encode>
static engine::Bytes EncodeCopy(RenderTexture& source, const Encode& encode) {
  // The copy lives on the stack and is gone after encoding. It has to be readable because the
  // encoders need its pixels.
  Texture copy(source.Width(), source.Height(), Texture::Format::ARGB32, /*hasMipLevels=*/false);
  return encode(*TextureUtils::FromRenderTexture(&source, copy, /*readable=*/true));
}

engine::Bytes TextureUtils::ToPNG(RenderTexture& renderTexture) {
  return EncodeCopy(renderTexture, [](const Texture& copy) { return ToPNG(copy); });
}
engine::Bytes TextureUtils::ToPNG(const Texture& texture) { return texture.EncodePng(); }

engine::Bytes TextureUtils::ToJPG(RenderTexture& renderTexture, float quality) {
  return EncodeCopy(renderTexture, [quality](const Texture& copy) { return ToJPG(copy, quality); });
}
engine::Bytes TextureUtils::ToJPG(const Texture& texture, float quality) {
  return JPGEncoder(texture, quality).GetBytes();
}

}  // namespace Hux
