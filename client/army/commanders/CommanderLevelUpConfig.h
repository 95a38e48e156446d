#pragma once

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

// How a commander's new level is celebrated. Times are in seconds, distances in units of the user interface.
class CommanderLevelUpConfig : public engine::Asset {
 public:
  float statTickDelay = 0.1f, statTickDur = 0.5f;  // of values that count up
  int statDebugDelta = 1000;
  float beatSwoosh = 0.5f, beatPop = 0.5f, beatDownSwoosh = 0.5f, beatTrickle = 0.5f;  // one after the other
  float trickleFlashAlpha = 1, trickleFadeDur = 0.5f, trickleDelay = 0.2f;             // of the rows, one by one
  engine::Curve spendPulseCurve = engine::Curve::Linear(0, 0, 1, 0);
  float spendPulseDur = 0.5f, spendPulseAlpha = 0.1f;
  float sideSpendPulseTravel = 300, sideSpendPulseTravelDur = 0.5f;
  engine::Curve sideSpendPulseMotionCurve = engine::Curve::Linear(0, 0, 1, 1);
  float dooberSpreadX = 20, dooberSpreadY = 5, dooberScale = 0.7f;  // of what flies to the level
  float statPopScale = 2.5f, statPopDur = 0.6f;

  // How long after the start values begin to count.
  float CountDelay() const { return beatPop + beatSwoosh + beatDownSwoosh; }

  static void describe(auto& type) {
    using Self = CommanderLevelUpConfig;
    type.field("statTickDelay", &Self::statTickDelay);
    type.field("statTickDur", &Self::statTickDur);
    type.field("statDebugDelta", &Self::statDebugDelta);
    type.field("beatSwoosh", &Self::beatSwoosh);
    type.field("beatPop", &Self::beatPop);
    type.field("beatDownSwoosh", &Self::beatDownSwoosh);
    type.field("beatTrickle", &Self::beatTrickle);
    type.field("trickleFlashAlpha", &Self::trickleFlashAlpha);
    type.field("trickleFadeDur", &Self::trickleFadeDur);
    type.field("trickleDelay", &Self::trickleDelay);
    type.field("spendPulseCurve", &Self::spendPulseCurve);
    type.field("spendPulseDur", &Self::spendPulseDur);
    type.field("spendPulseAlpha", &Self::spendPulseAlpha);
    type.field("sideSpendPulseTravel", &Self::sideSpendPulseTravel);
    type.field("sideSpendPulseTravelDur", &Self::sideSpendPulseTravelDur);
    type.field("sideSpendPulseMotionCurve", &Self::sideSpendPulseMotionCurve);
    type.field("dooberSpreadX", &Self::dooberSpreadX);
    type.field("dooberSpreadY", &Self::dooberSpreadY);
    type.field("dooberScale", &Self::dooberScale);
    type.field("statPopScale", &Self::statPopScale);
    type.field("statPopDur", &Self::statPopDur);
  }
};
