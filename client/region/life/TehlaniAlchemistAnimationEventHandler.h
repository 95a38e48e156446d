/*
 * Maps parameterless events of animation clips to particle effects, props and actions. Each pair
 * of On and Off methods passes its group of effects to Start or Stop, which share the flag
 * m_vfxEnabled. An event that starts effects can also raise an action for other code, while an
 * event that stops them raises none.
 */
#pragma once

#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

// Sits next to an alchemist's animator and handles the events in the clips.
class TehlaniAlchemistAnimationEventHandler : public engine::Component {
 public:
  using Effects = std::vector<engine::Ref<engine::ParticleSystem>>;

  Effects SprinklersPS, SparklersPS, SplashersPS, DrippersPS;
  engine::Ref<engine::SceneObject> Spices, Jar;
  // Raised by SplashOn, DripperOn and SprinkleOn respectively. They are not among the described
  // fields below, unlike the effects and props.
  Hux::Action<> OnSplash, OnDrip, OnSprinkle;

  // ---- Called by clips
  void ShowSpices() { Show(Spices, /*isShown=*/true); }
  void HideSpices() { Show(Spices, /*isShown=*/false); }
  void ShowJar() { Show(Jar, /*isShown=*/true); }
  void HideJar() { Show(Jar, /*isShown=*/false); }
  void HideHandObjects();
  // Does not resume what DisableVFX stopped; a group plays again at its next On event.
  void EnableVFX() { m_vfxEnabled = true; }
  void DisableVFX();
  // Leaves the flag as it is, so the next On event can start effects again.
  void StopAllVFX();
  void DripperOn() { Start(DrippersPS, OnDrip); }
  void DripperOff() { Stop(DrippersPS); }
  // Sparklers have no action of their own, so an empty one is passed.
  void SparklerOn() { Start(SparklersPS, {}); }
  void SparklerOff() { Stop(SparklersPS); }
  void SplashOn() { Start(SplashersPS, OnSplash); }
  void SplashOff() { Stop(SplashersPS); }
  void SprinkleOn() { Start(SprinklersPS, OnSprinkle); }
  void SprinkleOff() { Stop(SprinklersPS); }
  void Yowser() { engine::log::Info("Yowser!"); }

  static void describe(auto& type) {
    using Handler = TehlaniAlchemistAnimationEventHandler;
    Fields<&Handler::SprinklersPS, &Handler::SparklersPS, &Handler::SplashersPS, &Handler::DrippersPS, &Handler::Spices,
           &Handler::Jar>(type);
    // Clips refer to the methods by these strings, so a renamed method must keep its string, or
    // the clips must change too.
    type.method("ShowSpices", &Handler::ShowSpices);
    type.method("HideSpices", &Handler::HideSpices);
    type.method("ShowJar", &Handler::ShowJar);
    type.method("HideJar", &Handler::HideJar);
    type.method("HideHandObjects", &Handler::HideHandObjects);
    type.method("EnableVFX", &Handler::EnableVFX);
    type.method("DisableVFX", &Handler::DisableVFX);
    type.method("StopAllVFX", &Handler::StopAllVFX);
    type.method("DripperOn", &Handler::DripperOn);
    type.method("DripperOff", &Handler::DripperOff);
    type.method("SparklerOn", &Handler::SparklerOn);
    type.method("SparklerOff", &Handler::SparklerOff);
    type.method("SplashOn", &Handler::SplashOn);
    type.method("SplashOff", &Handler::SplashOff);
    type.method("SprinkleOn", &Handler::SprinkleOn);
    type.method("SprinkleOff", &Handler::SprinkleOff);
    type.method("Yowser", &Handler::Yowser);
  }

 protected:
  void OnCreate() override;

 private:
  static void Show(const engine::Ref<engine::SceneObject>& prop, bool isShown);
  void Start(const Effects& effects, const Hux::Action<>& event);
  void Stop(const Effects& effects);

  bool m_vfxEnabled = true;
};
