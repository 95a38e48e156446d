#include "client/combat/hud/deploy/Pip.h"

void Pip::ClearPipState() {}
void Pip::SetPipStateOn(const WylCombatSim::SimContextKnob&, bool, std::int32_t) {}
void Pip::UpdatePending() {}

REGISTER_CLASS(Pip, engine::Component);
