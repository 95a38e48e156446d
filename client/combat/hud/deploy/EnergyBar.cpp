#include "client/combat/hud/deploy/EnergyBar.h"

void EnergyBar::Initialize(int, int, int) {}
void EnergyBar::SetPercent(float) {}
void EnergyBar::HighlightRange(int) {}
void EnergyBar::ClearHighlight() {}
void EnergyBar::PulseSpend(int) {}

REGISTER_CLASS(EnergyBar, engine::Component);
