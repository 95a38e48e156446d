#pragma once

#include <cstdint>

namespace engine {
class Mesh;
class Renderer;
}  // namespace engine

// Tells what stands still from what moves or changes its look.
namespace engine::render {

struct Look {
  std::uint64_t state = 0;  // another one whenever anything about it has changed
  bool rests = false;       // it has been the same for a while, or ever since it came
};
Look LookOf(Renderer& renderer, const Mesh& drawnMesh);

// Joins two states; their order counts.
constexpr std::uint64_t Join(std::uint64_t state, std::uint64_t other) {
  return (state ^ other) * 0x9e3779b97f4a7c15u + (state >> 29);
}

}  // namespace engine::render
