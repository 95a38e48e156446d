/*
 * Dissolves an object by switching on a stipple keyword in its materials and feeding them a
 * progress value. StartFade collects the renderers and sets the timing, OnUpdate turns elapsed
 * time into progress, and Show writes it to each renderer. Enable, Disable and Reset call Show
 * directly, without any timing of their own.
 */
#include "client/combat/scene/looks/FadeMaterialComponent.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::Material;
using engine::Property;

REGISTER_CLASS(FadeMaterialComponent, engine::Component);

static const int kStippled = Property("_enable_stipple").Id(), kStippleTime = Property("StippleTime").Id(),
                 kStippleKeyword = Property("ENABLE_STIPPLE").Id();

static bool CanDissolve(const Material& material) {
  const engine::Shader* shader = material.GetShader();
  return shader && shader->Name().starts_with("Quillwave/PBR_Building") && material.Has(kStippled);
}

void FadeMaterialComponent::Collect() {
  // Built on first use and then kept. Show dereferences it unchecked, so each caller has to
  // collect first or test for it.
  if (!m_propertyCollection) m_propertyCollection.emplace(Owner(), CanDissolve);
}

void FadeMaterialComponent::StartFade(float duration, float delay) {
  m_timeElapsed = 0;
  m_fadeDuration = duration;
  m_fadeDelay = delay;
  Collect();
  // Shadows go at once, even if the dissolving itself still waits for the delay.
  for (const auto& shadow : m_propertyCollection->m_shadowDecalRenderers) {
    if (shadow) shadow->SetEnabled(false);
  }
  SetShadows(engine::Renderer::Shadows::Off);
}

// What has dissolved stays so.
void FadeMaterialComponent::OnUpdate() {
  // A duration of 0 means that no fade is running, and this check also keeps the division below
  // valid.
  if (m_fadeDuration <= 0) return;
  m_timeElapsed += engine::time::FrameTime();
  // Negative during the delay. With a duration of 2 and a delay of 1, progress is 0.5 after two
  // seconds and 1 after three.
  const float time = m_timeElapsed - m_fadeDelay;
  if (time <= 0) return;
  Show(true, std::min(time / m_fadeDuration, 1.0f));
  // Set only after the last Show, so that the final state with progress 1 is written before the
  // updates rest.
  if (time >= m_fadeDuration) m_fadeDuration = 0;
}

void FadeMaterialComponent::Show(bool isActive, float time) {
  for (auto& [renderer, entry] : m_propertyCollection->m_propertyBlocks) {
    for (const auto& material : entry.originalMaterials) {
      // Skips materials whose keyword is already right; while dissolving, this runs in every frame
      // but switches keywords only when needed.
      if (!material || material->IsKeywordEnabled(kStippleKeyword) == isActive) continue;
      if (isActive) {
        material->EnableKeyword(kStippleKeyword);
      } else {
        material->DisableKeyword(kStippleKeyword);
      }
    }
    entry.RefreshPropertyBlock();
    entry.propertyBlock.SetFloat(kStippled, isActive ? 1 : 0);
    entry.propertyBlock.SetFloat(kStippleTime, time);
    entry.PushChanges();
  }
}

void FadeMaterialComponent::Enable() {
  Collect();
  Show(true, 0);
}

void FadeMaterialComponent::Disable() {
  if (!m_propertyCollection) return;  // it has never dissolved
  Show(false, 0);
  SetShadows(engine::Renderer::Shadows::On);
}

void FadeMaterialComponent::SetShadows(engine::Renderer::Shadows shadows) {
  std::vector<engine::Renderer*> renderers;
  Owner().GetAllInChildren(renderers, true);
  // Covers the renderers found below the object, not just those whose materials can dissolve.
  for (engine::Renderer* renderer : renderers) renderer->castShadows = shadows;
}

void FadeMaterialComponent::Reset() {
  if (m_propertyCollection) Show(false, -1);
  // Destroys only this component; the object itself stays.
  engine::Destroy(this);
}
