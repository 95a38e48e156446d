/*
 * Reorders triangles within meshes so that those farther from a given point are drawn before
 * nearer ones. OnStart picks the point and applies this once to each mesh below its object, while
 * TriangleSort can also be called directly for a single submesh.
 */
#include "client/world/render/scenery/MeshTriangleSorter.h"

#include <algorithm>
#include <array>
#include <functional>
#include <vector>

#include "client/world/camera/MainGameCamera.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/SceneObject.h"

using engine::Vector3;

REGISTER_CLASS(MeshTriangleSorter, engine::Component);

// Changes the mesh in place, so a caller whose mesh is shared must pass a copy. Distances are
// measured to the average of a triangle's corners: triangles at 3, 9 and 5 end up in the order 9,
// 5, 3.
void MeshTriangleSorter::TriangleSort(engine::Mesh& mesh, int subMeshIndex, const Vector3& sourcePosition) {
  struct TriInfo {
    std::array<std::uint32_t, 3> indices;
    float distance;
  };
  const auto indices = mesh.Triangles(subMeshIndex);
  const auto points = mesh.Vertices();
  std::vector<TriInfo> triangles;
  // Takes only complete triangles. The three indices keep their order, since reversing it would
  // turn the face around.
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vector3 center = (points[indices[i]] + points[indices[i + 1]] + points[indices[i + 2]]) / 3.0f;
    triangles.push_back({{indices[i], indices[i + 1], indices[i + 2]}, glm::distance(center, sourcePosition)});
  }
  std::ranges::sort(triangles, std::greater(), &TriInfo::distance);
  std::vector<std::uint32_t> sorted;
  for (const TriInfo& triangle : triangles)
    sorted.insert(sorted.end(), triangle.indices.begin(), triangle.indices.end());
  mesh.SetTriangles(sorted, subMeshIndex);
}

void MeshTriangleSorter::OnStart() {
  const auto* main = UseCamera ? MainGameCamera::Instance() : nullptr;
  // Falls back to ViewPosition if there is no main camera yet.
  const Vector3 from = main && main->Camera() ? main->Camera()->Owner().Position() : ViewPosition;
  std::vector<engine::MeshFilter*> filters;
  Owner().GetAllInChildren(filters);
  for (engine::MeshFilter* filter : filters) {
    if (!filter->mesh) continue;
    std::vector<engine::Mesh::Piece> pieces;
    // One piece for each submesh, kept separate when combined, so that submesh indices still match
    // the renderer's materials.
    for (int i = 0; i < filter->mesh->SubmeshCount(); ++i) pieces.push_back({filter->mesh.Get(), i});
    auto* sortedMesh = engine::MakeAsset<engine::Mesh>();  // a copy, since other objects may share the original
    sortedMesh->Combine(pieces, /*intoOneSubmesh=*/false);
    for (int i = 0; i < sortedMesh->SubmeshCount(); ++i) TriangleSort(*sortedMesh, i, from);
    filter->mesh = sortedMesh;
  }
}
