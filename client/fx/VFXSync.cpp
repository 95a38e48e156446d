/*
 * Changes fades, tints, sizes, particle rates and mesh visibility, mostly in step with a
 * normalized time passed to Sync. Apart from VFXSyncScalar, which scales its own object, the
 * components gather their targets once, in OnCreate or OnStart, along with the original values
 * they need later. Renderers added afterwards are therefore not affected, and those destroyed in
 * the meantime are skipped.
 */
#include "client/fx/VFXSync.h"

#include <algorithm>

#include "client/fx/VFXManager.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace VFXSync {

using engine::Material;
using engine::Property;
using engine::Ref;
using engine::Renderer;

REGISTER_CLASS(VFXSyncFadeMaterial, engine::Component);
REGISTER_CLASS(VFXSyncTint, engine::Component);
REGISTER_CLASS(VFXSyncScalar, engine::Component);
REGISTER_CLASS(VFXSyncParticle, engine::Component);
REGISTER_CLASS(VFXSyncMeshRender, engine::Component);

namespace {

// Without includeChildren the list holds one renderer at most. Its references become empty when a
// renderer is destroyed, which the loops over them check.
std::vector<Ref<Renderer>> RenderersOf(const engine::SceneObject& object, bool includeChildren) {
  std::vector<Renderer*> found;
  if (includeChildren) {
    object.GetAllInChildren(found);
  } else if (Renderer* renderer = object.Get<Renderer>()) {
    found.push_back(renderer);
  }
  return {found.begin(), found.end()};
}

// Maps the span from the curve's first to its last key onto 0 to 1: with keys from 0 to 2, time 1
// gives 0.5. A curve without length returns the time unchanged, which avoids a division by zero.
float NormalizedCurveTime(const engine::Curve& curve, float time) {
  const float length = curve.LastTime() - curve.FirstTime();
  return length > 0 ? (time - curve.FirstTime()) / length : time;
}

// Blends by alpha: at 0.25 a pixel takes a quarter of the material's color and three quarters of
// what lies behind it. Depth writing is off so that the surface does not hide what is drawn later.
void MakeTransparent(Material& material) {
  constexpr int kSourceAlpha = 5, kOneMinusSourceAlpha = 10, kAfterOpaque = 3000;
  material.SetOverrideTag("RenderType", "Transparent");
  material.SetInt("_SrcBlend", kSourceAlpha);
  material.SetInt("_DstBlend", kOneMinusSourceAlpha);
  material.SetInt("_ZWrite", 0);
  material.DisableKeyword("_ALPHATEST_ON");
  material.EnableKeyword("_ALPHABLEND_ON");
  material.DisableKeyword("_ALPHAPREMULTIPLY_ON");
  material.SetRenderQueue(kAfterOpaque);
}

}  // namespace

// ---- Fades

void VFXSyncFadeMaterial::OnCreate() {
  // Filter counts only if AffectChildren is set. One matching part of the name is enough, and an
  // empty list accepts any renderer.
  const auto isWanted = [this](const std::string& name) {
    return !AffectChildren || Filter.empty() ||
           std::ranges::any_of(Filter, [&](const std::string& part) { return engine::ContainsText(name, part); });
  };
  for (const auto& renderer : RenderersOf(Owner(), AffectChildren)) {
    if (!isWanted(renderer->ObjectName())) continue;
    m_shadows.emplace_back(renderer, renderer->castShadows);
    for (const auto& material : renderer->OwnMaterials()) {
      if (!material) continue;
      // Both lists grow together, so that UpdateShader can find a material's queue by its index.
      m_materials.push_back(material);
      m_originalRenderQueues.push_back(material->RenderQueue());
    }
  }
}

void VFXSyncFadeMaterial::ForEachMaterial(const auto& change) const {
  for (const auto& material : m_materials) {
    if (material) change(*material);
  }
}

void VFXSyncFadeMaterial::Sync(float normalizedTime) {
  static const int kFadeAmount = Property("_FadeAmount").Id();
  const float amount = FadeCurve.At(normalizedTime);
  UpdateMaterials(amount, kFadeAmount);
  // From 0.5 up, a renderer gets back the shadow mode saved in OnCreate, so one that cast no
  // shadows before still casts none.
  for (const auto& [renderer, shadows] : m_shadows) {
    if (renderer) renderer->castShadows = amount < 0.5f ? Renderer::Shadows::Off : shadows;
  }
}

void VFXSyncFadeMaterial::UpdateMaterials(float value, Property property) {
  ForEachMaterial([&](Material& material) { material.SetFloat(property, value); });
}
void VFXSyncFadeMaterial::UpdateMaterials(const engine::Vector3& value, Property property) {
  ForEachMaterial([&](Material& material) { material.SetVector(property, {value, 0}); });
}
void VFXSyncFadeMaterial::UpdateMaterials(const engine::Color& value, Property property) {
  ForEachMaterial([&](Material& material) { material.SetColor(property, value); });
}
void VFXSyncFadeMaterial::UpdateMaterials(const Ref<engine::Texture>& value, Property property) {
  ForEachMaterial([&](Material& material) { material.SetTexture(property, value); });
}

