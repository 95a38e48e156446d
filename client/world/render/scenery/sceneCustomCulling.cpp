/*
 * Groups the enabled renderers below its object by root and material, and gives each group a copy
 * of the material and a sphere in a culling group. InitGroup undoes the previous setup, lets
 * CollectProxies fill m_proxies and then makes the spheres in the same order. This shared index is
 * how OnLateUpdate moves the right sphere and how OnChanged finds the copy whose shader quality
 * must follow the distance band.
 */
#include "client/world/render/scenery/sceneCustomCulling.h"

#include <algorithm>
#include <array>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::Bounds;
using engine::MeshRenderer;
using engine::SceneObject;

REGISTER_CLASS(sceneCustomCulling, engine::Component, "SceneCustomCulling");  // templates require the capital letter

// ---- Renderers with the same material

void MeshRendererProxy::Replace(const Material& from, const Material& to) const {
  for (const auto& renderer : renderers) {
    // Renderers can be destroyed while the proxy still refers to them.
    if (!renderer) continue;
    auto materials = renderer->SharedMaterials();
    std::ranges::replace(materials, from, to);
    renderer->SetSharedMaterials(std::move(materials));
  }
}

Bounds MeshRendererProxy::GetBounds() const {
  if (MeshRenderer* mergedRenderer = m_CombinedRenderer.Merged()) return mergedRenderer->WorldBounds();
  Bounds bounds;
  for (bool isFirst = true; const auto& renderer : renderers) {
    if (!renderer) continue;
    // The first remaining renderer replaces the default bounds instead of extending them, so they
    // don't affect the result.
    if (std::exchange(isFirst, false)) {
      bounds = renderer->WorldBounds();
    } else {
      bounds.Include(renderer->WorldBounds());
    }
  }
  return bounds;
}

void MeshRendererProxy::SwitchMaterialLOD(int lod) {
  constexpr std::array kKeywords{"_SHADERQUALITY_HIGH", "_SHADERQUALITY_LOW", "_SHADERQUALITY_MINIMAL"};
  const int last = static_cast<int>(kKeywords.size()) - 1;
  // Further bands keep the simplest shader: band 3 gives min(3, 2) = 2.
  const int quality = std::min(lod, last);
  // Must come before the quality is set, since it would overwrite it with the original's value.
  material->CopyPropertiesFrom(*source);
  material->SetFloat("_ShaderQuality", static_cast<float>(quality));
  for (int i = 0; i <= last; ++i) {
    const char* keyword = kKeywords[i];
    if (i == quality) {
      material->EnableKeyword(keyword);
    } else {
      material->DisableKeyword(keyword);
    }
  }
}

// ---- Scenery

// Returns the root of the object that a renderer belongs to: the parent of the topmost renderer above it.
static SceneObject* RootOf(const MeshRenderer& renderer) {
  // If a house without a renderer holds a wall with one, and the wall a window, both parts yield
  // the house. The result is null if the topmost renderer has no parent.
  SceneObject* top = &renderer.Owner();
  for (SceneObject* ancestor = top->Parent(); ancestor; ancestor = ancestor->Parent()) {
    if (ancestor->Get<engine::Renderer>()) top = ancestor;
  }
  return top->Parent();
}

void sceneCustomCulling::CollectProxies() {
  std::vector<MeshRenderer*> renderers;
  Owner().GetAllInChildren(renderers);
  for (MeshRenderer* renderer : renderers) {
    if (!renderer->IsEnabled()) continue;
    SceneObject* root = RootOf(*renderer);
    for (const MeshRendererProxy::Material& source : renderer->SharedMaterials()) {
      if (!source) continue;
      auto proxy =
          std::ranges::find_if(m_proxies, [&](const auto& it) { return it.root == root && it.source == source; });
      if (proxy == m_proxies.end()) {
        // Checked before the insertion, so that each root is logged once.
        const bool isKnown = engine::Contains(m_proxies, root, &MeshRendererProxy::root);
        if (!isKnown) engine::log::Info("instructionRoots: {}", root ? root->Name() : "null");
        // Continues with the returned iterator, as the insertion may move the elements.
        proxy = m_proxies.insert(proxy, {root, source, engine::MakeAsset<engine::Material>(*source), {}, {}});
        engine::log::Info("Material [{}] src: {} and instanced = {}", source->Name(), source->InstanceId(),
                          proxy->material->InstanceId());
      }
      // A renderer that uses the material in several slots is listed once.
      if (!engine::Contains(proxy->renderers, renderer)) proxy->renderers.emplace_back(renderer);
    }
  }
}

void sceneCustomCulling::InitGroup() {
  // Otherwise the renderers could still carry the copies, which would then be taken for originals.
  Restore();
  CollectProxies();
  std::vector<engine::CullingGroup::Sphere> spheres;
  for (MeshRendererProxy& proxy : m_proxies) {
    // Comes before GetBounds, which prefers the merged renderer if there is one.
    proxy.m_CombinedRenderer.Init(proxy.root.Get(), proxy, m_EnableCombining);
    const Bounds bounds = proxy.GetBounds();
    // The radius is half the longest side, so bounds of 4 x 10 x 6 give 5.
    spheres.push_back({bounds.center, std::max({bounds.size.x, bounds.size.y, bounds.size.z}) / 2});
  }
  if (isGlobal) spheres.clear();
  auto* ownCamera = Owner().Get<engine::Camera>();
  group.camera = ownCamera ? ownCamera : engine::Camera::Main();
  group.bands = distanceBands;
  group.onChanged = {this, &sceneCustomCulling::OnChanged};
  group.SetSpheres(std::move(spheres));
}

void sceneCustomCulling::Restore() {
  for (MeshRendererProxy& proxy : m_proxies) {
    // The originals go back in before the copy is destroyed, so that no renderer is left with a
    // destroyed material.
    proxy.Replace(proxy.material, proxy.source);
    engine::Destroy(proxy.material);
    proxy.m_CombinedRenderer.Restore(proxy);
  }
  m_proxies.clear();
}

void sceneCustomCulling::OnLateUpdate() {
  const auto spheres = group.Spheres();
  for (std::size_t i = 0; i < spheres.size(); ++i) {
    // CollectProxies adds a renderer right after creating a proxy, so front() exists. If that
    // renderer is destroyed, the sphere stays where it was.
    if (const auto& first = m_proxies[i].renderers.front()) spheres[i].position = first->Owner().Position();
  }
}

void sceneCustomCulling::OnChanged(const engine::CullingGroup::Change& change) {
  // A change of visibility within the same band needs no new shader quality.
  if (change.isVisible && change.band != change.lastBand) {
    m_proxies[change.index].SwitchMaterialLOD(change.band);
  }
}
