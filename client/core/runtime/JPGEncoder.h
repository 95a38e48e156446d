#pragma once

#include "engine/core/Bytes.h"

namespace engine {
class Texture;
}

namespace Hux {

// Encodes a texture as a JPEG file with its colors at full resolution. Main thread.
class JPGEncoder {
 public:
  // Quality goes from 1 to 100; the picture is `scale` times as wide and high as the texture.
  JPGEncoder(const engine::Texture& texture, float quality, float scale = 1);
  const engine::Bytes& GetBytes() const { return byteout; }

 private:
  engine::Bytes byteout;
};

}  // namespace Hux
