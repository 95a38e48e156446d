#pragma once

#include "client/kernel/Cog.h"

namespace WylCombatSim {
struct PendingFable;
struct SimContextKnob;
}  // namespace WylCombatSim

namespace WylApp {

// Queues compressed snapshots of the simulation for the battle logic.
class FrameFables : public WylCommon::Cog<FrameFables> {
 public:
  // One that is too large for the simulation is refused, and an earlier one stays.
  void QueueCompressedSnapshotToApplyToLogic(WylCombatSim::SimContextKnob& knob, WylCombatSim::PendingFable snapshot);
};

}  // namespace WylApp
