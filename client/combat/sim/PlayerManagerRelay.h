#pragma once

#include <cstdint>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/Cog.h"

namespace WylCombatSim {

// Tells the simulation when a human or the computer takes over a player, and points the battle's userData to the
// players' records of the frame on the screen.
class PlayerManagerRelay : public WylCommon::Cog<PlayerManagerRelay>, public IApplySimLogic {
 public:
  // Changes who controls a player from `frame` on. Returns immediately; the simulation's thread makes the change
  // between two steps.
  void ReplaceSimPlayer(const SimContextKnob& knob, std::int32_t playerIndex, UniqId teamHash, std::int32_t type,
                        std::int32_t frame);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void SimLogic_ApplyForeLogicSnapshot(SimContextKnob& knob, const SimLogicFrame& frame) override;

 private:
  class SimLogicThread* m_simLogicThread = nullptr;
};

}  // namespace WylCombatSim
