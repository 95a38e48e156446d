/*
 * Merges the meshes in the "LOD_0" level of a tree top into one. CollectAndProcessTreeTops gets
 * the levels from FindLevels, picks meshes by shader, and expresses them in the space of the first
 * mesh's object. That object then carries the merged mesh, while the objects of the others are
 * switched off. The second level is only counted for the log.
 */
#include "client/world/render/scenery/QuillwaveMeshCombiner.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

#include "client/kernel/StringUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using engine::MeshFilter;
using engine::SceneObject;

// Returns the two levels of detail of a tree top; null for any other object.
static std::pair<SceneObject*, SceneObject*> FindLevels(const SceneObject& root) {
  // The order matters, because FindLevels returns entries 0 and 1 as the levels. A child takes the
  // first free entry whose text its name contains, in any case, so "tree_lod_0" goes to entry 0.
  constexpr std::array kParts{"LOD_0", "LOD_1", "fog_", "dirt_"};
  std::array<SceneObject*, kParts.size()> parts{};
  for (const auto& child : root.Children()) {
    engine::log::Info("<color=yellow>    Root: {}, child: {}, type: {} </color>", root.Name(), child->Name(),
                      child->Name());
    const auto childFits = [&](std::size_t part) {
      // An entry that is taken can't match again, so a second child named "LOD_0" fits nowhere and
      // the whole root is rejected.
      return !parts[part] && Extensions::CaseInsensitiveContains(child->Name(), kParts[part]);
    };
    std::size_t part = 0;
    while (part < kParts.size() && !childFits(part)) ++part;
    if (part == kParts.size()) {
      engine::log::Info("<color=red>    Root: {} has invalid CHILD: {}, type: {} </color>", root.Name(), child->Name(),
                        child->Name());
      return {};
    }
    parts[part] = child.get();
  }
  // With fewer than four children, an entry is still null here.
  if (engine::Contains(parts, nullptr)) return {};
  return {parts[0], parts[1]};
}

static std::size_t CountMeshes(const SceneObject& level) {
  std::vector<MeshFilter*> filters;
  level.GetAllInChildren(filters);
  return filters.size();
}

std::vector<MeshFilter*> QuillwaveMeshCombiner::GetCombinableMeshesUsingShader(const SceneObject& root,
                                                                               std::string_view name) {
  std::vector<MeshFilter*> filters;
  root.GetAllInChildren(filters);
  std::erase_if(filters, [&](const MeshFilter* filter) {
    const auto* renderer = filter->Owner().Get<engine::Renderer>();
    const auto usesShader = [&](const auto& material) {
      return material && material->GetShader() &&
             Extensions::CaseInsensitiveContains(material->GetShader()->Name(), name);
    };
    // The null tests must come first, as the last test asks the renderer for its materials.
    return !filter->mesh || !renderer || std::ranges::none_of(renderer->SharedMaterials(), usesShader);
  });
  return filters;
}

void QuillwaveMeshCombiner::CollectAndProcessTreeTops(SceneObject& root) {
  engine::log::Info("<color=orange> CollectAndProcessTreeTops: {}</color>", root.Name());
  const auto [first, second] = FindLevels(root);
  if (!first) return;
  engine::log::Info("0 mfs: {}", CountMeshes(*first));
  const auto filters = GetCombinableMeshesUsingShader(*first, "quillwave/world");
  engine::log::Info("0 mm: {}", filters.size());
  if (filters.empty()) return;
  std::vector<engine::Mesh::Piece> pieces;
  for (const MeshFilter* filter : filters) {
    const engine::Matrix transform = filter->Owner().MatrixTo(&filters.front()->Owner());
    for (int i = 0; i < filter->mesh->SubmeshCount(); ++i) pieces.push_back({filter->mesh.Get(), i, transform});
    filter->Owner().SetActive(filter == filters.front());
  }
  auto* combinedMesh = engine::MakeAsset<engine::Mesh>();
  combinedMesh->SetName("Combined TreeTops for Instancing");
  combinedMesh->Combine(pieces);
  // The first mesh is itself one of the pieces, so it is replaced only after Combine has read it.
  filters.front()->mesh = combinedMesh;
  engine::log::Info("1 mfs: {}", CountMeshes(*second));
  engine::log::Info("    doing setup...");
}
