#include "client/combat/sim/PlayerManagerRelay.h"

namespace WylCombatSim {

void PlayerManagerRelay::ReplaceSimPlayer(SimContextKnob&, std::int32_t, UniqId, std::int32_t, std::int32_t) {}

}  // namespace WylCombatSim
