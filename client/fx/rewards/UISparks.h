#pragma once

#include <string_view>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/motion/Tweens.h"

// Makes parts of a screen flash and rotate, with random variations.
class UISparks : public engine::Component {
 public:
  std::vector<engine::Ref<toolkit::AlphaTween>> TweenAlphas;  // from invisible to visible
  std::vector<engine::Ref<toolkit::RotationTween>> TweenRotations;
  engine::Curve MainCurve = engine::Curve::Linear(0, 0, 1, 0);  // the curve of the flashes
  std::vector<engine::Curve> RandomFlashCurves;  // if there are any, each flash uses a random one instead
  float Scale = 1, ScaleVarianceMin = 0, ScaleVarianceMax = 0;

  void StartTweens(float duration, const engine::Curve* curveOverride = nullptr);
  void StopTweens();  // hides everything
  float GetRandomScale() const;
  // Draws an effect on top of the whole screen, and destroys it after `seconds`.
  static void DrawOnTopAndDestroyLater(engine::SceneObject& effect, float seconds);

  static void describe(auto& type) {
    Fields<&UISparks::TweenAlphas, &UISparks::TweenRotations, &UISparks::MainCurve, &UISparks::RandomFlashCurves,
           &UISparks::Scale, &UISparks::ScaleVarianceMin, &UISparks::ScaleVarianceMax>(type);
  }

 protected:
  void OnCreate() override { StopTweens(); }

  // Throws if there is no template at the address.
  static engine::SceneObject& LoadEffect(std::string_view path);

 private:
  std::vector<toolkit::Tween*> Tweens() const;  // alpha tweens first
};
