/*
 * Copies values from provider functions to an object's position or scale, or to a health bar and
 * its label. The setters store the provider and call OnLateUpdate themselves, so the first value
 * is in place before the next frame. With an empty provider the update does nothing, which leaves
 * the last value as it is.
 */
#include "client/ui/view/Updaters.h"

#include "engine/core/Format.h"
#include "engine/core/NotifyAll.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

namespace ReactiveViewLayer {

REGISTER_CLASS(GenericUpdater, engine::Component);
REGISTER_CLASS(PositionUpdater, engine::Component);
REGISTER_CLASS(ScaleUpdater, engine::Component);
REGISTER_CLASS(HealthUpdater, engine::Component);

void GenericUpdater::OnUpdate() { engine::NotifyAll("GenericUpdater.onUpdate", onUpdate); }

void GenericUpdater::OnLateUpdate() { engine::NotifyAll("GenericUpdater.onLateUpdate", onLateUpdate); }

void PositionUpdater::SetPositionProvider(Provider provider, PositionUpdaterOptions options) {
  positionProvider_ = std::move(provider);
  options_ = options;
  OnLateUpdate();
}

void PositionUpdater::OnLateUpdate() {
  if (!positionProvider_) return;
  engine::Vector3 position = positionProvider_();
  if (options_ == PositionUpdaterOptions::ForceZeroZ) position.z = 0;
  Owner().SetPosition(position);
  // Local z can be cleared only after the world position is set, because that changes it. Below an
  // unrotated, unscaled parent at z 7, a provided z of 3 gives a local z of -4, then 0, so the
  // object ends at world z 7.
  if (options_ == PositionUpdaterOptions::ForceZeroLocalZ) {
    const engine::Vector3& local = Owner().LocalPosition();
    Owner().SetLocalPosition({local.x, local.y, 0});
  }
}

void ScaleUpdater::SetScaleProvider(Provider provider) {
  scaleProvider_ = std::move(provider);
  OnLateUpdate();
}

void ScaleUpdater::OnLateUpdate() {
  if (scaleProvider_) Owner().SetLocalScale(scaleProvider_());
}

void HealthUpdater::SetHealthProvider(Provider provider, int maxHealth, toolkit::Sprite* progressBar,
                                      toolkit::Label* label) {
  healthProvider_ = std::move(provider);
  maxHealth_ = maxHealth;
  progressBar_ = progressBar;
  label_ = label;
  OnLateUpdate();
}

void HealthUpdater::OnLateUpdate() {
  if (!healthProvider_) return;
  const float health = healthProvider_();
  if (progressBar_) progressBar_->SetFillAmount(health / static_cast<float>(maxHealth_));
  // The # placeholder prints no digit for 0, hence the empty text; 49.5 is rounded to 50.
  if (label_) label_->SetText(engine::Format("{0:#.}", health));
}

}  // namespace ReactiveViewLayer
