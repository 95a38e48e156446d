#pragma once

#include <cstdint>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/kernel/Cog.h"

namespace WylApp {

// Regularly reports the state of the battlefield to the server, so that it notices when two clients are out of sync.
// Main thread.
class CombatDesyncDetection : public WylCommon::Cog<CombatDesyncDetection>, public IApplySimLogic {
 public:
  static constexpr std::uint32_t FREQ_SendCombatantDsyncInfo_Mask = 63;  // every 64th frame

  void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                       const WylCombatSim::SimLogicFrame& frame) override;
  void ReportSnapshotArrival(WylCombatSim::SimContextKnob& knob, std::int32_t frameNumber, std::int64_t sentMillis,
                             std::int64_t receivedMillis);
  void PauseUntilNextSnapshot() { pauseUntilNextSnapshot = true; }
  // Call when the simulation has received another player's command for a frame. Frames that are already computed may
  // lack the command, and are not reported.
  void NoticeCommand(const WylCombatSim::SimContextKnob& knob, std::int32_t frameNumber);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;

 private:
  bool pauseUntilNextSnapshot = false;
  Wyl::CCDT::SimContextId battle_;  // the battle whose frames before `firstCompleteFrame_` may lack a command
  std::int32_t firstCompleteFrame_ = 0;
};

}  // namespace WylApp
