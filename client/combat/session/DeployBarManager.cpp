#include "client/combat/session/DeployBarManager.h"

namespace WylGameplay {

void DeployBarManager::SetCurrentUnitIndex(Knob&, std::int32_t, std::int32_t, const EntityConfig*) {}
std::int32_t DeployBarManager::GetCurrentUnitIndex(const Knob&, std::int32_t) const { return -1; }
const EntityConfig* DeployBarManager::GetCurrentEntityConfig(const Knob&, std::int32_t) const { return nullptr; }
std::int32_t DeployBarManager::GetCurrentPlayerIdx(const Knob&) const { return -1; }
bool DeployBarManager::validForDeploy(const Knob&) const { return false; }
WylCombatSim::UniqId DeployBarManager::GetPreviewUnitID(const Knob&, std::int32_t) const { return INVALID_UNIT_ID; }
WylCombatSim::UniqId DeployBarManager::GetUniqId(const Knob&, std::int32_t, std::int32_t) const {
  return INVALID_UNIT_ID;
}
void DeployBarManager::RemainingTime(const Knob&, std::int32_t, std::int32_t, std::int32_t&, float&) const {}
const WylCombatSim::LoadoutInfo* DeployBarManager::Loadout(const Knob&, std::int32_t) { return nullptr; }

}  // namespace WylGameplay
