#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Material;
class Renderer;
class Scene;
class SceneObject;
}  // namespace engine

// Hooks with which an editor adapts shaders and animations after objects were loaded. In the game they do nothing.
struct RenderUtils {
  enum class EFixState { ceSuccess, ceChanged, ceInvalid };
  using Paths = std::set<std::string>;  // of changed assets

  static void ResetCache() {}
  static void ClearFixShaderCache() {}
  static void FixupEditorMaterials() {}
  static int FixShaderForEditor(engine::SceneObject&, std::string_view /*context*/) { return 0; }
  static void FixShaderForEditor(engine::Scene&) {}
  static bool FixShaderForEditor(const std::vector<engine::Renderer*>&, engine::SceneObject& /*prefab*/,
                                 bool /*fixResources*/, Paths&) {
    return false;
  }
  static void FixShaderForEditor(engine::SceneObject& /*prefab*/, bool /*fixResources*/, Paths&) {}
  static bool FixShaderForEditor(engine::Material&, std::string_view /*source*/) { return false; }
  static bool FixAnimationForEditor(engine::SceneObject& /*prefab*/, bool /*fixResources*/, Paths&) { return false; }
};
