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

// Flat meshes on the ground around the origin, and other helpers for effects.
struct GraphicsUtils {
  // Creates a hexagon whose first corner is on the x axis.
  static engine::Mesh* CreateHexMesh(float radius, const engine::Color& color);

  // Creates a ring with this outer radius. Logs an error and returns null if the sizes are invalid.
  static engine::Mesh* CreateRadialMesh(float radius, float width, int subdivisions, const engine::Color& colorInside,
                                        const engine::Color& colorOutside);
  // Like CreateRadialMesh, but reuses `mesh`, for rings that change often. Invalid sizes leave it unchanged;
  // `suppressWarnings` skips the check of the sizes.
  static void UpdateRadialMesh(engine::Mesh& mesh, float radius, float width, int subdivisions,
                               const engine::Color& colorInside, const engine::Color& colorOutside,
                               bool suppressWarnings = false);

  static void Blur(engine::Texture& source, engine::RenderTexture& target);
  static void BlurRenderTarget(engine::RenderTexture& target);

  // Appends `base` and all objects below it whose name contains `name`, but does not search below a match.
  static void GetTransformByName(engine::SceneObject& base, std::vector<engine::SceneObject*>& found,
                                 std::string_view name);
};

}  // namespace Rendering
