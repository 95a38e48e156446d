#pragma once

#include <string>
#include <vector>

#include "client/rules/world/EntityData.h"
#include "engine/render/ParticleSystem.h"
#include "toolkit/motion/Tweens.h"

namespace WorldShared {
class ContinentContext;
}

// Motes of light that rise where something good has happened: a shield, a boost, somebody healed.
//
//   UIVFX_GlowmoteCelebration::SingleShot(*context, *army, "ui_boost");
class UIVFX_GlowmoteCelebration : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;

  // Plays once over the map. `audioOverride`: id of a sound in place of the usual one.
  static void SingleShot(const WorldShared::ContinentContext& context, const WorldShared::EntityData& entity,
                         const std::string& audioOverride = {});
  static void SingleShot(const HexPos& hex);
  static void SingleShot(const engine::Vector3& worldPosition, const std::string& audioOverride = {});
  // Plays once over a part of a screen, then removes itself.
  static SceneObject* Play(SceneObject& parent, const std::string& audioOverride = {});

  std::vector<engine::Ref<engine::ParticleSystem>> Particles;
  engine::Ref<SceneObject> VFXContainer;  // contains all visible parts
  float DisableDelay = 1;                 // seconds until VFXContainer is hidden
  engine::Ref<toolkit::AlphaTween> LenseFlairBloomTweenAlpha, LenseFlairColorTweenAlpha;
  engine::Ref<toolkit::ScaleTween> LenseFlairBloomTweenScale, LenseFlairColorTweenScale;
  engine::Ref<toolkit::RotationTween> LenseFlairBloomTweenRotation, LenseFlairColorTweenRotation;

  void Animate();  // restarts the animation

  static void describe(auto& type) {
    Fields<&UIVFX_GlowmoteCelebration::Particles, &UIVFX_GlowmoteCelebration::VFXContainer,
           &UIVFX_GlowmoteCelebration::DisableDelay, &UIVFX_GlowmoteCelebration::LenseFlairBloomTweenAlpha,
           &UIVFX_GlowmoteCelebration::LenseFlairBloomTweenScale,
           &UIVFX_GlowmoteCelebration::LenseFlairBloomTweenRotation,
           &UIVFX_GlowmoteCelebration::LenseFlairColorTweenAlpha, &UIVFX_GlowmoteCelebration::LenseFlairColorTweenScale,
           &UIVFX_GlowmoteCelebration::LenseFlairColorTweenRotation>(type);
    type.method("Animate", &UIVFX_GlowmoteCelebration::Animate);
  }

 protected:
  void OnCreate() override;

 private:
  static SceneObject& Begin(SceneObject& parent, SceneObject& prefab, const std::string& audioOverride, float seconds);
  engine::Routine AnimateCor();
};
