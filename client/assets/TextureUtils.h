#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Math.h"

namespace engine {
class RenderTexture;
class Texture;
}  // namespace engine

namespace Hux {

// Makes textures from colours and from what was drawn, and picture files from textures. Main thread.
class TextureUtils {
 public:
  static engine::Texture* GetFader(const engine::Color& colour);  // one pixel that no clean-up takes

  // A copy of what was drawn. One that is not readable takes up less memory.
  static engine::Texture* FromRenderTexture(engine::RenderTexture& renderTexture, bool mipMaps, bool readable);
  // The same into a texture of its size. Null is the screen.
  static engine::Texture* FromRenderTexture(engine::RenderTexture* renderTexture, engine::Texture& texture,
                                            bool readable);

  static engine::Bytes ToPNG(engine::RenderTexture& renderTexture);
  static engine::Bytes ToPNG(const engine::Texture& texture);
  static engine::Bytes ToJPG(engine::RenderTexture& renderTexture, float quality);  // from 1 to 100
  static engine::Bytes ToJPG(const engine::Texture& texture, float quality);
};

}  // namespace Hux
