/*
 * Merges the meshes of several renderers into one new object and can undo this. Init collects the
 * pieces, and leaves a marker component on each object whose renderer it disables. Restore relies
 * on these markers to tell which renderers to enable again. `mr` may also point to an original
 * renderer, so `isMerged_` decides whether its object may be destroyed.
 */
#include "client/world/render/scenery/CombinedMeshRenderer.h"

#include <utility>
#include <vector>

#include "client/world/render/scenery/sceneCustomCulling.h"
#include "engine/core/Format.h"
#include "engine/render/MeshFilter.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::Mesh;
using engine::MeshRenderer;
using engine::SceneObject;

CombinedMeshElementProxy* CombinedMeshElementProxy::AddComponent(MeshRenderer& renderer) {
  auto* element = renderer.Owner().Add<CombinedMeshElementProxy>();
  element->_combineInstance = {renderer.DrawnMesh(), 0, renderer.Owner().LocalToWorld()};
  element->isAtatched = true;
  renderer.SetEnabled(false);
  return element;
}

void CombinedMeshRenderer::Init(SceneObject* root, const MeshRendererProxy& proxy, bool enableCombining) {
  proxy.Replace(proxy.source, proxy.material);
  if (!enableCombining) return;
  // A single renderer needs no merging. It is used directly, so SwitchMaterialLOD reaches it,
  // while `isMerged_` stays false and Restore leaves its object alone.
  if (proxy.renderers.size() == 1) {
    mr = proxy.renderers.front();
    return;
  }
  std::vector<Mesh::Piece> pieces;
  for (const auto& renderer : proxy.renderers) {
    // Renderers that fail this test stay enabled and go on drawing themselves beside the merged
    // object.
    const Mesh* mesh = renderer->DrawnMesh();
    if (!mesh || mesh->SubmeshCount() != 1 || renderer->SharedMaterials().size() != 1 || renderer->BlockFor(0))
      continue;
    pieces.push_back(CombinedMeshElementProxy::AddComponent(*renderer)->_combineInstance);
  }
  if (pieces.empty()) return;
  const std::string suffix = engine::Format("_combined_{0}_{1:N2}", proxy.source->Name(), proxy.renderers.size());
  SceneObject* combinedObject = SceneObject::Create("go" + suffix);
  combinedObject->SetLayer(proxy.renderers.front()->Owner().Layer());
  combinedObject->SetParent(root);
  auto* mesh = engine::MakeAsset<Mesh>();
  mesh->SetName("m" + suffix);
  mesh->Combine(pieces);
  combinedObject->Add<engine::MeshFilter>()->mesh = mesh;
  mr = combinedObject->Add<MeshRenderer>();
  mr->SetSharedMaterial(proxy.material);
  isMerged_ = true;
}

void CombinedMeshRenderer::SwitchMaterialLOD(const engine::Held<engine::Material>& material) {
  if (mr) mr->SetSharedMaterial(material);
}

void CombinedMeshRenderer::Restore(const MeshRendererProxy& proxy) {
  // Clearing the flag here makes a second call do nothing.
  if (!std::exchange(isMerged_, false)) return;
  if (mr) engine::DestroyNow(&mr->Owner());
  for (const auto& renderer : proxy.renderers) {
    // The renderer may be gone by now. One without a marker was not merged, so its enabled state
    // is not changed.
    auto* element = renderer ? renderer->Owner().Get<CombinedMeshElementProxy>() : nullptr;
    if (!element) continue;
    renderer->SetEnabled(true);
    engine::DestroyNow(element);
  }
}
