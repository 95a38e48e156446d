#include "client/combat/scene/health/HealthBar.h"

REGISTER_CLASS(HealthBar, engine::Component);

bool HealthBar::UpdateValues(float, float, bool, bool, bool) { return false; }
void HealthBar::UpdateColor(int) {}
void HealthBar::UpdateOccupancy(const WylCombatSim::SimContextKnob&, int, int) {}
