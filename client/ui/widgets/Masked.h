#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "toolkit/core/Panel.h"
#include "toolkit/sprites/TextureWidget.h"

namespace Hux {

// A reference to a shared mask material. It is released when this object is destroyed or acquires another material.
class MaskMaterialReference {
 public:
  MaskMaterialReference() = default;
  MaskMaterialReference(const MaskMaterialReference&) = delete;
  MaskMaterialReference& operator=(const MaskMaterialReference&) = delete;
  ~MaskMaterialReference() { Release(); }

  void Acquire(engine::Texture& base, engine::Texture& mask, engine::Shader* shader);
  void Release();
  engine::Material* GetMaterial() const { return material_.Get(); }

 private:
  std::string key_;
  engine::Ref<engine::Material> material_;
};

// Adds the position of each vertex on the mask, from (0, 0) to (1, 1), as its second texture coordinates. Without
// `mask`, each quad covers the whole mask texture.
void AddMaskUvs(toolkit::Geometry& to, const toolkit::Widget& widget, const toolkit::Widget* mask);

// A widget that is visible only where the texture of another widget, the mask, lets it through. The mask itself is not
// drawn. As long as the mask has no texture, nothing is visible.
template <class Base>
class Masked : public Base {
 public:
  engine::Ref<toolkit::TextureWidget> maskingTexture;

  bool HasMultipleUVs() const override { return true; }
  engine::Material* GetMaterial() const override { return _material.GetMaterial(); }

  void ReleaseMaterial() { _material.Release(); }
  // Call this after changing the mask or a shader in code.
  void UpdateMaterial() {
    ReleaseMaterial();
    lastMaskTex = MaskTexture();
    engine::Texture* base = Base::MainTexture();
    if (!this->Owner().IsActiveInHierarchy() || !base || !lastMaskTex) return;
    _material.Acquire(*base, *lastMaskTex, MaskShader());
    this->MarkAsChanged();
    if (toolkit::Panel* panel = this->GetPanel()) panel->updateOnce = true;
  }

 protected:
  void OnEnable() override {
    Base::OnEnable();
    this->Start();
    if (maskingTexture) {
      maskingTexture->SetRendering(false);
      maskingTexture->onChange += MaskChanged();
    }
    UpdateMaterial();
  }
  void OnDisable() override {
    if (maskingTexture) maskingTexture->onChange -= MaskChanged();
    Base::OnDisable();
    ReleaseMaterial();
  }

  virtual engine::Shader* MaskShader() const { return nullptr; }  // null: the default shader
  bool IsMaskReady() const { return GetMaterial() || !maskingTexture; }

 private:
  void OnUpdate() override {
    if (lastMaskTex != MaskTexture()) UpdateMaterial();
  }
  engine::Texture* MaskTexture() const { return maskingTexture ? maskingTexture->MainTexture() : nullptr; }
  Action<> MaskChanged() { return {this, &Masked::OnMaskDimensionsChanged}; }
  void OnMaskDimensionsChanged() { this->MarkAsChanged(); }

  MaskMaterialReference _material;
  engine::Ref<engine::Texture> lastMaskTex;
};

}  // namespace Hux
