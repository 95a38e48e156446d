#pragma once

#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
struct MeshFilter;
}  // namespace engine

// A tool for preparing scenery. A tree top has four children, whose names contain "LOD_0", "LOD_1", "fog_" and "dirt_".
// The meshes below the first child that use world shaders are combined into one, which the first of their objects
// shows.
struct QuillwaveMeshCombiner {
  // Objects without exactly these children stay unchanged.
  static void CollectAndProcessTreeTops(engine::SceneObject& root);
  static void CollectAndProcessSubMeshes() {}  // there is nothing to prepare
  // Returns the active objects' meshes that are drawn with a shader whose name contains `name`, in any case.
  static std::vector<engine::MeshFilter*> GetCombinableMeshesUsingShader(const engine::SceneObject& root,
                                                                         std::string_view name);
};
