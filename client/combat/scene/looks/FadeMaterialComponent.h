#pragma once

#include <optional>

#include "client/world/render/RenderHelpers.h"

// Dissolves its object in dots.
class FadeMaterialComponent : public engine::Component {
 public:
  void StartFade(float duration, float delay);  // seconds
  void Enable();                                // ready to dissolve, and whole
  void Disable();
  void Reset();  // and ends itself

 private:
  void OnUpdate() override;
  void Collect();
  void Show(bool isActive, float time);
  void SetShadows(engine::Renderer::Shadows shadows);

  std::optional<RenderHelpers::PropertyCollection> m_propertyCollection;
  float m_timeElapsed = 0, m_fadeDelay = 0;
  float m_fadeDuration = 0;  // 0: it rests
};
