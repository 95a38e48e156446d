#include "client/world/render/scenery/sceneCustomCulling.h"

#include <algorithm>
#include <array>

#include "engine/render/MeshFilter.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::Bounds;
using engine::Mesh;
using engine::MeshRenderer;
using engine::SceneObject;

REGISTER_CLASS(sceneCustomCulling, engine::Component, "SceneCustomCulling");  // keys of components begin with a capital

// ---- Renderers with the same material

void sceneCustomCulling::MeshRendererProxy::Replace(const Material& from, const Material& to) const {
  for (const auto& renderer : renderers) {
    if (!renderer) continue;
    auto materials = renderer->SharedMaterials();
    std::ranges::replace(materials, from, to);
    renderer->SetSharedMaterials(std::move(materials));
  }
}

// Renderers with several materials, or with their own properties, stay separate.
void sceneCustomCulling::MeshRendererProxy::Combine() {
  std::vector<Mesh::Piece> pieces;
  for (const auto& renderer : renderers) {
    const Mesh* mesh = renderer->DrawnMesh();
    if (!mesh || mesh->SubmeshCount() != 1 || renderer->SharedMaterials().size() != 1 || renderer->BlockFor(0))
      continue;
    pieces.push_back({mesh, 0, renderer->Owner().LocalToWorld()});
    renderer->SetEnabled(false);
  }
  if (pieces.empty()) return;
  combined = SceneObject::Create("go_combined_" + source->Name());
  combined->SetLayer(renderers.front()->Owner().Layer());
  combined->SetParent(root.Get());
  auto* mesh = engine::MakeAsset<Mesh>();
  mesh->Combine(pieces);
  combined->Add<engine::MeshFilter>()->mesh = mesh;
  combined->Add<MeshRenderer>()->SetSharedMaterial(material);
}

Bounds sceneCustomCulling::MeshRendererProxy::GetBounds() const {
  if (combined) return combined->Get<MeshRenderer>()->WorldBounds();
  Bounds bounds;
  for (bool isFirst = true; const auto& renderer : renderers) {
    if (!renderer) continue;
    if (std::exchange(isFirst, false)) {
      bounds = renderer->WorldBounds();
    } else {
      bounds.Include(renderer->WorldBounds());
    }
  }
  return bounds;
}

void sceneCustomCulling::MeshRendererProxy::SwitchMaterialLOD(int lod) {
  constexpr std::array kWords{"_SHADERQUALITY_HIGH", "_SHADERQUALITY_LOW", "_SHADERQUALITY_MINIMAL"};
  const int last = static_cast<int>(kWords.size()) - 1;
  const int shown = std::min(lod, last);
  material->CopyPropertiesFrom(*source);
  material->SetFloat("_ShaderQuality", static_cast<float>(shown));
  for (int i = 0; i <= last; ++i) {
    const char* word = kWords[static_cast<std::size_t>(i)];
    if (i == shown) {
      material->EnableKeyword(word);
    } else {
      material->DisableKeyword(word);
    }
  }
}

// ---- Scenery

// Returns the root of the object that a renderer belongs to: the parent of the topmost renderer above it.
static SceneObject* RootOf(const MeshRenderer& renderer) {
  SceneObject* top = &renderer.Owner();
  for (SceneObject* above = top->Parent(); above; above = above->Parent()) {
    if (above->Get<engine::Renderer>()) top = above;
  }
  return top->Parent();
}

void sceneCustomCulling::CollectProxies() {
  std::vector<MeshRenderer*> renderers;
  Owner().GetAllInChildren(renderers);
  for (MeshRenderer* renderer : renderers) {
    if (!renderer->IsEnabled()) continue;
    SceneObject* root = RootOf(*renderer);
    for (const Material& source : renderer->SharedMaterials()) {
      if (!source) continue;
      auto proxy =
          std::ranges::find_if(m_proxies, [&](const auto& it) { return it.root == root && it.source == source; });
      if (proxy == m_proxies.end()) {
        proxy = m_proxies.insert(proxy, {root, source, engine::MakeAsset<engine::Material>(*source), {}, {}});
      }
      if (std::ranges::find(proxy->renderers, renderer) == proxy->renderers.end())
        proxy->renderers.emplace_back(renderer);
    }
  }
}

void sceneCustomCulling::InitGroup() {
  Restore();
  CollectProxies();
  std::vector<engine::CullingGroup::Sphere> spheres;
  for (MeshRendererProxy& proxy : m_proxies) {
    proxy.Replace(proxy.source, proxy.material);
    if (m_EnableCombining && proxy.renderers.size() > 1) proxy.Combine();
    const Bounds bounds = proxy.GetBounds();
    spheres.push_back({bounds.center, std::max({bounds.size.x, bounds.size.y, bounds.size.z}) / 2});
  }
  if (isGlobal) spheres.clear();
  auto* own = Owner().Get<engine::Camera>();
  group.camera = own ? own : engine::Camera::Main();
  group.bands = distanceBands;
  group.onChanged = {this, &sceneCustomCulling::OnChanged};
  group.SetSpheres(std::move(spheres));
}

void sceneCustomCulling::Restore() {
  for (const MeshRendererProxy& proxy : m_proxies) {
    proxy.Replace(proxy.material, proxy.source);
    engine::Destroy(proxy.material);
    if (!proxy.combined) continue;
    engine::DestroyNow(proxy.combined);
    for (const auto& renderer : proxy.renderers) {
      if (renderer) renderer->SetEnabled(true);
    }
  }
  m_proxies.clear();
}

void sceneCustomCulling::OnLateUpdate() {
  const auto spheres = group.Spheres();
  for (std::size_t i = 0; i < spheres.size(); ++i) spheres[i].position = m_proxies[i].GetBounds().center;
}

void sceneCustomCulling::OnChanged(const engine::CullingGroup::Change& change) {
  if (change.isVisible && change.band != change.lastBand) {
    m_proxies[static_cast<std::size_t>(change.index)].SwitchMaterialLOD(change.band);
  }
}
