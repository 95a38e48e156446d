#pragma once

namespace engine {
class SceneObject;
}

// A tool for preparing scenery. A tree top has four children, whose names contain "LOD_0", "LOD_1", "fog_" and "dirt_".
// The meshes below the first child that use world shaders are combined into one, which the first of their objects
// shows.
struct QuillwaveMeshCombiner {
  // Objects without exactly these children stay unchanged.
  static void CollectAndProcessTreeTops(engine::SceneObject& root);
};
