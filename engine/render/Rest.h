#pragma once

#include <cstdint>

namespace engine {
class Mesh;
class Renderer;
}  // namespace engine

// Distinguishes still objects from those that move or change their appearance.
namespace engine::render {

struct Look {
  std::uint64_t state = 0;  // different after each visible change
  bool rests = false;       // has not changed for a while, or never has
};
Look LookOf(Renderer& renderer, const Mesh& drawnMesh);

// Combines two states; their order matters.
constexpr std::uint64_t Join(std::uint64_t state, std::uint64_t other) {
  return (state ^ other) * 0x9e3779b97f4a7c15u + (state >> 29);
}

}  // namespace engine::render
