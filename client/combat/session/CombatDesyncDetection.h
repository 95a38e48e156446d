#pragma once

#include <cstdint>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/kernel/Cog.h"

namespace WylApp {

// Tells the server now and then what the battlefield looks like here, so that it notices when two clients no longer
// fight the same battle. Main thread.
class CombatDesyncDetection : public WylCommon::Cog<CombatDesyncDetection>, public IApplySimLogic {
 public:
  static constexpr std::uint32_t FREQ_SendCombatantDsyncInfo_Mask = 63;  // every 64th frame

  void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                       const WylCombatSim::SimLogicFrame& frame) override;
  void ReportSnapshotArrival(WylCombatSim::SimContextKnob& knob, std::int32_t frameNumber, std::int64_t sentMillis,
                             std::int64_t receivedMillis);
  void PauseUntilNextSnapshot() { pauseUntilNextSnapshot = true; }
  // The simulation has somebody else's command for that frame. Frames that lie ready may lack it, and are not reported.
  void NoticeCommand(const WylCombatSim::SimContextKnob& knob, std::int32_t frameNumber);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;

 private:
  bool pauseUntilNextSnapshot = false;
  Wyl::CCDT::SimContextId battle_;  // whose frames before `firstWhole_` may lack a command
  std::int32_t firstWhole_ = 0;
};

}  // namespace WylApp
