#pragma once

#include <string_view>
#include <vector>

#include "engine/render/Mesh.h"

namespace engine {
class RenderTexture;
class SceneObject;
class Texture;
}  // namespace engine

namespace Rendering {

// Flat meshes on the ground around the origin, and what else several effects need.
struct GraphicsUtils {
  // A hexagon whose first corner lies towards x.
  static engine::Mesh* CreateHexMesh(float radius, const engine::Color& color);

  // A ring between the radius and that less the width. Null, and a log line, when there is no such ring.
  static engine::Mesh* CreateRadialMesh(float radius, float width, int subdivisions, const engine::Color& colorInside,
                                        const engine::Color& colorOutside);
  // Makes `mesh` that ring, for one that changes often. It stays as it is when there is none; who suppresses warnings
  // knows that there is.
  static void UpdateRadialMesh(engine::Mesh& mesh, float radius, float width, int subdivisions,
                               const engine::Color& colorInside, const engine::Color& colorOutside,
                               bool suppressWarnings = false);

  static void Blur(engine::Texture& source, engine::RenderTexture& target);
  static void BlurRenderTarget(engine::RenderTexture& target);

  // Appends every object on and below `base` whose name contains the text, but none below such a one.
  static void GetTransformByName(engine::SceneObject& base, std::vector<engine::SceneObject*>& found,
                                 std::string_view name);
};

}  // namespace Rendering
