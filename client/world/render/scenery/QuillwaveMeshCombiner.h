#pragma once

namespace engine {
class SceneObject;
}

// A tool for preparing scenery. A tree top has four children, whose names contain "LOD_0", "LOD_1", "fog_" and "dirt_".
// All meshes of the first that use shaders of the world are combined into one, which its first object shows.
struct QuillwaveMeshCombiner {
  // A tree top that looks otherwise stays as it is.
  static void CollectAndProcessTreeTops(engine::SceneObject& root);
};
