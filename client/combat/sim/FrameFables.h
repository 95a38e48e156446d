#pragma once

#include <cstdint>
#include <string>

#include "client/kernel/Cog.h"

namespace WylCombatSim {
struct SimContextKnob;
}

namespace WylApp {

// Queues compressed snapshots of the simulation for the battle logic.
class FrameFables : public WylCommon::Cog<FrameFables> {
 public:
  void QueueCompressedSnapshotToApplyToLogic(WylCombatSim::SimContextKnob& knob, std::uint32_t version,
                                             std::string packedSnapshot, std::int32_t frameNumber,
                                             std::int32_t sizeCompressed, std::int32_t sizeUncompressed,
                                             std::uint32_t crc, std::string encoding);
};

}  // namespace WylApp
