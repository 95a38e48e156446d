#include "client/ui/widgets/UIVectorArt.h"

#include <cmath>

#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(UIVectorArt, toolkit::Widget);

using engine::Material;
using engine::Vector3;

// Returns the material for a shader; it is destroyed with its last user.
static engine::Held<Material> GetSharedMaterial(const char* shaderName) {
  static std::vector<engine::Ref<Material>> shared;
  engine::Shader* shader = engine::Shader::Find(shaderName);
  std::erase_if(shared, [](const auto& material) { return !material; });
  auto* sharedMaterial = engine::Find(shared, shader, [](const auto& material) { return material->GetShader(); });
  if (sharedMaterial) return sharedMaterial;
  return shared.emplace_back(engine::MakeAsset<Material>(shader)).Get();
}

void UIVectorArt::RegenerateMaterial() {
  _material = GetSharedMaterial(_ignoreAlpha ? "HuxG/UI/OpaqueFlat" : "HuxG/UI/BlendFlat");
  MarkAsChanged();
}

void UIVectorArt::OnEnable() {
  Widget::OnEnable();
  RegenerateMaterial();
}

void UIVectorArt::OnDisable() {
  Widget::OnDisable();
  _material = nullptr;
}

void UIVectorArt::SetIgnoreAlpha(bool on) {
  if (engine::SetIfChanged(_ignoreAlpha, on) && _material) RegenerateMaterial();
}

void UIVectorArt::SetHasCustomVertColors(bool on) {
  if (on == HasCustomVertColors()) return;
  colorsPerVert.assign(on ? vertData.size() : 0, engine::Color());
  MarkAsChanged();
}

void UIVectorArt::Fill(toolkit::Geometry& to) {
  if (vertData.size() % 4 != 0) return;
  to.vertices.insert(to.vertices.end(), vertData.begin(), vertData.end());
  to.uvs.resize(to.uvs.size() + vertData.size(), engine::Vector2(0));
  const engine::Color& color = GetColor();
  if (!HasCustomVertColors()) return to.colors.resize(to.colors.size() + vertData.size(), color);
  for (const auto& [r, g, b, a] : colorsPerVert)
    to.colors.push_back({r * color.r, g * color.g, b * color.b, a * color.a});
}

// ---- Size

void UIVectorArt::ScaleDimensions(int width, int height) {
  const int oldWidth = Width();
  const int oldHeight = Height();
  if (width == oldWidth && height == oldHeight) return;
  if (keepAspectRatio == AspectRatio::Free && height != 0) {
    aspectRatio = static_cast<float>(width) / static_cast<float>(height);
  }
  SetDimensions(width, height);
  if (oldWidth == 0 || oldHeight == 0) return;  // nothing to scale
  const Vector3 scale(static_cast<float>(Width()) / static_cast<float>(oldWidth),
                      static_cast<float>(Height()) / static_cast<float>(oldHeight), 1);
  for (Vector3& corner : vertData) corner *= scale;
  MarkAsChanged();
}

void UIVectorArt::UpdateBounds() {
  Vector3 low(0), high(0);
  for (const Vector3& corner : vertData) {
    low = glm::min(low, corner);
    high = glm::max(high, corner);
  }
  SetDimensions(static_cast<int>(std::lrint(high.x - low.x)), static_cast<int>(std::lrint(high.y - low.y)));
}

void UIVectorArt::CenterOnQuads() {
  if (!vertData.empty()) {
    Vector3 low = vertData.front();
    Vector3 high = low;
    for (const Vector3& corner : vertData) {
      low = glm::min(low, corner);
      high = glm::max(high, corner);
    }
    const Vector3 center = (low + high) * 0.5f;
    const Vector3 roundedCenter(std::rint(center.x), std::rint(center.y), center.z);
    Owner().SetLocalPosition(Owner().LocalPosition() + roundedCenter);
    for (Vector3& corner : vertData) corner -= roundedCenter;
  }
  MarkAsChanged();
  UpdateBounds();
}
