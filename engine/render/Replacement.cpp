/*
 * Keeps a list of cameras, each with a material made from its replacement shader, for
 * ReplacementMaterial to search.
 */
#include "engine/render/Replacement.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/NeverDestroyed.h"

namespace engine::render {

static NeverDestroyed<std::vector<std::pair<Ref<const Camera>, Held<Material>>>> replacements;

void SetReplacementShader(const Camera& camera, Shader* shader) {
  // Erasing first keeps at most one entry per camera, and drops those whose camera is gone.
  std::erase_if(*replacements, [&](const auto& one) { return !one.first || one.first == &camera; });
  if (shader) replacements->emplace_back(&camera, MakeAsset<Material>(shader));
}

Held<Material> ReplacementMaterial(const Camera& camera) {
  for (const auto& [replaced, material] : *replacements) {
    if (replaced == &camera) return material;
  }
  return nullptr;
}

}  // namespace engine::render
