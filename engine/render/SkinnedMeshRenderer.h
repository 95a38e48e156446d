#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// Draws a mesh whose vertices follow bones, which are other scene objects.
class SkinnedMeshRenderer : public Renderer {
 public:
  Held<Mesh> mesh;                      // with bone weights and a bind pose for each bone
  std::vector<Ref<SceneObject>> bones;  // vertices of a missing bone stay with this object

  Mesh* DrawnMesh() override;  // returns the mesh in the current pose of the bones

  static void describe(auto& type) { Fields<&SkinnedMeshRenderer::mesh, &SkinnedMeshRenderer::bones>(type); }

 private:
  void CopyUnposedData();
  void Pose();
  std::uint64_t PoseHash() const;

  Held<Mesh> posed_;
  std::uint32_t shapeVersion_ = 0;  // version of the mesh from which posed_ was made
  std::uint64_t poseHash_ = 0;
  std::vector<Matrix> boneMatrices_;  // one per bone, from the mesh to this object
  std::vector<Vector3> vertices_, normals_;
};

}  // namespace engine
