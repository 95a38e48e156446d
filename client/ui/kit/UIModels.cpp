// Models in scrolling lists. Their shaders clip them at the borders of the list.
#include "client/ui/kit/UIModels.h"

#include <map>

#include "client/core/runtime/Util.h"
#include "client/ui/kit/SidebarConfig.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Entry.h"
#include "engine/render/Renderer.h"
#include "toolkit/core/Panel.h"
#include "toolkit/scroll/ScrollView.h"

namespace Hux::UIUtils {
namespace {

using engine::Held;
using engine::Material;
using engine::Vector4;

// Multiplying a world position by `range.zw` and adding `range.xy` gives -1 to 1 across the
// region. With a center of 300 and a half width of 100, x = 400 gives 4 - 3 = 1, the right border.
struct ModelClip {
  Vector4 range{0}, args{10000, 10000, 0, 0};  // these defaults clip nothing

  void ApplyTo(Material& material) const {
    material.SetVector("_ClipRange0", range);
    material.SetVector("_ClipArgs0", args);
  }
};

// Returns the shader values that clip a model to the visible region of its list. Without a list, they clip nothing.
ModelClip FindModelClip(const SceneObject& object) {
  const auto* list = object.GetInParents<toolkit::ScrollView>();
  const toolkit::Panel* panel = list ? list->GetPanel() : nullptr;
  const SceneObject* parent = list ? list->Owner().Parent() : nullptr;
  if (!panel || !parent) return {};
  const Vector4 region = panel->baseClipRegion;
  const Vector4 center = parent->LocalToWorld() * Vector4(region.x, region.y, 0, 1);
  // The 0 as fourth component leaves out translation, because this is an extent and not a point.
  const Vector4 halfSize = parent->LocalToWorld() * Vector4(region.z / 2, region.w / 2, 0, 0);
  // The steepness is half the size divided by the softness, so 400 with a softness of 10 gives 20.
  // Without softness, a high fixed value makes a hard border and avoids dividing by zero.
  const auto steepness = [](float size, float softness) { return softness > 0 ? size / 2 / softness : 1000; };
  return {{-center.x / halfSize.x, -center.y / halfSize.y, 1 / halfSize.x, 1 / halfSize.y},
          {steepness(region.z, panel->clipSoftness.x), steepness(region.w, panel->clipSoftness.y), 0, 0}};
}

// Returns the clipped version of `material`. Renderers that share a material also share its clipped version.
Held<Material> FindOrCreateClipped(const Held<Material>& material, const ModelClip& clip,
                                   std::map<int, Held<Material>>& clippedMaterials) {
  const SidebarConfig* config = SidebarConfig::Instance();
  const engine::Shader* shader = material ? material->GetShader() : nullptr;
  if (!config || !shader) return material;
  // A reference into the map, so the assignments below also fill the cache for the next renderer
  // with this material.
  Held<Material>& clipped = clippedMaterials[material->InstanceId()];
  if (clipped) return clipped;
  clipped = material;
  if (engine::Shader* replacement = config->GetReplacementShader(*shader)) {
    // Works on a copy, because other objects may use the original material outside the list.
    clipped = engine::MakeAsset<Material>(*material);
    clipped->SetShader(replacement);
    clip.ApplyTo(*clipped);
  } else if (config->IsReplacementShader(*shader)) {
    // The material already has a clipping shader, for example from an earlier call for this model.
    // Updating it in place avoids another copy.
    clip.ApplyTo(*clipped);
  }
  return clipped;
}

void ClipModels(SceneObject& object, bool inactiveToo) {
  const ModelClip clip = FindModelClip(object);
  std::map<int, Held<Material>> clippedMaterials;
  std::vector<engine::Renderer*> renderers;
  object.GetAllInChildren(renderers, inactiveToo ? engine::Inactive::Included : engine::Inactive::Excluded);
  for (engine::Renderer* renderer : renderers) {
    // This is a separate list, so the replaced materials only take effect once they are set on the
    // renderer again.
    std::vector<Held<Material>> materials = renderer->SharedMaterials();
    for (Held<Material>& material : materials) material = FindOrCreateClipped(material, clip, clippedMaterials);
    renderer->SetSharedMaterials(std::move(materials));
  }
}

// ClipModels is private to this namespace, so callers reach it through this hook, which is set at
// the start of the program.
const engine::AtStart provideClipping([] { SetChildrenShadersToUIMode = &ClipModels; });

}  // namespace

void DrawInFrontOf(const SceneObject& model, const toolkit::Widget& background, int& queue) {
  const int newQueue = background.RenderQueue() + 1;
  // Without a usable queue on the background, the cached value stays as it is, so a call in a
  // later frame tries again.
  if (newQueue <= 0 || newQueue == queue) return;
  queue = newQueue;
  std::vector<const engine::Renderer*> renderers;
  // Includes inactive renderers. The cached queue would otherwise skip them when they are
  // activated later.
  model.GetAllInChildren(renderers, engine::Inactive::Included);
  for (const auto* renderer : renderers) {
    // Changes shared materials, so everything that uses them moves to the new queue. Models with
    // replaced shaders have their own copies from ClipModels.
    for (const auto& material : renderer->SharedMaterials()) material->SetRenderQueue(newQueue);
  }
}

}  // namespace Hux::UIUtils
