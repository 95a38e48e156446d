#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"

// Effects that follow the progress of something longer, such as the construction of a site. Their owner collects them
// once, and passes them the progress each frame:
//
//   VFXSyncUtils::Sync(effects, elapsed / duration);
//
// They have no clock of their own, so the same progress always looks the same. They look up their renderers and
// particles at the start, and ignore any that are added later.
namespace VFXSync {

class IVFXSync {
 public:
  virtual ~IVFXSync() = default;
  virtual void Sync(float normalizedTime) = 0;  // 0 to 1
  virtual void Reset() = 0;
};

// Fades materials, without affecting other objects that share them. Objects that are less than half visible cast no
// shadow.
class VFXSyncFadeMaterial : public engine::Component, public IVFXSync {
 public:
  enum BlendMode { Opaque, Cutout, Fade, Transparent, Cutout_No_Z, Opaque_No_Z };  // values of "_BlendMode"

  std::string Tag;  // lets owners select some of these effects
  engine::Curve FadeCurve = engine::Curve::Linear(0, 0, 1, 1);
  bool AffectChildren = false;
  std::vector<std::string> Filter;  // affects only children whose name contains one of these; empty: all

  void Sync(float normalizedTime) override;
  void Reset() override {}

  void UpdateMaterials(float value, engine::Property property);
  void UpdateMaterials(const engine::Vector3& value, engine::Property property);
  void UpdateMaterials(const engine::Color& value, engine::Property property);
  void UpdateMaterials(const engine::Ref<engine::Texture>& value, engine::Property property);
  void UpdateKeyword(engine::Property keyword, bool enabled);
  void UpdateShader(engine::Shader& shader);  // keeps transparent materials transparent

  static void describe(auto& type) {
    Fields<&VFXSyncFadeMaterial::Tag, &VFXSyncFadeMaterial::FadeCurve, &VFXSyncFadeMaterial::AffectChildren,
           &VFXSyncFadeMaterial::Filter>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void ForEachMaterial(const auto& change) const;

  std::vector<engine::Held<engine::Material>> m_materials;  // of all affected renderers
  std::vector<int> m_originalRenderQueues;                  // in the order of m_materials
  std::vector<std::pair<engine::Ref<engine::Renderer>, engine::Renderer::Shadows>> m_shadows;  // original settings
};

// Tints materials.
class VFXSyncTint : public engine::Component, public IVFXSync {
 public:
  engine::Color StartColor, EndColor;
  // Read at (progress - t0) / (t1 - t0), where t0 and t1 are the times of its first and last key.
  engine::Curve ColorCurve = engine::Curve::Linear(0, 0, 1, 1);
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
  void ApplyTint(float fraction);

  std::vector<engine::Ref<engine::Renderer>> m_renderers;
};

class VFXSyncScalar : public engine::Component, public IVFXSync {
 public:
  engine::Curve ScaleCurve = engine::Curve::Linear(0, 0, 1, 1);  // read like VFXSyncTint::ColorCurve
  float ScaleMultipler = 1;                                      // not applied by Reset()

  void Sync(float normalizedTime) override;
  void Reset() override;

  static void describe(auto& type) { Fields<&VFXSyncScalar::ScaleCurve, &VFXSyncScalar::ScaleMultipler>(type); }

 protected:
  void OnStart() override { Reset(); }
};

// Changes the radius from which the object emits particles, and ends the emission. Emits fewer at lower quality.
class VFXSyncParticle : public engine::Component, public IVFXSync {
 public:
  float StartRadius = 0, EndRadius = 1;  // multiples of the particle system's radius; if equal, it does not change
  engine::Curve RadiusCurve = engine::Curve::Linear(0, 0, 1, 1);  // only the times of its first and last key count
  float EmissionEndTime = 1;                                      // progress at which the emission ends, until Reset()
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

// Shows or hides meshes once the progress reaches ToggleTime.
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

// Calls all effects in a list, except destroyed ones. `Vfx`: IVFXSync, or the class of all effects in the list.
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

  // Calls UpdateMaterials() of all VFXSyncFadeMaterials in the list, and skips other effects.
  template <class Vfx>
  static void UpdateMaterials(const auto& value, engine::Property property, const List<Vfx>& effects) {
    ForEachFade(effects, [&](VFXSyncFadeMaterial& fade) { fade.UpdateMaterials(value, property); });
  }
  // Calls UpdateKeyword() of all VFXSyncFadeMaterials in the list, and skips other effects.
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
