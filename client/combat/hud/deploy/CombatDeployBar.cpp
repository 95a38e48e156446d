#include "client/combat/hud/deploy/CombatDeployBar.h"

void CombatDeployBar::Open(std::shared_ptr<WylCombatSim::SimContextKnob>, std::int32_t, engine::Ref<engine::Camera>) {}
bool CombatDeployBar::Exists(const WylCombatSim::SimContextKnob&, std::int32_t) { return false; }
void CombatDeployBar::CloseExisting(std::int32_t) {}

REGISTER_CLASS(CombatDeployBar, Hux::Window);
