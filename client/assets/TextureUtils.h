#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Math.h"

namespace engine {
class RenderTexture;
class Texture;
}  // namespace engine

namespace Hux {

// Creates textures from colors and render textures, and image files from textures. Main thread.
class TextureUtils {
 public:
  static engine::Texture* GetFader(const engine::Color& color);  // returns a one-pixel texture that is never unloaded

  // Returns a copy of a render texture. Without `readable` it takes up less memory.
  static engine::Texture* FromRenderTexture(engine::RenderTexture& renderTexture, bool mipMaps, bool readable);
  // Copies into an existing texture of the same size. A null `renderTexture` stands for the screen.
  static engine::Texture* FromRenderTexture(engine::RenderTexture* renderTexture, engine::Texture& texture,
                                            bool readable);

  static engine::Bytes ToPNG(engine::RenderTexture& renderTexture);
  static engine::Bytes ToPNG(const engine::Texture& texture);
  static engine::Bytes ToJPG(engine::RenderTexture& renderTexture, float quality);  // from 1 to 100
  static engine::Bytes ToJPG(const engine::Texture& texture, float quality);
};

}  // namespace Hux
