#pragma once

#include <cstdint>
#include <string>

namespace engine::render {

// What a frame takes to draw, shadows and textures that cameras draw into included.
struct Counts {
  std::int64_t calls = 0;      // of the device
  std::int64_t copies = 0;     // that these drew
  std::int64_t triangles = 0;  // of all copies
  std::int64_t materials = 0;  // how often another one came
  std::int64_t casters = 0;    // of shadows
  std::int64_t bytes = 0;      // sent to the device
  std::int64_t pixels = 0;     // of all that was drawn into

  std::string ToText() const;  // a line for each
};

inline Counts counted;  // since the last frame; only the sources of this folder add to it

}  // namespace engine::render
