#include "client/world/render/scenery/QuillwaveMeshCombiner.h"

#include <algorithm>
#include <array>
#include <vector>

#include "client/kernel/StringUtils.h"
#include "engine/core/Log.h"
#include "engine/render/MeshFilter.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

using engine::MeshRenderer;
using engine::SceneObject;

static SceneObject* FindFirstLevel(const SceneObject& root) {
  constexpr std::array kParts{"LOD_0", "LOD_1", "fog_", "dirt_"};
  std::array<SceneObject*, kParts.size()> parts{};
  for (const auto& child : root.Children()) {
    std::size_t part = 0;
    while (part < kParts.size() && (parts[part] || !Extensions::CaseInsensitiveContains(child->Name(), kParts[part])))
      ++part;
    if (part == kParts.size()) {
      engine::log::Info("Root: {} has invalid CHILD: {}", root.Name(), child->Name());
      return nullptr;
    }
    parts[part] = child.get();
  }
  return std::ranges::count(parts, nullptr) == 0 ? parts.front() : nullptr;
}

void QuillwaveMeshCombiner::CollectAndProcessTreeTops(SceneObject& root) {
  const SceneObject* first = FindFirstLevel(root);
  if (!first) return;
  std::vector<MeshRenderer*> renderers;
  first->GetAllInChildren(renderers);
  std::erase_if(renderers, [](MeshRenderer* renderer) {
    const auto isOfWorld = [](const auto& material) {
      return material && material->GetShader() &&
             Extensions::CaseInsensitiveContains(material->GetShader()->Name(), "quillwave/world");
    };
    return !renderer->DrawnMesh() || std::ranges::none_of(renderer->SharedMaterials(), isOfWorld);
  });
  if (renderers.empty()) return;
  std::vector<engine::Mesh::Piece> pieces;
  for (MeshRenderer* renderer : renderers) {
    const engine::Mesh* mesh = renderer->DrawnMesh();
    const engine::Matrix transform = renderer->Owner().MatrixTo(&renderers.front()->Owner());
    for (int i = 0; i < mesh->SubmeshCount(); ++i) pieces.push_back({mesh, i, transform});
    renderer->Owner().SetActive(renderer == renderers.front());
  }
  auto* combined = engine::MakeAsset<engine::Mesh>();
  combined->SetName("Combined TreeTops for Instancing");
  combined->Combine(pieces);
  renderers.front()->Owner().Get<engine::MeshFilter>()->mesh = combined;
}
