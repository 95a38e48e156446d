#pragma once

#include "client/kernel/Cog.h"

namespace WylCombatSim {
struct PendingFable;
struct SimContextKnob;
}  // namespace WylCombatSim

namespace WylApp {

// Queues compressed snapshots of a battle, which the simulation's thread loads.
class FrameFables : public WylCommon::Cog<FrameFables> {
 public:
  // Rejects a snapshot that is too large for the simulation; an earlier one stays queued.
  void QueueCompressedSnapshotToApplyToLogic(WylCombatSim::SimContextKnob& knob, WylCombatSim::PendingFable snapshot);
};

}  // namespace WylApp
