#include "client/world/render/GraphicsUtils.h"

#include <cmath>
#include <numbers>
#include <vector>

#include "engine/core/Log.h"

namespace Rendering {

engine::Mesh* GraphicsUtils::CreateRadialMesh(float radius, float width, int subdivisions,
                                              const engine::Color& colorInside, const engine::Color& colorOutside) {
  const char* lacking = subdivisions < 3 ? ">= 3 SubDivisions" : !(width > 0) ? ">=0 Width" : "Radius > Width";
  if (subdivisions < 3 || !(width > 0) || !(radius >= width)) {
    return engine::log::Error("Rendering.GraphicsUtils.CreateRadiusMesh requires {}!", lacking), nullptr;
  }
  const auto pieces = static_cast<std::uint32_t>(subdivisions);
  std::vector<engine::Vector3> places;
  std::vector<engine::Vector2> uv;
  std::vector<engine::Color> colors;
  std::vector<std::uint32_t> corners;
  for (std::uint32_t i = 0; i <= pieces; ++i) {  // the last pair closes the ring, and its texture
    const float share = static_cast<float>(i) / static_cast<float>(pieces);
    const float angle = 2 * std::numbers::pi_v<float> * share;
    const engine::Vector3 way(std::cos(angle), 0, std::sin(angle));
    places.insert(places.end(), {way * radius, way * (radius - width)});
    uv.insert(uv.end(), {{1, 2 * share}, {0, 2 * share}});
    colors.insert(colors.end(), {colorOutside, colorInside});
    const std::uint32_t at = 2 * i;
    if (i < pieces) corners.insert(corners.end(), {at, at + 1, at + 2, at + 1, at + 3, at + 2});
  }
  auto* mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetVertices(places);
  mesh->SetUv(uv);
  mesh->SetColors(colors);
  mesh->SetTriangles(corners);
  return mesh;
}

}  // namespace Rendering
