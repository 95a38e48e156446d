/*
 * Deforms the mesh on the CPU into posed_, a private copy, so that renderers can share the source.
 * DrawnMesh works in two stages: it copies what the bones do not affect when the source has a new
 * version, and computes vertices and normals when PoseHash changes. The copying must come first,
 * because it clears posed_ and resets poseHash_ to make Pose run again.
 */
#include "engine/render/SkinnedMeshRenderer.h"

#include "engine/render/QualitySettings.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(SkinnedMeshRenderer, Renderer);

Mesh* SkinnedMeshRenderer::DrawnMesh() {
  // Without weights for exactly all vertices, the mesh is drawn undeformed. A missing mesh gives
  // null.
  if (!mesh || mesh->Weights().size() != mesh->Vertices().size()) return mesh.Get();
  if (!posed_ || shapeVersion_ != mesh->Version()) CopyUnposedData();
  if (const std::uint64_t hash = PoseHash(); poseHash_ != hash) {
    Pose();
    poseHash_ = hash;
  }
  return posed_.Get();
}

// Copies everything that does not depend on the bones.
void SkinnedMeshRenderer::CopyUnposedData() {
  if (!posed_) posed_ = MakeAsset<Mesh>();
  posed_->Clear();
  posed_->MarkDynamic();
  posed_->SetUv(mesh->Uv());
  posed_->SetUv2(mesh->Uv2());
  posed_->SetColors(mesh->Colors());
  posed_->SetSubmeshCount(mesh->SubmeshCount());
  for (int i = 0; i < mesh->SubmeshCount(); ++i) posed_->SetTriangles(mesh->Triangles(i), i);
  shapeVersion_ = mesh->Version();
  poseHash_ = 0;
}

// Returns a number that changes whenever a bone or this object moves.
std::uint64_t SkinnedMeshRenderer::PoseHash() const {
  std::uint64_t hash = Owner().PlacementVersion() + 1;
  const auto add = [&hash](std::uint64_t value) { hash = (hash ^ value) * 0x100000001b3; };
  for (const Ref<SceneObject>& bone : bones) {
    // With the id in the upper half, the hash also changes when another object takes the place of
    // a bone.
    add(bone ? static_cast<std::uint64_t>(bone->InstanceId()) << 32 | bone->PlacementVersion() : 0);
  }
  add(static_cast<std::uint64_t>(QualitySettings::Instance().bonesPerVertex));
  return hash;
}

void SkinnedMeshRenderer::Pose() {
  const Matrix toOwner = Owner().WorldToLocal();
  const auto bindPoses = mesh->BindPoses();
  boneMatrices_.assign(bindPoses.size(), Matrix(1));
  for (std::size_t i = 0; i < std::min(boneMatrices_.size(), bones.size()); ++i) {
    // Read from right to left: from the mesh to the space of the bone, then to the world, then to
    // this object.
    if (bones[i]) boneMatrices_[i] = toOwner * bones[i]->LocalToWorld() * bindPoses[i];
  }

  const auto maxBones = static_cast<std::size_t>(std::clamp(QualitySettings::Instance().bonesPerVertex, 1, 4));
  vertices_.assign(mesh->Vertices().begin(), mesh->Vertices().end());
  normals_.assign(mesh->Normals().begin(), mesh->Normals().end());
  for (std::size_t i = 0; i < vertices_.size(); ++i) {
    const Mesh::BoneWeights& weights = mesh->Weights()[i];
    Matrix matrix(0);
    float sum = 0;
    for (std::size_t j = 0; j < maxBones; ++j) {
      if (weights.weight[j] <= 0 || weights.bone[j] >= boneMatrices_.size()) continue;
      matrix += boneMatrices_[weights.bone[j]] * weights.weight[j];
      sum += weights.weight[j];
    }
    if (sum <= 0) continue;
    // Dividing makes up for weights that were left out: with weights 0.5, 0.3 and 0.2 and maxBones
    // 2, sum is 0.8.
    vertices_[i] = Vector3(matrix * Vector4(vertices_[i], 1)) / sum;
    if (i >= normals_.size()) continue;
    const Vector3 normal = glm::mat3(matrix) * normals_[i];
    normals_[i] = normal / std::max(glm::length(normal), 1e-20f);
  }
  posed_->SetVertices(vertices_);
  posed_->SetNormals(normals_);
}

}  // namespace engine
