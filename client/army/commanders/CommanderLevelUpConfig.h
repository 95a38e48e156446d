#pragma once

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

// How a commander's new level is celebrated. Times are in seconds, distances in units of the user interface.
class CommanderLevelUpConfig : public engine::Asset {
 public:
  float statTickDelay = 0.1f, statTickDur = 0.5f;  // for stats that count up
  int statDebugDelta = 1000;
  float beatSwoosh = 0.5f, beatPop = 0.5f, beatDownSwoosh = 0.5f, beatTrickle = 0.5f;  // phase durations, in order
  float trickleFlashAlpha = 1, trickleFadeDur = 0.5f, trickleDelay = 0.2f;             // flash of the rows, one by one
  engine::Curve spendPulseCurve = engine::Curve::Linear(0, 0, 1, 0);
  float spendPulseDur = 0.5f, spendPulseAlpha = 0.1f;
  float sideSpendPulseTravel = 300, sideSpendPulseTravelDur = 0.5f;
  engine::Curve sideSpendPulseMotionCurve = engine::Curve::Linear(0, 0, 1, 1);
  float dooberSpreadX = 20, dooberSpreadY = 5, dooberScale = 0.7f;  // for the chips that fly to the level
  float statPopScale = 2.5f, statPopDur = 0.6f;

  // Delay from the start of the celebration until the values begin to count up.
  float CountDelay() const { return beatPop + beatSwoosh + beatDownSwoosh; }

  static void describe(auto& type) {
    using Self = CommanderLevelUpConfig;
    Fields<&Self::statTickDelay, &Self::statTickDur, &Self::statDebugDelta, &Self::beatSwoosh, &Self::beatPop,
           &Self::beatDownSwoosh, &Self::beatTrickle, &Self::trickleFlashAlpha, &Self::trickleFadeDur,
           &Self::trickleDelay, &Self::spendPulseCurve, &Self::spendPulseDur, &Self::spendPulseAlpha,
           &Self::sideSpendPulseTravel, &Self::sideSpendPulseTravelDur, &Self::sideSpendPulseMotionCurve,
           &Self::dooberSpreadX, &Self::dooberSpreadY, &Self::dooberScale, &Self::statPopScale, &Self::statPopDur>(
        type);
  }
};
