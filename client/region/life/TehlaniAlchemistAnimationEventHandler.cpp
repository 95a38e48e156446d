/*
 * Starts and stops groups of particle effects and shows or hides the props in the hands. Starting
 * a group also notifies the listeners of its event. One flag gates both playing and stopping, so
 * the order of calls around it matters.
 */
#include "client/region/life/TehlaniAlchemistAnimationEventHandler.h"

#include "engine/core/NotifyAll.h"

REGISTER_CLASS(TehlaniAlchemistAnimationEventHandler, engine::Component);

void TehlaniAlchemistAnimationEventHandler::OnCreate() {
  StopAllVFX();
  HideHandObjects();
  for (const Effects* effects : {&SprinklersPS, &SparklersPS, &SplashersPS, &DrippersPS}) {
    for (std::size_t i = 0; i < effects->size(); ++i) {
      // Empty slots are only reported, by their index within the group; Start and Stop skip them.
      if ((*effects)[i]) continue;
      engine::log::Error(
          "TehlaniAlchemistAnimationEventHandler component has array that contains null references. You are either "
          "missing references or you created more array slots than you needed. Empty index={}",
          i);
    }
  }
}

void TehlaniAlchemistAnimationEventHandler::Show(const engine::Ref<engine::SceneObject>& prop, bool isShown) {
  if (prop) prop->SetActive(isShown);
}

void TehlaniAlchemistAnimationEventHandler::HideHandObjects() {
  HideJar();
  HideSpices();
}

void TehlaniAlchemistAnimationEventHandler::DisableVFX() {
  // Must come before the flag is cleared, because Stop does nothing while effects are disabled.
  StopAllVFX();
  m_vfxEnabled = false;
}

void TehlaniAlchemistAnimationEventHandler::StopAllVFX() {
  for (const Effects* effects : {&DrippersPS, &SparklersPS, &SprinklersPS, &SplashersPS}) Stop(*effects);
}

void TehlaniAlchemistAnimationEventHandler::Start(const Effects& effects, const Hux::Action<>& event) {
  for (const auto& effect : effects) {
    if (m_vfxEnabled && effect) effect->Play();
  }
  // Listeners are notified even if effects are disabled or the group is empty.
  engine::NotifyAll("an event of TehlaniAlchemistAnimationEventHandler", event);
}

void TehlaniAlchemistAnimationEventHandler::Stop(const Effects& effects) {
  for (const auto& effect : effects) {
    if (m_vfxEnabled && effect) effect->Stop();
  }
}