void VFXSyncFadeMaterial::UpdateKeyword(Property keyword, bool enabled) {
  ForEachMaterial([&](Material& material) {
    if (enabled) {
      material.EnableKeyword(keyword);
    } else {
      material.DisableKeyword(keyword);
    }
  });
}

void VFXSyncFadeMaterial::UpdateShader(engine::Shader& shader) {
  for (std::size_t i = 0; i < m_materials.size(); ++i) {
    if (!m_materials[i] || m_materials[i]->GetShader() == &shader) continue;
    Material& material = *m_materials[i];
    // Read the blend mode before the shader changes, since the new one may lack this property.
    const bool isBlended = material.Has("_BlendMode") && material.GetInt("_BlendMode") != Opaque;
    material.SetShader(&shader);
    material.SetRenderQueue(m_originalRenderQueues[i]);
    material.SetColor("_FireColor", {0, 0, 0, 1});
    // Comes last because it replaces the queue restored above with 3000.
    if (isBlended) MakeTransparent(material);
  }
}

// ---- Tints

void VFXSyncTint::OnStart() {
  m_renderers = RenderersOf(Owner(), AffectChildren);
  Reset();
}

void VFXSyncTint::Reset() { ApplyTint(ColorCurve.At(0)); }
void VFXSyncTint::Sync(float normalizedTime) {
  ApplyTint(ColorCurve.At(NormalizedCurveTime(ColorCurve, normalizedTime)));
}

// A fraction of 0 gives StartColor, 1 gives EndColor, and 0.25 a color a quarter of the way
// between them.
void VFXSyncTint::ApplyTint(float fraction) {
  static const int kColorTint = Property("_ColorTint").Id();
  const engine::Color color = engine::Lerp(StartColor, EndColor, fraction);
  for (const auto& renderer : m_renderers) {
    Material* material = renderer ? renderer->OwnMaterial() : nullptr;
    if (material) material->SetColor(kColorTint, color);
  }
}

// ---- Sizes

void VFXSyncScalar::Reset() { Owner().SetLocalScale(engine::Vector3(ScaleCurve.At(0))); }

void VFXSyncScalar::Sync(float normalizedTime) {
  Owner().SetLocalScale(
      engine::Vector3(ScaleCurve.At(NormalizedCurveTime(ScaleCurve, normalizedTime)) * ScaleMultipler));
}

// ---- Particles

void VFXSyncParticle::OnStart() {
  m_particle = Owner().Get<engine::ParticleSystem>();
  if (!m_particle) return;
  // Sync starts from these base values each time; reading the current ones back would compound the
  // factors.
  m_baseRadius = m_particle->radius;
  m_baseEmissionRate = m_particle->rate;
  // Burst counts are scaled once, here, and lose their fraction: 5 with a multiplier of 0.5
  // becomes 2.
  for (auto& burst : m_particle->bursts) {
    burst.count = static_cast<int>(static_cast<float>(burst.count) * QualityMultiplier());
  }
  m_isEnabled = true;
}

float VFXSyncParticle::QualityMultiplier() const {
  switch (VFXManager::LOD()) {
    case VFXLOD::Medium: return MediumRateMultiplier;
    case VFXLOD::Low: return LowRateMultiplier;
    default: return 1;
  }
}

void VFXSyncParticle::Sync(float normalizedTime) {
  if (!m_isEnabled || !m_particle || !IsActiveAndEnabled()) return;
  // From the end time on, emission stops, and later calls return at the check above.
  m_isEnabled = normalizedTime < EmissionEndTime;
  if (!m_isEnabled) {
    m_particle->rate = 0;
    return;
  }
  // A base rate of 20, a multiplier of 0.5 and a radius of 2 give a rate of 20. With equal start
  // and end radii, the radius is left alone and the rate is 10.
  float rate = m_baseEmissionRate * QualityMultiplier();
  if (StartRadius != EndRadius) {
    const float radius = engine::Lerp(StartRadius, EndRadius, NormalizedCurveTime(RadiusCurve, normalizedTime));
    m_particle->radius = radius * m_baseRadius;
    rate *= std::max(radius, 0.f);  // keeps the density constant as the radius grows
  }
  m_particle->rate = rate;
}

// ---- Meshes

void VFXSyncMeshRender::OnStart() {
  m_renderers = RenderersOf(Owner(), AffectChildren);
  // Holds the opposite at first, so that Show does not return early and the renderers really take
  // on StartEnabled.
  m_isEnabled = !StartEnabled;
  Show(StartEnabled);
}

void VFXSyncMeshRender::Show(bool isShown) {
  if (isShown == m_isEnabled) return;
  m_isEnabled = isShown;
  for (const auto& renderer : m_renderers) {
    if (renderer) renderer->SetEnabled(isShown);
  }
}

}  // namespace VFXSync
