#pragma once

#include <vector>

#include "toolkit/core/Widget.h"
#include "toolkit/layout/Stretch.h"

// Untextured shapes with one color, or one for each corner. Widgets with the same shader are drawn in one batch. Scales
// with the screen if its object has a Stretch.
class UIVectorArt : public toolkit::Widget, public toolkit::Scalable {
 public:
  std::vector<engine::Vector3> vertData;     // corners of quads, four each, relative to the object
  std::vector<engine::Color> colorsPerVert;  // ignored unless there is one for each corner

  bool HasCustomVertColors() const { return !colorsPerVert.empty() && colorsPerVert.size() == vertData.size(); }
  void SetHasCustomVertColors(bool on);  // true: adds a white color for each corner
  bool IgnoreAlpha() const { return _ignoreAlpha; }
  void SetIgnoreAlpha(bool on);

  void ScaleDimensions(int width, int height) override;
  // Makes the widget as large as the box around its shapes and the object's own position. For designing screens.
  void UpdateBounds();
  // Moves the object to the center of its shapes, then updates the bounds. For designing screens.
  void CenterOnQuads();

  // Returns the material that all shapes with this shader share. Release it after use: the last release destroys it.
  static engine::Material* GetSharedMaterial(engine::Shader* shader);
  static void ReleaseSharedMaterial(const engine::Ref<engine::Material>& sharedMat);

  engine::Material* GetMaterial() const override { return _material.Get(); }
  void Fill(toolkit::Geometry& to) override;

  static void describe(auto& type) {
    Fields<&UIVectorArt::vertData, &UIVectorArt::colorsPerVert>(type);
    type.prop("IgnoreAlpha", &UIVectorArt::IgnoreAlpha, &UIVectorArt::SetIgnoreAlpha);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void RegenerateMaterial();

  bool _ignoreAlpha = false;
  engine::Held<engine::Material> _material;  // shared; null while this is disabled
};
