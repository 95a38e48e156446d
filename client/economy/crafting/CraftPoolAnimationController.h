#pragma once

#include "client/fx/PerlinAnimateMesh.h"
#include "engine/anim/Curve.h"
#include "engine/render/Renderer.h"

// The water of a crafting pool: calm when idle, with higher waves while something is being made.
class CraftPoolAnimationController : public engine::Component {
 public:
  using Color = engine::Color;
  struct Look {
    float cycle = 10, speed = 0.1f;  // parameters of the water shader
    float tile = 0.5f;               // texture scale of the normal map, around its center
    float perlinScale = 3.5f, waveSpeed = 1.1f, waveHeight = 0.04f;

    static void describe(auto& type) {
      Fields<&Look::cycle, &Look::speed, &Look::tile, &Look::perlinScale, &Look::waveSpeed, &Look::waveHeight>(type);
    }
  };
  struct Colors {
    Color water{130 / 255.f, 227 / 255.f, 1, 0.35f}, reflection{163 / 255.f, 163 / 255.f, 163 / 255.f, 0.5f};
  };

  engine::Ref<engine::Renderer> MeshRend;  // the water; PerlinMesh adds the waves
  engine::Ref<PerlinAnimateMesh> PerlinMesh;

  void SetModeCrafting() { SetMode(Mode::Crafting, Idle, Crafting); }
  void SetModeIdle() { SetMode(Mode::Idle, Crafting, Idle); }
  void SetCraftingProgress(float progress);  // from 0 (Idle) to 1 (Crafting)
  void TransitionColor(const Colors& colors);
  void TransitionToDefaultColor() { TransitionColor({}); }
  void CelebrateAnimation(const Colors& colors);  // flashes in these colors
  void SetCycle(float cycle);                     // keeps the phase, so that the waves do not jump

  static void describe(auto& type) {
    Fields<&CraftPoolAnimationController::MeshRend, &CraftPoolAnimationController::PerlinMesh,
           &CraftPoolAnimationController::AnimCurve, &CraftPoolAnimationController::TransitionDuration,
           &CraftPoolAnimationController::Crafting, &CraftPoolAnimationController::Idle>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  enum class Mode { Transitioning, Crafting, Idle };

  void SetMode(Mode mode, const Look& from, const Look& to);
  void Begin(const Look& from, const Look& to, Mode end);
  void Apply(const Look& look);
  void Apply(const Colors& colors);
  engine::Routine ChangeLook(Look from, Look to, Mode end);
  engine::Routine ChangeColors(Colors from, Colors to);
  engine::Routine Celebrate(Colors colors);

  engine::Curve AnimCurve = engine::Curve::Linear(0, 0, 1, 1);
  float TransitionDuration = 1;  // in seconds
  Look Crafting{.cycle = 5, .speed = 0.5f, .tile = 1, .perlinScale = 4, .waveSpeed = 3, .waveHeight = 0.1f}, Idle;
  Look m_look;
  Colors m_colors;
  float m_curTimeOffset = 0;
  Mode m_state = Mode::Idle;
};
