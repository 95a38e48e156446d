#pragma once

#include <utility>
#include <vector>

#include "engine/render/Renderer.h"

// Dissolves its object in dots, or brings it back. Only materials that have "_enable_stipple" can do so.
class FadePrefabMaterialComponent : public engine::Component {
 public:
  void StartFadeOut(float duration, float delay) { Start(true, duration, delay); }  // seconds. It stays dissolved
  void StartFadeIn(float duration, float delay) { Start(false, duration, delay); }
  void Enable();   // ready to dissolve, and whole
  void Disable();  // whole, and as cheap as before
  void Reset();    // the same, and ends itself

 private:
  void OnUpdate() override;
  void Start(bool isFadingOut, float duration, float delay);
  void Collect();
  void Show(float gone);
  void ShowShadows(bool isShown);

  std::vector<engine::Held<engine::Material>> m_materials;
  std::vector<std::pair<engine::Ref<engine::Renderer>, engine::Renderer::Shadows>> m_shadows;  // as it throws them
  std::vector<engine::Ref<engine::Renderer>> m_shadowDecals;                                   // painted on the ground
  bool m_isCollected = false, m_fadeOut = false;
  float m_timeElapsed = 0, m_fadeDelay = 0;
  float m_fadeDuration = 0;  // 0: it rests
};
