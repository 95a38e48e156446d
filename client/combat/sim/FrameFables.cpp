#include "client/combat/sim/FrameFables.h"

namespace WylApp {

void FrameFables::QueueCompressedSnapshotToApplyToLogic(WylCombatSim::SimContextKnob&, std::uint32_t, std::string,
                                                        std::int32_t, std::int32_t, std::int32_t, std::uint32_t,
                                                        std::string) {}

}  // namespace WylApp
