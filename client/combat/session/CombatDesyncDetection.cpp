#include "client/combat/session/CombatDesyncDetection.h"

namespace WylApp {

void CombatDesyncDetection::ReportSnapshotArrival(const WylCombatSim::SimContextKnob&, std::int32_t, std::int64_t,
                                                  std::int64_t) {
  pauseUntilNextSnapshot = false;
}

}  // namespace WylApp
