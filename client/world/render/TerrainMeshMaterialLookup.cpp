/*
 * Accepts a part if it has a mesh and exactly one material, and finds its pair by a linear search;
 * the index is the position in the list, from which nothing is removed, so indices stay valid.
 */
#include "client/world/render/TerrainMeshMaterialLookup.h"

#include <algorithm>

#include "client/kernel/WylLogger.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/SceneObject.h"

int TerrainMeshMaterialLookup::GetMeshMaterialIndex(const engine::SceneObject& part) {
  auto& log = WylCommon::WylLogger::GetLogger<TerrainMeshMaterialLookup>();
  const auto refuse = [&](const char* why) {
    log.Error(why, part.Name());
    return INVALID;
  };
  const auto* filter = part.Get<engine::MeshFilter>();
  if (!filter) return refuse("No MeshFilter found on GameObject: {0}");
  const auto* renderer = part.Get<engine::MeshRenderer>();
  if (!renderer) return refuse("No MeshRenderer found on GameObject: {0}");
  if (renderer->SharedMaterials().size() != 1)
    return refuse("MeshRenderer on GameObject: {0} should  have exactly 1 material!");
  if (!filter->mesh) return refuse("MeshFilter on GameObject: {0} has null mesh");
  engine::Material* material = renderer->SharedMaterial();
  if (!material) return refuse("MeshRenderer on GameObject: {0} has null material");
  // This is logged but not refused: the part still gets an index.
  if (!material->enableInstancing) log.Error("Material {0} doesn't support instancing!", material->Name());

  // The shadow mode isn't compared, so parts that differ only in that share an index.
  const auto found = std::ranges::find_if(meshMaterialPairs_, [&](const MeshMaterialPair& pair) {
    return pair.mesh == filter->mesh && pair.material.Get() == material;
  });
  // Computed before push_back, which may invalidate `found`. For a new pair the result is the old
  // size, which is where the pair is then added: with three pairs stored, the fourth gets 3.
  const auto index = static_cast<int>(found - meshMaterialPairs_.begin());
  if (found == meshMaterialPairs_.end()) meshMaterialPairs_.push_back({filter->mesh, material, renderer->castShadows});
  return index;
}
