#pragma once

#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// Draws a mesh whose vertices follow bones: objects that others move.
class SkinnedMeshRenderer : public Renderer {
 public:
  Held<Mesh> mesh;                      // with bone weights and a bind pose for each bone
  std::vector<Ref<SceneObject>> bones;  // what follows a missing one stays with this object

  Mesh* DrawnMesh() override;  // as the bones stand now

  static void describe(auto& type) { Fields<&SkinnedMeshRenderer::mesh, &SkinnedMeshRenderer::bones>(type); }

 private:
  void TakeShape();
  void Pose();
  std::uint64_t PoseStamp() const;

  Held<Mesh> posed_;
  std::uint32_t shapeVersion_ = 0;  // of the mesh that `posed_` was made of
  std::uint64_t poseStamp_ = 0;
  std::vector<Matrix> moves_;  // of each bone, from the mesh to this object
  std::vector<Vector3> vertices_, normals_;
};

}  // namespace engine
