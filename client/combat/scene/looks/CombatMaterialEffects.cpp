#include "client/combat/scene/looks/CombatMaterialEffects.h"

namespace WylCombatSim {

REGISTER_CLASS(CombatMaterialEffects, engine::Component);

void CombatMaterialEffects::InitForEntity(engine::SceneObject&, const HouseColors*, int, bool) {}
void CombatMaterialEffects::SetPoisonGlaze(bool) {}
void CombatMaterialEffects::SetSlowedGlaze(bool) {}
void CombatMaterialEffects::SetPowerHighlight(bool) {}
void CombatMaterialEffects::Flash(float, const engine::Color&) {}

}  // namespace WylCombatSim
