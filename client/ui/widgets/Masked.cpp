/*
 * Obtains shared mask materials by key and works out where each vertex of a widget lies on its
 * mask. The mapping goes through world space, so widget and mask can have different parents and
 * scales.
 */
#include "client/ui/widgets/Masked.h"

#include "client/ui/widgets/UIMaskMaterialManager.h"

namespace Hux {

using engine::Vector2;
using engine::Vector3;

void MaskMaterialReference::Acquire(engine::Texture& base, engine::Texture& mask, engine::Shader* shader) {
  // Gives back the old material while its key is still known, since the next line overwrites it.
  Release();
  key_ = UIMaskMaterialManager::GetKey(&base, &mask, UIMaskMaterialManager::ShaderOrDefault(shader));
  material_ = UIMaskMaterialManager::UseMaterial(&base, &mask, shader);
}

void MaskMaterialReference::Release() {
  // An empty key means that nothing is held, so releasing twice is harmless.
  if (!key_.empty()) UIMaskMaterialManager::ReleaseMaterial(key_);
  key_.clear();
  material_ = nullptr;
}

// Returns the lower left corner and the size of a widget's bounding box in world space.
static std::pair<Vector2, Vector2> WorldRect(const toolkit::Widget& widget) {
  const auto corners = widget.WorldCorners();
  Vector2 low(corners[0]), high = low;
  for (const Vector3& corner : corners) {
    low = glm::min(low, Vector2(corner));
    high = glm::max(high, Vector2(corner));
  }
  return {low, high - low};
}

void AddMaskUvs(toolkit::Geometry& to, const toolkit::Widget& widget, const toolkit::Widget* mask) {
  if (!mask) {
    while (to.uvs2.size() < to.vertices.size()) to.AddSecondUv({0, 0, 1, 1});
    return;
  }
  const auto [low, size] = WorldRect(widget);
  const auto [maskLow, maskSize] = WorldRect(*mask);
  const Vector2 corner(widget.Sides());
  const Vector2 widgetSize = glm::max(widget.Size(), Vector2(1e-3f));
  const Vector2 fullMaskSize = glm::max(maskSize, Vector2(1e-3f));
  // Starts after the coordinates that are already there. Example: a widget spans x 2 to 4 and its
  // mask 0 to 8; a vertex halfway across gets (2 + 0.5 * 2 - 0) / 8 = 0.375.
  for (std::size_t i = to.uvs2.size(); i < to.vertices.size(); ++i) {
    const Vector2 part = (Vector2(to.vertices[i]) - corner) / widgetSize;
    to.uvs2.push_back((low + part * size - maskLow) / fullMaskSize);
  }
}

}  // namespace Hux
