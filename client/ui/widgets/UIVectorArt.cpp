/*
 * Draws quads in flat colors and keeps one material per shader for all widgets that use it.
 * Enabling a widget takes a counted reference to the material for its alpha mode, and disabling
 * returns it; changing the mode in between swaps one for the other. The size functions keep the
 * widget's dimensions and its corners in step, and the changes made here call MarkAsChanged so
 * that the shapes are drawn anew.
 */
#include "client/ui/widgets/UIVectorArt.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/SetIfChanged.h"
#include "engine/scene/World.h"

REGISTER_CLASS(UIVectorArt, toolkit::Widget);

using engine::Material;
using engine::Vector3;

namespace {

struct MaterialReference {
  engine::Held<Material> mat;
  // Starts at 1 for the caller whose request created the material.
  int refCount = 1;
};

std::vector<MaterialReference>& VectorMaterials() {
  static engine::NeverDestroyed<std::vector<MaterialReference>> materials;
  return *materials;
}

}  // namespace

Material* UIVectorArt::GetSharedMaterial(engine::Shader* shader) {
  std::vector<MaterialReference>& materials = VectorMaterials();
  // Entries whose material was destroyed elsewhere must go first, since the search below
  // dereferences each one.
  std::erase_if(materials, [](const MaterialReference& each) { return !each.mat; });
  const auto shaderOf = [](const MaterialReference& each) { return each.mat->GetShader(); };
  if (MaterialReference* shared = engine::Find(materials, shader, shaderOf)) {
    ++shared->refCount;
    return shared->mat.Get();
  }
  materials.push_back({engine::MakeAsset<Material>(shader)});
  return materials.back().mat.Get();
}

void UIVectorArt::ReleaseSharedMaterial(const engine::Ref<Material>& sharedMat) {
  if (!sharedMat) return;
  std::vector<MaterialReference>& materials = VectorMaterials();
  const auto found = std::ranges::find(materials, sharedMat.Get(), [](const auto& each) { return each.mat.Get(); });
  // With two users the first release lowers the count to 1 and stops here; the second reaches 0
  // and goes on to destroy. Materials that are not in the list are ignored.
  if (found == materials.end() || --found->refCount > 0) return;
  engine::Destroy(found->mat);
  materials.erase(found);
}

void UIVectorArt::RegenerateMaterial() {
  ReleaseSharedMaterial(_material);
  _material = GetSharedMaterial(engine::Shader::Find(_ignoreAlpha ? "HuxG/UI/OpaqueFlat" : "HuxG/UI/BlendFlat"));
  MarkAsChanged();
}

void UIVectorArt::OnEnable() {
  Widget::OnEnable();
  RegenerateMaterial();
}

void UIVectorArt::OnDisable() {
  Widget::OnDisable();
  ReleaseSharedMaterial(_material);
  _material = nullptr;
}

void UIVectorArt::SetIgnoreAlpha(bool on) {
  // Without a material the widget is disabled; the flag is then just stored, and OnEnable picks
  // the shader from it.
  if (engine::SetIfChanged(_ignoreAlpha, on) && _material) RegenerateMaterial();
}

void UIVectorArt::SetHasCustomVertColors(bool on) {
  if (on == HasCustomVertColors()) return;
  // Without corners the list stays empty, so HasCustomVertColors() remains false even after
  // switching on.
  colorsPerVert.assign(on ? vertData.size() : 0, engine::Color());
  MarkAsChanged();
}

void UIVectorArt::Fill(toolkit::Geometry& to) {
  // An incomplete quad, as with 6 corners, makes the whole shape disappear.
  if (vertData.size() % 4 != 0) return;
  to.vertices.insert(to.vertices.end(), vertData.begin(), vertData.end());
  // The shapes have no texture, but each vertex needs an entry so that the arrays stay equally
  // long.
  to.uvs.resize(to.uvs.size() + vertData.size(), engine::Vector2(0));
  const engine::Color& color = GetColor();
  if (!HasCustomVertColors()) return to.colors.resize(to.colors.size() + vertData.size(), color);
  // The widget's color tints the corners: a red of 0.5 under a widget red of 0.5 gives 0.25, and
  // white corners take the widget's color.
  for (const auto& [r, g, b, a] : colorsPerVert)
    to.colors.push_back({r * color.r, g * color.g, b * color.b, a * color.a});
}

// ---- Size

void UIVectorArt::ScaleDimensions(int width, int height) {
  const int oldWidth = Width();
  const int oldHeight = Height();
  if (width == oldWidth && height == oldHeight) return;
  // A free ratio follows the requested size, so 200 by 50 stores 4. It is updated before
  // SetDimensions so that the two agree.
  if (keepAspectRatio == AspectRatio::Free && height != 0) {
    aspectRatio = static_cast<float>(width) / static_cast<float>(height);
  }
  SetDimensions(width, height);
  if (oldWidth == 0 || oldHeight == 0) return;  // nothing to scale
  // Reads the size back, so the corners follow what SetDimensions really set. Going from 100 to
  // 200 wide moves a corner at x = 30 to 60.
  const Vector3 scale(static_cast<float>(Width()) / static_cast<float>(oldWidth),
                      static_cast<float>(Height()) / static_cast<float>(oldHeight), 1);
  for (Vector3& corner : vertData) corner *= scale;
  MarkAsChanged();
}

void UIVectorArt::UpdateBounds() {
  // Starting at zero takes the object's own position into the box: corners from 10 to 30 give a
  // width of 30, not 20.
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
    // Rounding x and y moves the object by whole units. The corners move back by the same amount,
    // so an object without rotation or scale keeps its shapes in place.
    const Vector3 roundedCenter(std::rint(center.x), std::rint(center.y), center.z);
    Owner().SetLocalPosition(Owner().LocalPosition() + roundedCenter);
    for (Vector3& corner : vertData) corner -= roundedCenter;
  }
  MarkAsChanged();
  // Must follow the shift: with the object inside its shapes, the box no longer stretches to a
  // distant origin.
  UpdateBounds();
}
