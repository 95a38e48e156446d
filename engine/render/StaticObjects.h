#pragma once

#include <cstdint>

namespace engine {
class Mesh;
class Renderer;
}  // namespace engine

// Distinguishes static objects from those that move or change their appearance.
namespace engine::render {

struct RenderHash {
  std::uint64_t value = 0;  // different after each visible change
  bool isStatic = false;    // has not changed for a while, or never has
};
RenderHash UpdateRenderHash(Renderer& renderer, const Mesh& drawnMesh);

// Combines two hashes. Swapping them gives another result.
constexpr std::uint64_t CombineHashes(std::uint64_t hash, std::uint64_t other) {
  return (hash ^ other) * 0x9e3779b97f4a7c15u + (hash >> 29);
}

}  // namespace engine::render
