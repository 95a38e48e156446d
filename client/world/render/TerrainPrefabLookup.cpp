/*
 * Turns a template into lists of draw calls the first time it is seen, and afterwards returns the
 * same index for it. GetPrefabIndex searches by pointer and calls Add if there is no match; Add
 * walks the direct children and gets an index for each mesh part from the mesh and material
 * lookup.
 */
#include "client/world/render/TerrainPrefabLookup.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/render/MeshFilter.h"

using engine::SceneObject;

int TerrainPrefabLookup::GetPrefabIndex(SceneObject* prefab) {
  if (!prefab) return INVALID;
  const int index = Find(prefab);
  return index == INVALID ? Add(prefab) : index;
}

int TerrainPrefabLookup::Find(const SceneObject* prefab) const {
  const auto found = std::ranges::find_if(prefabs_, [prefab](const auto& data) { return data.prefab.Get() == prefab; });
  return found == prefabs_.end() ? INVALID : static_cast<int>(found - prefabs_.begin());
}

int TerrainPrefabLookup::Add(SceneObject* prefab) {
  PrefabRenderingData data{prefab, {}, {}};
  // Parts with the same mesh and material share a draw call: three equal trees give one call with
  // three transforms. Refused parts are kept as well, under the index INVALID.
  const auto add = [&](std::vector<PrefabRenderingData::DrawCall>& look, const SceneObject& part) {
    const int index = meshMaterialLookup_.GetMeshMaterialIndex(part);
    auto* call = engine::Find(look, index, &PrefabRenderingData::DrawCall::meshMaterialIndex);
    if (!call) call = &look.emplace_back(PrefabRenderingData::DrawCall{index, {}});
    call->transforms.push_back(part.MatrixTo(prefab));
  };
  for (const auto& child : prefab->Children()) {
    const bool isLow = child->Name() == "LOD_1";
    // A child with a mesh of its own counts as detailed whatever its name is, and its descendants
    // are not searched. Children that have neither a mesh nor one of the two names are ignored.
    if (child->Get<engine::MeshFilter>()) {
      add(data.drawCalls, *child);
    } else if (isLow || child->Name() == "LOD_0") {
      std::vector<engine::MeshFilter*> parts;
      child->GetAllInChildren(parts, engine::Inactive::Included);
      for (const engine::MeshFilter* part : parts) add(isLow ? data.drawCallsLowLOD : data.drawCalls, part->Owner());
    }
  }
  if (data.drawCallsLowLOD.empty()) data.drawCallsLowLOD = data.drawCalls;
  prefabs_.push_back(std::move(data));
  return static_cast<int>(prefabs_.size()) - 1;
}
