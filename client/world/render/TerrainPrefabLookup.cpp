#include "client/world/render/TerrainPrefabLookup.h"

#include <algorithm>

#include "client/kernel/WylLogger.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"

using engine::SceneObject;

namespace {

// Thousands of them stand on the map, so all of a kind must fit into one call. What does not is told, and still shown.
void CheckMeshPart(const SceneObject& part) {
  auto& log = WylCommon::WylLogger::GetLogger<TerrainPrefabLookup>();
  const std::string& name = part.Name();
  const auto* renderer = part.Get<engine::MeshRenderer>();
  if (!renderer) return log.Error("No MeshRenderer found on GameObject: {0}", name);
  if (renderer->SharedMaterials().size() != 1)
    return log.Error("MeshRenderer on GameObject: {0} should  have exactly 1 material!", name);
  if (!part.Get<engine::MeshFilter>()->mesh) return log.Error("MeshFilter on GameObject: {0} has null mesh", name);
  const engine::Material* material = renderer->SharedMaterial();
  if (!material) return log.Error("MeshRenderer on GameObject: {0} has null material", name);
  if (!material->enableInstancing) log.Error("Material {0} doesn't support instancing!", material->Name());
}

}  // namespace

int TerrainPrefabLookup::GetPrefabIndex(SceneObject* prefab) {
  if (!prefab) return INVALID;
  const int known = Find(prefab);
  return known == INVALID ? Add(prefab) : known;
}

int TerrainPrefabLookup::Find(const SceneObject* prefab) const {
  const auto found = std::ranges::find_if(prefabs_, [prefab](const auto& known) { return known.Get() == prefab; });
  return found == prefabs_.end() ? INVALID : static_cast<int>(found - prefabs_.begin());
}

int TerrainPrefabLookup::Add(SceneObject* prefab) {
  std::vector<engine::MeshFilter*> parts;
  prefab->GetAllInChildren(parts, true);
  for (const engine::MeshFilter* part : parts) CheckMeshPart(part->Owner());
  prefabs_.emplace_back(prefab);
  return static_cast<int>(prefabs_.size()) - 1;
}
