#include "client/world/render/TerrainPrefabLookup.h"

#include <algorithm>

#include "client/world/render/TerrainPrefabPool.h"
#include "engine/render/MeshFilter.h"

using engine::SceneObject;

int TerrainPrefabLookup::GetPrefabIndex(SceneObject* prefab) {
  if (!prefab) return INVALID;
  const int known = Find(prefab);
  return known == INVALID ? Add(prefab) : known;
}

int TerrainPrefabLookup::Find(const SceneObject* prefab) const {
  const auto found =
      std::ranges::find_if(prefabs_, [prefab](const auto& known) { return known.prefab.Get() == prefab; });
  return found == prefabs_.end() ? INVALID : static_cast<int>(found - prefabs_.begin());
}

int TerrainPrefabLookup::Add(SceneObject* prefab) {
  PrefabRenderingData data{prefab, {}, {}};
  const SceneObject* farLook = prefab->Find(TerrainPrefabPool::kFarLook);
  std::vector<engine::MeshFilter*> parts;
  prefab->GetAllInChildren(parts, true);
  for (const engine::MeshFilter* part : parts) {
    const SceneObject& object = part->Owner();
    auto& look = farLook && object.IsBelow(*farLook) ? data.drawCallsLowLOD : data.drawCalls;
    look.push_back({meshMaterialLookup_.GetMeshMaterialIndex(object), object.MatrixTo(prefab)});
  }
  if (data.drawCallsLowLOD.empty()) data.drawCallsLowLOD = data.drawCalls;
  prefabs_.push_back(std::move(data));
  return static_cast<int>(prefabs_.size()) - 1;
}
