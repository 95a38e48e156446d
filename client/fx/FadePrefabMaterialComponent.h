#pragma once

#include <utility>
#include <vector>

#include "engine/render/Renderer.h"

// Fades its object out or in with a stipple pattern. Only affects materials that have "_enable_stipple".
class FadePrefabMaterialComponent : public engine::Component {
 public:
  // Times are in seconds. After fading out, the object stays hidden.
  void StartFadeOut(float duration, float delay) { Start(/*isFadingOut=*/true, duration, delay); }
  void StartFadeIn(float duration, float delay) { Start(/*isFadingOut=*/false, duration, delay); }
  void Enable();   // shows the object fully, with stippling on, ready to fade
  void Disable();  // shows the object fully, without the cost of stippling
  void Reset();    // calls Disable() and destroys this component

 protected:
  std::vector<engine::Held<engine::Material>> m_materials;
  std::vector<std::pair<engine::Ref<engine::Renderer>, engine::Renderer::Shadows>> m_shadows;  // original settings
  std::vector<engine::Ref<engine::Renderer>> m_shadowDecals;  // shadows painted on the ground

 private:
  void OnUpdate() override;
  void Start(bool isFadingOut, float duration, float delay);
  void CollectRenderers();
  void SetFadedFraction(float fadedFraction);
  void ShowShadows(bool isShown);

  bool m_isCollected = false, m_fadeOut = false;
  float m_timeElapsed = 0, m_fadeDelay = 0;
  float m_fadeDuration = 0;  // 0: not fading
};

// Fades out a unit or commander with a stipple pattern.
class FadeMaterialComponent : public FadePrefabMaterialComponent {
 public:
  void StartFade(float duration, float delay);
  void Reset();
};
