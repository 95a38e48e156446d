#pragma once

#include <cstdint>

#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/Cog.h"

namespace WylCombatSim {

struct SimContextKnob;

// Hands the simulation a player's replacement between two of its steps, and the battle its players' records.
class PlayerManagerRelay : public WylCommon::Cog<PlayerManagerRelay> {
 public:
  void ReplaceSimPlayer(SimContextKnob& knob, std::int32_t playerIndex, UniqId teamHash, std::int32_t type,
                        std::int32_t frame);
};

}  // namespace WylCombatSim
