#pragma once

#include <cstdint>
#include <string>

namespace engine::render {

// Statistics of drawing a frame, including shadows and render textures.
struct DrawStatistics {
  std::int64_t calls = 0;      // draw calls to the device
  std::int64_t instances = 0;  // meshes drawn by these calls; one call can draw several
  std::int64_t triangles = 0;  // of all instances
  std::int64_t materials = 0;  // switches to another material
  std::int64_t casters = 0;    // instances drawn into shadow maps
  std::int64_t bytes = 0;      // sent to the device
  std::int64_t pixels = 0;     // total size of all areas that were drawn to

  std::string ToText() const;  // one line per value
};

inline DrawStatistics statistics;  // since the last frame; only the sources of this folder add to it

}  // namespace engine::render
