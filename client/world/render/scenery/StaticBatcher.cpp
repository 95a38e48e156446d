/*
 * Merges the enabled mesh renderers below the owner, when it starts, into fewer objects. Calculate
 * sorts their submeshes into ground squares and, within a square, into batches with equal
 * material, layer and shadow settings, then switches the originals off. CreateBatchObject turns
 * each batch into an object with one combined mesh, and SortVegetation adjusts the drawing order
 * of vegetation. ExtractSubMesh stands apart from this path and copies one submesh out of a mesh.
 */
#include "client/world/render/scenery/StaticBatcher.h"

#include <cmath>
#include <map>
#include <tuple>
#include <vector>

#include "client/world/render/scenery/MeshTriangleSorter.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Text.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using engine::Held;
using engine::Material;
using engine::Mesh;
using engine::MeshRenderer;
using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(StaticBatcher, engine::Component);

namespace {

using Square = std::pair<int, int>;
using Kind = std::tuple<int, int, bool, engine::Renderer::Shadows>;  // material, layer, receiveShadows and castShadows
struct Batch {
  Held<Material> material;
  // Stands for the whole batch when the layer and shadow settings are read, which works because
  // Kind makes them equal for all its pieces.
  const MeshRenderer* firstRenderer = nullptr;
  std::vector<Mesh::Piece> pieces;
};

// Makes transparent vegetation draw from far to near, as seen from the usual camera position.
void SortVegetation(Mesh& mesh, engine::Renderer& renderer, Square square) {
  constexpr Vector3 SOURCE_POSITION(-500, 500, -500);
  constexpr float CHUNK_SIZE_DIST_MULTIPLIER = 25;
  const engine::Shader* shader = renderer.SharedMaterial()->GetShader();
  if (!shader || !engine::ContainsText(shader->Name(), "Vegetation")) return;
  MeshTriangleSorter::TriangleSort(mesh, 0, SOURCE_POSITION);
  // Measured from square 0x0, as the camera looks from beyond that corner. Square 3x4 gives 5 *
  // 100 = 500, so its queue is 2250 - 500 / 25 = 2230, and it draws before square 0x0 at 2250.
  const auto distance = std::hypot(static_cast<float>(square.first), static_cast<float>(square.second)) *
                        static_cast<float>(StaticBatcher::CHUNK_SIZE);
  renderer.OwnMaterial()->SetRenderQueue(2250 - static_cast<int>(distance / CHUNK_SIZE_DIST_MULTIPLIER));
}

void CreateBatchObject(const Batch& batch, Square square, SceneObject& chunk) {
  SceneObject* object = SceneObject::Create(batch.material->Name(), &chunk);
  object->SetLayer(batch.firstRenderer->Owner().Layer());
  auto* mesh = engine::MakeAsset<Mesh>();
  mesh->Combine(batch.pieces);
  object->Add<engine::MeshFilter>()->mesh = mesh;
  auto* renderer = object->Add<MeshRenderer>();
  renderer->SetSharedMaterial(batch.material);
  renderer->receiveShadows = batch.firstRenderer->receiveShadows;
  renderer->castShadows = batch.firstRenderer->castShadows;
  // Comes last because it reads the material set above and reorders the triangles of the finished
  // mesh.
  SortVegetation(*mesh, *renderer, square);
}

}  // namespace

void StaticBatcher::OnStart() {
  const double start = engine::SecondsNow();
  Calculate();
  engine::log::Info("STATIC BATCHER: ({}) {}ms.", ObjectName(),
                    static_cast<std::int64_t>((engine::SecondsNow() - start) * 1000));
}

void StaticBatcher::Calculate() {
  std::map<Square, std::map<Kind, Batch>> squares;
  std::vector<MeshRenderer*> renderers;
  Owner().GetAllInChildren(renderers);
  for (MeshRenderer* renderer : renderers) {
    const Vector3 chunkPosition = renderer->Owner().Position() / static_cast<float>(CHUNK_SIZE);
    constexpr float kSquares = CHUNK_INCLUDE_AREA / CHUNK_SIZE;
    // Must be tested before the casts to int below: they cut towards zero, so -0.5 would land in
    // square 0. The object's position alone decides, even if its mesh reaches into the next
    // square. An x of 250 becomes 2.5, which is square 2.
    const bool isInside =
        chunkPosition.x >= 0 && chunkPosition.z >= 0 && chunkPosition.x < kSquares && chunkPosition.z < kSquares;
    const Mesh* mesh = renderer->DrawnMesh();
    const auto& materials = renderer->SharedMaterials();
    if (!isInside || !renderer->IsEnabled() || !mesh) continue;
    // The loop below uses one index for submeshes and materials, so the counts must match.
    if (static_cast<int>(materials.size()) != mesh->SubmeshCount()) {
      engine::log::Info(
          "STATIC BATCH WARNING! GameObject {} has a different number of submeshes({}) than materials({})",
          mesh->Name(), mesh->SubmeshCount(), materials.size());
      continue;
    }
    if (engine::Contains(materials, nullptr) || renderer->BlockFor(0)) continue;
    // Follows all the checks, so that a skipped renderer leaves no empty chunk behind.
    auto& batches = squares[{static_cast<int>(chunkPosition.x), static_cast<int>(chunkPosition.z)}];
    for (int i = 0; i < mesh->SubmeshCount(); ++i) {
      const Held<Material>& material = materials[i];
      Batch& batch =
          batches[{material->InstanceId(), renderer->Owner().Layer(), renderer->receiveShadows, renderer->castShadows}];
      // No pieces yet means that the map has just created this entry.
      if (batch.pieces.empty()) batch = {material, renderer, {}};
      batch.pieces.push_back({mesh, i, renderer->Owner().LocalToWorld()});
    }
    // Prevents drawing the parts twice, and makes another call of Calculate skip this renderer.
    renderer->SetEnabled(false);
  }
  if (squares.empty()) return;
  SceneObject* root = SceneObject::Create("Batched (" + ObjectName() + ")");
  root->SetParent(Owner().Parent());  // stays at the origin, since the meshes use world coordinates
  for (const auto& [square, batches] : squares) {
    SceneObject* chunk = SceneObject::Create(fmt::format("Chunk {}x{}", square.first, square.second), root);
    for (const auto& [kind, batch] : batches) CreateBatchObject(batch, square, *chunk);
  }
}

// With a single submesh the result is the given mesh, not a copy, so changes to it affect the
// original. Otherwise the identity matrix keeps the vertices in the mesh's own coordinates.
engine::Held<Mesh> StaticBatcher::ExtractSubMesh(Mesh& mesh, int subMesh) {
  if (mesh.SubmeshCount() == 1) return &mesh;
  auto* part = engine::MakeAsset<Mesh>();
  part->SetName(fmt::format("{}.{}", mesh.Name(), subMesh));
  const std::vector<Mesh::Piece> pieces{{&mesh, subMesh, engine::Matrix(1)}};
  part->Combine(pieces);
  return part;
}
