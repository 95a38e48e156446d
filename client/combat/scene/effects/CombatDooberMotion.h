#pragma once

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

// How a fallen tower's star flies to the score.
struct CombatDooberMotionConfig : engine::Asset {
  using Curve = engine::Curve;

  float FlightDuration = 1;  // seconds
  float DeathDelay = 4;      // seconds in which the trail fades before the star is removed
  float xAmplitude = 0, yAmplitude = 0, zAmplitude = 0;
  Curve CombatDooberSpeedCurve = Curve::Linear(0, 0, 1, 1);  // fraction of the path covered, over time
  // Offsets from the straight path, over the fraction of the path covered.
  Curve CombatDooberYModifier = Curve::Constant(0);
  Curve CombatDooberXModifier = Curve::Constant(0);
  Curve CombatDooberZModifier = Curve::Constant(0);

  static void describe(auto& type) {
    using Self = CombatDooberMotionConfig;
    Fields<&Self::FlightDuration, &Self::DeathDelay, &Self::xAmplitude, &Self::yAmplitude, &Self::zAmplitude,
           &Self::CombatDooberSpeedCurve, &Self::CombatDooberYModifier, &Self::CombatDooberXModifier,
           &Self::CombatDooberZModifier>(type);
  }
};

// Moves its object as CombatDooberMotionConfig describes.
class CombatDooberMotion : public engine::Component {
 public:
  // `dir`: 1 or -1, the side to which the path curves.
  void Initialize(const engine::Vector3& sp, const engine::Vector3& ep, float duration, float dir);

 protected:
  void OnUpdate() override;

 private:
  engine::Vector3 startPos{0}, endPos{0};
  float m_duration = 0;     // seconds left
  float m_durationMax = 0;  // seconds of the whole flight
  float dir = 1;
};
