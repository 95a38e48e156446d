/*
 * Fades objects by changing the tint of their materials over time. FadeController handles all
 * tintable materials below its object, and can fade in, fade out, or do one after the other. The
 * TintFade classes handle the first material of a single renderer: FadeOut starts whenever it is
 * enabled, while FadeOutAndDestroy waits for Die and then also removes the object. Tints are read
 * once at the start, so nothing else should be fading the material at that moment.
 */
#include "client/combat/scene/looks/Fades.h"

#include <algorithm>

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::Color;
using engine::Renderer;
using engine::time::FrameTime;

REGISTER_CLASS(FadeController, engine::Component);
REGISTER_CLASS(TintFade, engine::Component);
REGISTER_CLASS(FadeOut, TintFade);
REGISTER_CLASS(FadeOutAndDestroy, TintFade);

static const int kColorTint = engine::Property("_ColorTint").Id();

// ---- FadeController

void FadeController::OnStart() {
  std::vector<Renderer*> renderers;
  Owner().GetAllInChildren(renderers, engine::Inactive::Included);
  for (Renderer* renderer : renderers) {
    for (const auto& material : renderer->OwnMaterials()) {
      // Keeps the original tint beside the material, because later tints are computed from it and
      // not from the last faded value.
      if (material && material->Has(kColorTint)) m_materials.push_back({material, material->GetColor(kColorTint)});
    }
  }
  // Must follow the loop, since Init makes the collected materials transparent.
  Init();
}

void FadeController::Init() {
  m_fadeIn = true;
  m_elapsedTime = 0;
  SetTransparency(0);
  if (m_autoFadeIn) {
    m_fadeTime = m_fadeInTime;
  } else {
    // Without an automatic fade-in, the object stays faded out and the component rests until
    // StartFade enables it.
    SetEnabled(false);
  }
}

void FadeController::OnEnable() {
  if (!m_autoFadeIn || m_fadeInTime <= 0) return;
  SetTransparency(0);
  StartFade(true);
}

void FadeController::StartFade(bool fadeIn) {
  if (!fadeIn && m_detachOnFadeOut) {  // must come first: the new parent may enable this component, which fades it in
    auto* entities = WylGameplay::SimEntityManager::GetInstance();
    engine::SceneObject* root = entities ? entities->FreeEntityRoot() : nullptr;
    if (root) Owner().SetParent(root);
    // Destruction is timed to the end of the fade. Without a root to move to, the object goes at
    // once, with no fade.
    engine::Destroy(&Owner(), root ? m_fadeOutTime : 0);
  }
  m_elapsedTime = 0;
  m_fadeIn = fadeIn;
  m_fadeTime = fadeIn ? m_fadeInTime : m_fadeOutTime;
  if (!IsEnabled()) SetEnabled(true);
}

void FadeController::OnUpdate() {
  m_elapsedTime += FrameTime();
  if (m_elapsedTime < m_fadeTime) {
    const float progress = m_elapsedTime / m_fadeTime;
    SetTransparency(m_fadeIn ? progress : 1 - progress);
  } else if (m_autoFadeOut) {
    // Fades out directly after the fade-in. With 1 second in and 2 seconds out, the result is 0.5
    // after two seconds and 0 after three.
    SetTransparency(m_fadeOutTime > 0 ? 1 - engine::Clamp01((m_elapsedTime - m_fadeInTime) / m_fadeOutTime) : 0);
  } else if (m_fadeTime > 0) {
    SetTransparency(m_fadeIn ? 1 : 0);
    // Marks the fade as finished, so the final value is written only once.
    m_fadeTime = 0;
  }
}

void FadeController::SetTransparency(float percent) {
  for (const Tinted& tinted : m_materials) {
    if (!tinted.material) continue;
    // At 0.25, a tint of (0.8, 0.4, 0.2, 1) becomes (0.2, 0.1, 0.05, 1). With alpha fading, it
    // becomes (0.8, 0.4, 0.2, 0.25) instead.
    Color color = engine::Lerp(Color{0, 0, 0, 1}, tinted.color, percent);
    if (m_useAlphaFade) color = {tinted.color.r, tinted.color.g, tinted.color.b, percent};
    tinted.material->SetColor(kColorTint, color);
  }
}

// ---- Fading a single renderer

void TintFade::OnStart() {
  m_timeout = Timeout;
  m_renderer = Owner().GetInChildren<Renderer>();
  if (m_renderer && !m_renderer->OwnMaterials().empty()) {
    m_color = m_renderer->OwnMaterials().front()->GetColor(kColorTint);
  }
}

void TintFade::Show(const Color& color) {
  // The renderer or its materials may be missing, in which case nothing is shown and no error is
  // raised.
  if (m_renderer && !m_renderer->OwnMaterials().empty()) {
    m_renderer->OwnMaterials().front()->SetColor(kColorTint, color);
  }
}

void FadeOut::OnUpdate() {
  m_timeout -= FrameTime();
  // The alpha falls linearly: with a Timeout of 0.5 and 0.1 seconds left, it is 0.2. A Timeout of
  // 0 hides the renderer in the first update.
  Show({m_color.r, m_color.g, m_color.b, Timeout > 0 ? std::max(m_timeout, 0.0f) / Timeout : 0});
}

void FadeOutAndDestroy::OnStart() {
  TintFade::OnStart();
  if (m_renderer) return;
  const Entity* entity = Owner().GetInParents<Entity>();
  engine::log::Error("FadeOutAndDestroy on object with no renderer. go={} entity={}", ObjectName(),
                     entity && entity->Config() ? entity->Config()->id : "?");
}

void FadeOutAndDestroy::Die(float delay) {
  // Without a renderer there is nothing to see, so the delay is skipped and the object is
  // destroyed immediately.
  if (delay <= 0 || !Owner().GetInChildren<Renderer>()) return Fadeout();
  StartRoutine([this, delay]() -> engine::Routine {
    co_await engine::Seconds(delay);
    Fadeout();
  });
}

void FadeOutAndDestroy::Fadeout() {
  m_isDying = true;
  // Uses the same Timeout as the countdown in OnUpdate, which starts only now that m_isDying is
  // set, so the object goes as its tint runs out.
  engine::Destroy(&Owner(), Owner().GetInChildren<Renderer>() ? Timeout : 0);
}

void FadeOutAndDestroy::OnUpdate() {
  if (!m_isDying) return;
  m_timeout -= FrameTime();
  const float timeLeftFraction = Timeout > 0 ? std::max(m_timeout, 0.0f) / Timeout : 0;
  if (Additive) {
    m_color = {m_color.r * timeLeftFraction, m_color.g * timeLeftFraction, m_color.b * timeLeftFraction,
               m_color.a * timeLeftFraction};
  } else {
    m_color.a = timeLeftFraction;
  }
  Show(m_color);
}
