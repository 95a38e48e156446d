#pragma once

#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
struct MeshFilter;
}  // namespace engine

// A tool for preparing scenery. A tree top has four children, whose names contain "LOD_0", "LOD_1", "fog_" and "dirt_".
// The meshes below "LOD_0" that use world shaders are combined into one mesh, which replaces them.
struct QuillwaveMeshCombiner {
  // Does nothing if `root` doesn't have exactly these four children.
  static void CollectAndProcessTreeTops(engine::SceneObject& root);
  static void CollectAndProcessSubMeshes() {}  // there is nothing to prepare
  // Returns the active objects' meshes that are drawn with a shader whose name contains `name`, in any case.
  static std::vector<engine::MeshFilter*> GetCombinableMeshesUsingShader(const engine::SceneObject& root,
                                                                         std::string_view name);
};
