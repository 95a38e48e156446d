/*
 * Gives renderers copies of their materials with another shader, one colored and one desaturated.
 * A list remembers the copies for each material it has met, so renderers that share a material
 * also share its copies. SwitchToDesaturated looks up or creates these entries once Initialize has
 * set the flag; ProcessDisable empties the list but leaves the flag set.
 */
#include "client/world/render/ShaderLODController.h"

#include <algorithm>
#include <vector>

#include "client/ui/kit/SidebarConfig.h"
#include "engine/render/Renderer.h"

using engine::Held;
using engine::Material;

namespace {

constexpr const char* kDesaturated = "DESATURATE_DIFFUSE_TEXTURE";

struct MaterialSwapData {
  Held<Material> original, hud, desat;

  // Matches the copies too, so a renderer that already shows `hud` can switch to `desat` of the
  // same entry instead of getting copies of a copy.
  bool Has(const Held<Material>& material) const {
    return material == original || material == hud || material == desat;
  }
};
std::vector<MaterialSwapData> materialSwaps;
bool isSwappingMaterials = false;

// Returns the replacement of a shader for models on cards; such a replacement is returned unchanged.
engine::Shader* CardShaderFor(engine::Shader* shader) {
  const SidebarConfig* config = SidebarConfig::Instance();
  if (!config || !shader) return nullptr;
  return config->IsReplacementShader(*shader) ? shader : config->GetReplacementShader(*shader);
}

MaterialSwapData MakeSwap(const Held<Material>& material) {
  engine::Shader* shader = CardShaderFor(material->GetShader());
  // Without a replacement shader, all three are the same material, so the renderer keeps what it
  // has.
  if (!shader) return {material, material, material};
  const auto copy = [&] {
    Held<Material> newMaterial = engine::MakeAsset<Material>(*material);
    newMaterial->SetShader(shader);
    return newMaterial;
  };
  MaterialSwapData swap{material, copy(), copy()};
  // The original may have the keyword set or not, so both copies set their state explicitly.
  swap.hud->DisableKeyword(kDesaturated);
  swap.desat->EnableKeyword(kDesaturated);
  return swap;
}

Held<Material> GetDesiredMaterial(const Held<Material>& material, bool desaturate) {
  if (!material) return {};
  auto swap = std::ranges::find_if(materialSwaps, [&](const auto& existingSwap) { return existingSwap.Has(material); });
  // Insertion can move the elements, so the iterator is replaced by the one that insert returns.
  if (swap == materialSwaps.end()) swap = materialSwaps.insert(swap, MakeSwap(material));
  return desaturate ? swap->desat : swap->hud;
}

}  // namespace

void ShaderLODController::Initialize() { isSwappingMaterials = true; }

void ShaderLODController::SwitchToDesaturated(engine::Renderer& renderer, bool desaturate) {
  if (!isSwappingMaterials) return;
  std::vector<Held<Material>> materials = renderer.SharedMaterials();
  for (Held<Material>& material : materials) material = GetDesiredMaterial(material, desaturate);
  renderer.SetSharedMaterials(std::move(materials));
}

void ShaderLODController::ProcessDisable() { materialSwaps.clear(); }
