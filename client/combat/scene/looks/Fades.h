#pragma once

#include <vector>

#include "engine/render/Renderer.h"

// Fades everything below its object in and out, by tinting the materials.
class FadeController : public engine::Component {
 public:
  float m_fadeInTime = 1, m_fadeOutTime = 1;  // seconds
  bool m_autoFadeIn = true, m_autoFadeOut = false;
  bool m_detachOnFadeOut = false;  // when fading out, leaves the parent and is destroyed at the end
  bool m_useAlphaFade = false;     // false: fades to black

  void Init();
  void StartFade(bool fadeIn);
  void SetTransparency(float percent);  // 1: fully visible

  static void describe(auto& type) {
    Fields<&FadeController::m_fadeInTime, &FadeController::m_fadeOutTime, &FadeController::m_autoFadeIn,
           &FadeController::m_autoFadeOut, &FadeController::m_detachOnFadeOut, &FadeController::m_useAlphaFade>(type);
  }

 protected:
  void OnEnable() override;
  void OnStart() override;

 private:
  struct Tinted {
    engine::Held<engine::Material> material;
    engine::Color color;  // the original color
  };
  void OnUpdate() override;

  std::vector<Tinted> m_materials;
  float m_elapsedTime = 0, m_fadeTime = 0;
  bool m_fadeIn = true;
};

// Fades the tint of the first renderer below its object.
class TintFade : public engine::Component {
 public:
  float Timeout = 0.5f;  // seconds

  static void describe(auto& type) { Fields<&TintFade::Timeout>(type); }

 protected:
  void OnStart() override;
  void Show(const engine::Color& color);

  engine::Ref<engine::Renderer> m_renderer;
  engine::Color m_color;
  float m_timeout = 0;  // seconds left
};

class FadeOut : public TintFade {
 protected:
  void OnEnable() override { m_timeout = Timeout; }

 private:
  void OnUpdate() override;
};

// Fades out and destroys its object after the message "Die" was sent to it.
class FadeOutAndDestroy : public TintFade {
 public:
  bool Additive = false;  // fades the whole color, not only its alpha

  void Die(float delay);

  static void describe(auto& type) {
    Fields<&FadeOutAndDestroy::Additive>(type);
    type.method("Die", &FadeOutAndDestroy::Die);
  }

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;
  void Fadeout();

  bool m_isDying = false;
};
