#pragma once

#include <cstdint>

#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/Cog.h"

namespace WylCombatSim {
struct SimContextKnob;
}

namespace WylApp {

// Tells the server now and then what the battlefield looks like here, so that it notices when two clients no longer
// fight the same battle. Main thread.
class CombatDesyncDetection : public WylCommon::Cog<CombatDesyncDetection> {
 public:
  static constexpr std::uint32_t FREQ_SendCombatantDsyncInfo_Mask = 63;  // every 64th frame

  void ReportSnapshotArrival(const WylCombatSim::SimContextKnob& knob, std::int32_t frameNumber,
                             std::int64_t sentMillis, std::int64_t receivedMillis);
  void PauseUntilNextSnapshot() { pauseUntilNextSnapshot = true; }

 private:
  bool pauseUntilNextSnapshot = false;
};

}  // namespace WylApp
