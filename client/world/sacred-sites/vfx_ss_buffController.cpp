/*
 * Fades a group of materials and one light when the buff is turned on or off. OnCreate collects
 * the materials and applies the initial state; later, SetGarrisonState either applies a state at
 * once or only sets the flag, whose change OnUpdate notices and animates. Objects and light fade
 * separately, each at its own speed.
 */
#include "client/world/sacred-sites/vfx_ss_buffController.h"

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"

REGISTER_CLASS(vfx_ss_buffController, engine::Component, "GarrisonBuff");

void vfx_ss_buffController::OnCreate() {
  for (const auto& object : BuffObject) {
    auto* renderer = object ? object->GetInChildren<engine::Renderer>(engine::Inactive::Included) : nullptr;
    engine::Material* material = renderer ? renderer->OwnMaterial() : nullptr;
    if (!material) continue;
    materials_.emplace_back(material);
    if (!IsKovant) continue;
    // Read once, so the materials don't follow if the owner moves or turns later.
    material->SetVector("_FadeCenter", {Owner().Position(), 0});
    material->SetVector("_FadeVector", {Owner().Forward(), 0});
  }
  auto* light = KovantLights ? KovantLights->Get<engine::Renderer>() : nullptr;
  if (light && light->OwnMaterial()) {
    light_ = light->OwnMaterial();
    // Saved before ShowLight first overwrites the color, as it is the bright end of each fade.
    lightTint_ = light_->GetColor("_ColorTint");
  }
  // Must precede the next call, which does nothing until this is set.
  isReady_ = true;
  SetGarrisonState(IsBuffing, /*isInstant=*/true);
  lightSeconds_ = 0;  // the light also fades in or out at the start
}

void vfx_ss_buffController::SetGarrisonState(bool isBuffing, bool isInstant) {
  if (!isReady_) return;
  IsBuffing = isBuffing;
  // Without `isInstant`, `wasBuffing_` keeps the old state, and OnUpdate starts the fades from
  // that difference.
  if (!isInstant) return;
  wasBuffing_ = isBuffing;
  lightSeconds_ = kNotFading;
  ShowObjects(isBuffing ? 1 : 0);
  ShowLight(1);
}

void vfx_ss_buffController::ShowObjects(float fraction) {
  visibleFraction_ = fraction;
  for (const auto& material : materials_) material->SetFloat("_FadeAmount", fraction);
}

void vfx_ss_buffController::ShowLight(float fraction) {
  constexpr engine::Color kBlack{0, 0, 0, 1};
  // At a fraction of 0.25 the light has a quarter of its tint when turning on, and three quarters
  // when turning off.
  if (light_) light_->SetColor("_ColorTint", engine::Lerp(kBlack, lightTint_, IsBuffing ? fraction : 1 - fraction));
}

void vfx_ss_buffController::OnUpdate() {
  const bool turns = std::exchange(wasBuffing_, IsBuffing) != IsBuffing;  // the fades begin with the next frame
  const float step = TransitionSpeed * engine::time::FrameTime();
  const float fraction = engine::Clamp01(visibleFraction_ + (IsBuffing ? step : -step));
  // At either end the clamped value no longer changes, so the materials aren't written again.
  if (!turns && fraction != visibleFraction_) ShowObjects(fraction);
  if (lightSeconds_ == kNotFading) {
    if (turns) lightSeconds_ = 0;
    return;
  }
  lightSeconds_ += engine::time::FrameTime();
  // The limit of 1 makes the last step land exactly on the final color, even if the frame
  // overshoots the fade time.
  ShowLight(std::min(lightSeconds_ / KovantLightFadeTime, 1.0f));
  if (lightSeconds_ >= KovantLightFadeTime) lightSeconds_ = kNotFading;
}
