#pragma once

#include <atomic>
#include <cstdint>
#include <utility>

#include "client/combat/sim/KnobEpoch.h"
#include "client/combat/sim/SimContextKnob.h"
#include "engine/core/ScopedTimer.h"

// Two more ways to advance a battle's time, both by the device's clock. KnobEpoch never chooses them by itself.

namespace WylCombatSim {

class ModeOfBasis : public IEpochMode {
 public:
  explicit ModeOfBasis(KnobEpoch& epoch) : epoch(epoch) {}
  void MODE_Init() override { SetBasis(0); }
  void MODE_EngineUpdate(float) override {
    epoch.gameTimePerEngine = static_cast<float>(engine::SecondsNow() - startTime);
  }

 protected:
  void SetBasis(float gameTime) {
    startTime = engine::SecondsNow() - static_cast<double>(gameTime);
    epoch.gameTimePerEngine = gameTime;
  }
  void SetBasisFrame(int frame) { SetBasis(static_cast<float>(frame) * SimContextKnob::DFLT_TIMESTEP_SECS_PER_FRAME); }

 private:
  KnobEpoch& epoch;
  // Device time at which the battle's time was 0. The simulation's thread sets it, too.
  std::atomic<double> startTime = 0;
};

// Sets the battle's time from the first snapshot only.
class ModeFirstSnapBasis : public ModeOfBasis {
 public:
  using ModeOfBasis::ModeOfBasis;
  void MODE_ReceivedSnapshot(int logicFrame, std::int64_t) override {
    if (!std::exchange(hasSnapshot, true)) SetBasisFrame(logicFrame);
  }

 private:
  bool hasSnapshot = false;
};

// Sets the battle's time from each snapshot, both when it arrives and when the simulation loads it.
class ModeShiftingBasisSolo : public ModeOfBasis {
 public:
  using ModeOfBasis::ModeOfBasis;
  void MODE_ClientMayhemMoment() override { SetBasis(0); }
  void MODE_ReceivedSnapshot(int logicFrame, std::int64_t) override { SetBasisFrame(logicFrame); }
  bool MODE_AllowForwardLeapingPendingSnapshots() const override { return true; }
  void MODE_ExplicitEpochTime(float gameTime) override { SetBasis(gameTime); }
};

}  // namespace WylCombatSim
