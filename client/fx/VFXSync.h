#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"

// Effects that follow the progress of something longer, such as a site that is built. Whoever drives it collects them
// once, and tells them in each frame how far it is:
//
//   VFXSyncUtils::Sync(effects, elapsed / duration);
//
// They keep no clock: the same progress always looks the same. What they drive they find as they begin.
namespace VFXSync {

class IVFXSync {
 public:
  virtual ~IVFXSync() = default;
  virtual void Sync(float normalizedTime) = 0;  // 0 to 1
  virtual void Reset() = 0;
};

// Fades materials. Its values reach no other object that shares them. What is less than half there throws no shadow.
class VFXSyncFadeMaterial : public engine::Component, public IVFXSync {
 public:
  enum BlendMode { Opaque, Cutout, Fade, Transparent, Cutout_No_Z, Opaque_No_Z };  // of "_BlendMode"

  std::string Tag;  // by which owners choose some of them
  engine::Curve FadeCurve = engine::Curve::Linear(0, 0, 1, 1);
  bool AffectChildren = false;
  std::vector<std::string> Filter;  // of the children only renderers whose name contains one of these; empty: all

  void Sync(float normalizedTime) override;
  void Reset() override {}

  void UpdateMaterials(float value, engine::Property property);
  void UpdateMaterials(const engine::Vector3& value, engine::Property property);
  void UpdateMaterials(const engine::Color& value, engine::Property property);
  void UpdateMaterials(const engine::Ref<engine::Texture>& value, engine::Property property);
  void UpdateKeyword(engine::Property keyword, bool enabled);
  void UpdateShader(engine::Shader& shader);  // materials that blend go on blending

  static void describe(auto& type) {
    Fields<&VFXSyncFadeMaterial::Tag, &VFXSyncFadeMaterial::FadeCurve, &VFXSyncFadeMaterial::AffectChildren,
           &VFXSyncFadeMaterial::Filter>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void ForEachMaterial(const auto& change) const;

  std::vector<engine::Held<engine::Material>> m_materials;  // each renderer's own
  std::vector<int> m_originalRenderQueues;                  // of each
  std::vector<std::pair<engine::Ref<engine::Renderer>, engine::Renderer::Shadows>> m_shadows;  // when all is there
};

// Tints materials.
class VFXSyncTint : public engine::Component, public IVFXSync {
 public:
  engine::Color StartColor, EndColor;
  engine::Curve ColorCurve = engine::Curve::Linear(0, 0, 1, 1);  // progress counts from its first key to its last one
  bool AffectChildren = false;

  void Sync(float normalizedTime) override;
  void Reset() override;

  static void describe(auto& type) {
    Fields<&VFXSyncTint::StartColor, &VFXSyncTint::EndColor, &VFXSyncTint::ColorCurve, &VFXSyncTint::AffectChildren>(
        type);
  }

 protected:
  void OnStart() override;

 private:
  void Show(float share);

  std::vector<engine::Ref<engine::Renderer>> m_renderers;
};

class VFXSyncScalar : public engine::Component, public IVFXSync {
 public:
  engine::Curve ScaleCurve = engine::Curve::Linear(0, 0, 1, 1);  // as above
  float ScaleMultipler = 1;                                      // not at rest

  void Sync(float normalizedTime) override;
  void Reset() override;

  static void describe(auto& type) { Fields<&VFXSyncScalar::ScaleCurve, &VFXSyncScalar::ScaleMultipler>(type); }

 protected:
  void OnStart() override { Reset(); }
};

// Lets the particles of its object come from a ball that grows, and ends them. Fewer come at lower quality.
class VFXSyncParticle : public engine::Component, public IVFXSync {
 public:
  float StartRadius = 0, EndRadius = 1;  // in radii of the particle system; equal ones: it stays as it is
  engine::Curve RadiusCurve = engine::Curve::Linear(0, 0, 1, 1);  // only when it begins and ends counts
  float EmissionEndTime = 1;                                      // no more come until Reset
  float MediumRateMultiplier = 0.66f, LowRateMultiplier = 0.33f;

  void Sync(float normalizedTime) override;
  void Reset() override { m_isEnabled = m_particle != nullptr; }

  static void describe(auto& type) {
    Fields<&VFXSyncParticle::StartRadius, &VFXSyncParticle::EndRadius, &VFXSyncParticle::RadiusCurve,
           &VFXSyncParticle::EmissionEndTime, &VFXSyncParticle::MediumRateMultiplier,
           &VFXSyncParticle::LowRateMultiplier>(type);
  }

 protected:
  void OnStart() override;

 private:
  float QualityMultiplier() const;

  engine::Ref<engine::ParticleSystem> m_particle;
  float m_baseRadius = 0, m_baseEmissionRate = 0;
  bool m_isEnabled = false;
};

// Shows or hides meshes from a moment on.
class VFXSyncMeshRender : public engine::Component, public IVFXSync {
 public:
  bool StartEnabled = true, AffectChildren = false;
  float ToggleTime = 1;

  void Sync(float normalizedTime) override { Show((normalizedTime < ToggleTime) == StartEnabled); }
  void Reset() override { Show(StartEnabled); }

  static void describe(auto& type) {
    Fields<&VFXSyncMeshRender::StartEnabled, &VFXSyncMeshRender::AffectChildren, &VFXSyncMeshRender::ToggleTime>(type);
  }

 protected:
  void OnStart() override;

 private:
  void Show(bool isShown);

  std::vector<engine::Ref<engine::Renderer>> m_renderers;
  bool m_isEnabled = true;
};

// All of a list at once; those that are gone are left out. A list holds any of the above, or one kind of them.
struct VFXSyncUtils {
  template <class Vfx>
  using List = std::vector<engine::Ref<Vfx>>;

  template <class Vfx>
  static void Sync(const List<Vfx>& effects, float time) {
    for (const auto& effect : effects) {
      if (effect) effect->Sync(time);
    }
  }
  template <class Vfx>
  static void Reset(const List<Vfx>& effects) {
    for (const auto& effect : effects) {
      if (effect) effect->Reset();
    }
  }

  // Of what fades materials; others are left as they are. A value is one that UpdateMaterials takes.
  template <class Vfx>
  static void UpdateMaterials(const auto& value, engine::Property property, const List<Vfx>& effects) {
    ForEachFade(effects, [&](VFXSyncFadeMaterial& fade) { fade.UpdateMaterials(value, property); });
  }
  template <class Vfx>
  static void UpdateKeyword(engine::Property keyword, bool enabled, const List<Vfx>& effects) {
    ForEachFade(effects, [&](VFXSyncFadeMaterial& fade) { fade.UpdateKeyword(keyword, enabled); });
  }
  template <class Vfx>
  static void UpdateShaders(engine::Shader& shader, const List<Vfx>& effects) {
    ForEachFade(effects, [&](VFXSyncFadeMaterial& fade) { fade.UpdateShader(shader); });
  }

 private:
  template <class Vfx>
  static void ForEachFade(const List<Vfx>& effects, const auto& change) {
    for (const auto& effect : effects) {
      if (auto* fade = dynamic_cast<VFXSyncFadeMaterial*>(effect.Get())) change(*fade);
    }
  }
};

}  // namespace VFXSync
