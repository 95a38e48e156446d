/*
 * Draws the transforms that a chunk has collected for each pair of mesh and material, in one of
 * two ways. DrawCallsOf gives both ways the same list, sorted by render queue.
 * UpdateCommandBuffers records one draw per transform into two lists that are attached to the
 * cameras, while UpdateMeshes bakes the transforms into combined meshes on objects that are kept
 * and reused. The draw calls point into the chunk and its tables, so neither may change while such
 * a list is in use.
 */
#include "client/world/render/TerrainDrawer.h"

#include <algorithm>
#include <string>

#include "client/world/render/TerrainChunk.h"
#include "engine/core/Log.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

using engine::CommandList;
using engine::MeshRenderer;
using engine::Renderer;

namespace {

struct TerrainDrawCall {
  const TerrainMeshMaterialLookup::MeshMaterialPair* pair;
  const std::vector<engine::Matrix>* transforms;
  int SortOrder() const { return pair->material->RenderQueue(); }
};

// A transform list and its pair share the same index, so empty lists are skipped here without
// shifting the others. The stable sort keeps the order of the indices among materials with the
// same render queue.
std::vector<TerrainDrawCall> DrawCallsOf(const TerrainChunk& chunk) {
  std::vector<TerrainDrawCall> calls;
  for (std::size_t i = 0; i < chunk.Transforms().size(); ++i) {
    if (!chunk.Transforms()[i].empty())
      calls.push_back({&chunk.Tables()->Prefabs().Pairs()[i], &chunk.Transforms()[i]});
  }
  std::ranges::stable_sort(calls, {}, &TerrainDrawCall::SortOrder);
  return calls;
}

}  // namespace

void TerrainDrawer::UpdateCommandBuffers(const TerrainChunk& chunk, const std::vector<engine::Camera*>& cameras) {
  constexpr int kOpaqueQueue = 2000;
  // Detaching comes first because `cameras` may differ from those of the previous call, and a
  // camera left out now must not keep the old list.
  for (CommandList* list : {&beforeOpaqueBuffer_, &afterOpaqueBuffer_}) {
    list->RemoveFromAll();
    list->Clear();
  }
  for (const TerrainDrawCall& call : DrawCallsOf(chunk)) {
    const auto& [mesh, material, shadowCastingMode] = *call.pair;
    // A command list would draw this mesh visibly, though it is meant to cast a shadow and nothing
    // else.
    if (shadowCastingMode == Renderer::Shadows::Only) continue;
    CommandList& list = call.SortOrder() < kOpaqueQueue ? beforeOpaqueBuffer_ : afterOpaqueBuffer_;
    for (const engine::Matrix& transform : *call.transforms) list.Draw(mesh, material, transform);
  }
  for (engine::Camera* camera : cameras) {
    beforeOpaqueBuffer_.AddTo(*camera, CommandList::When::BeforeOpaque);
    afterOpaqueBuffer_.AddTo(*camera, CommandList::When::AfterOpaque);
  }
}

// Grows the list by at most one, so callers must ask for the indices in order from 0. An entry
// whose object has been destroyed elsewhere is filled again under the same index.
MeshRenderer& TerrainDrawer::FindOrCreateMesh(std::size_t index) {
  if (index == combinedMeshes_.size()) combinedMeshes_.emplace_back();
  engine::Ref<MeshRenderer>& combinedMesh = combinedMeshes_[index];
  if (!combinedMesh) {
    auto* object = engine::SceneObject::Create("CombinedMesh" + std::to_string(index));
    object->SetLayer(engine::layers::Find("World"));
    object->Add<engine::MeshFilter>()->mesh = engine::MakeAsset<engine::Mesh>();
    combinedMesh = object->Add<MeshRenderer>();
  }
  return *combinedMesh;
}

void TerrainDrawer::UpdateMeshes(const TerrainChunk& chunk, bool onlyShadows) {
  // Objects left over from a call that needed more meshes must not stay visible; those used again
  // are enabled below.
  for (const auto& combined : combinedMeshes_) {
    if (combined) combined->SetEnabled(false);
  }
  std::size_t usedMeshes = 0;
  for (const auto& [pair, transforms] : DrawCallsOf(chunk)) {
    if (onlyShadows && pair->shadowCastingMode == Renderer::Shadows::Off) continue;
    // Splits long lists: 1200 transforms become meshes with 500, 500 and 200 pieces, all with the
    // same material.
    for (std::size_t first = 0; first < transforms->size(); first += MaxInstances) {
      std::vector<engine::Mesh::Piece> pieces;
      for (std::size_t i = first; i < std::min(first + MaxInstances, transforms->size()); ++i)
        pieces.push_back({pair->mesh.Get(), 0, (*transforms)[i]});
      MeshRenderer& combinedMesh = FindOrCreateMesh(usedMeshes++);
      combinedMesh.Owner().Get<engine::MeshFilter>()->mesh->Combine(pieces);
      combinedMesh.SetSharedMaterials({pair->material});
      combinedMesh.castShadows = onlyShadows ? Renderer::Shadows::Only : pair->shadowCastingMode;
      combinedMesh.SetEnabled(true);
      if (usedMeshes == kMaxMeshCount)
        return engine::log::Warning("Not Enough CombinedMesh instances! drawCalls: {}", chunk.Transforms().size());
    }
  }
}

void TerrainDrawer::Clear() {
  beforeOpaqueBuffer_.RemoveFromAll();
  afterOpaqueBuffer_.RemoveFromAll();
  for (const auto& combined : combinedMeshes_) {
    if (combined) engine::DestroyNow(&combined->Owner());
  }
  combinedMeshes_.clear();
}
