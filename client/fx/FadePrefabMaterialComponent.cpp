/*
 * Fades the renderers below an object by driving a stipple amount on their materials, where 0 is
 * fully shown and 1 fully faded. The first Start() or Enable() gathers the renderers, their shadow
 * settings and the materials that can stipple; OnUpdate() then moves the amount as time passes.
 * Fading out switches shadows off at once and holds the end state, while fading in ends in
 * Disable(), which brings shadows back and turns stippling off.
 */
#include "client/fx/FadePrefabMaterialComponent.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::Renderer;

REGISTER_CLASS(FadePrefabMaterialComponent, engine::Component);
REGISTER_CLASS(FadeMaterialComponent, FadePrefabMaterialComponent);

static const int kStippled = engine::Property("_enable_stipple").Id();
static const int kStippleTime = engine::Property("StippleTime").Id();
static const int kStippleKeyword = engine::Property("ENABLE_STIPPLE").Id();

void FadePrefabMaterialComponent::CollectRenderers() {
  // Gathers once per component: a second pass could record shadow settings that ShowShadows() had
  // already changed to Off. Renderers added to the object later are therefore not faded.
  if (std::exchange(m_isCollected, true)) return;
  std::vector<Renderer*> renderers;
  Owner().GetAllInChildren(renderers, engine::Inactive::Included);
  for (Renderer* renderer : renderers) {
    m_shadows.emplace_back(renderer, renderer->castShadows);
    if (renderer->castShadows == Renderer::Shadows::Only) continue;
    const engine::Material* firstMaterial = renderer->SharedMaterial();
    const engine::Shader* shader = firstMaterial ? firstMaterial->GetShader() : nullptr;
    if (shader && shader->Name().starts_with("Quillwave/ShadowDecal")) m_shadowDecals.emplace_back(renderer);
    const auto canDissolve = [](const auto& material) { return material && material->Has(kStippled); };
    if (std::ranges::none_of(renderer->SharedMaterials(), canDissolve)) continue;  // keeps its shared materials
    std::ranges::copy_if(renderer->OwnMaterials(), std::back_inserter(m_materials), canDissolve);
  }
}

void FadePrefabMaterialComponent::Start(bool isFadingOut, float duration, float delay) {
  CollectRenderers();
  m_fadeOut = isFadingOut;
  m_timeElapsed = 0;
  m_fadeDuration = duration;
  m_fadeDelay = delay;
  if (isFadingOut) ShowShadows(false);
}

void FadePrefabMaterialComponent::OnUpdate() {
  if (m_fadeDuration <= 0) return;
  m_timeElapsed += engine::time::FrameTime();
  // With a delay of 1 and a duration of 2, 2 seconds after Start() give (2 - 1) / 2 = 0.5. During
  // the delay the result is zero or less and the materials stay as they were.
  const float fraction = (m_timeElapsed - m_fadeDelay) / m_fadeDuration;
  if (fraction <= 0) return;
  // Zero marks the fade as finished, so later frames return at the top; this frame still applies
  // the final state.
  if (fraction >= 1) m_fadeDuration = 0;
  if (fraction >= 1 && !m_fadeOut) return Disable();
  SetFadedFraction(m_fadeOut ? std::min(fraction, 1.f) : 1 - fraction);
}

void FadePrefabMaterialComponent::SetFadedFraction(float fadedFraction) {
  for (const auto& material : m_materials) {
    if (!material) continue;
    material->EnableKeyword(kStippleKeyword);
    material->SetFloat(kStippled, 1);
    material->SetFloat(kStippleTime, fadedFraction);
  }
}

void FadePrefabMaterialComponent::ShowShadows(bool isShown) {
  for (const auto& [renderer, shadows] : m_shadows) {
    if (renderer) renderer->castShadows = isShown ? shadows : Renderer::Shadows::Off;
  }
  for (const auto& decal : m_shadowDecals) {
    if (decal) decal->SetEnabled(isShown);
  }
}

void FadePrefabMaterialComponent::Enable() {
  CollectRenderers();
  SetFadedFraction(0);
}

void FadePrefabMaterialComponent::Disable() {
  m_fadeDuration = 0;
  if (!m_isCollected) return;  // nothing to restore
  // Must come before the loop, because SetFadedFraction() switches the keyword and the stipple
  // flag on.
  SetFadedFraction(0);
  for (const auto& material : m_materials) {
    if (!material) continue;
    material->DisableKeyword(kStippleKeyword);
    material->SetFloat(kStippled, 0);
  }
  ShowShadows(true);
}

void FadePrefabMaterialComponent::Reset() {
  Disable();
  engine::Destroy(this);
}

// ---- FadeMaterialComponent

void FadeMaterialComponent::StartFade(float duration, float delay) {
  StartFadeOut(duration, delay);
  for (const auto& decal : m_shadowDecals) {
    if (!decal) engine::log::Info("FadeMaterialComponent StartFade renderer == null");
  }
}

void FadeMaterialComponent::Reset() {
  Disable();
  for (const auto& [renderer, shadows] : m_shadows) {
    if (!renderer) engine::log::Info("FadeMaterialComponent Reset renderer == null");
  }
  for (const auto& material : m_materials) {
    // Disable() has just left this at 0, so -1 has to be written after it.
    if (material) material->SetFloat(kStippleTime, -1);
  }
  engine::Destroy(this);
}
