#include "client/combat/session/PlayerManager.h"

#include <stdexcept>

namespace WylGameplay {

void PlayerManager::Cog_Prepare(WylCommon::CogManager&) {}
void PlayerManager::Cog_Finish(WylCommon::CogManager&) {}
void PlayerManager::AddPlayer(Knob&, std::int64_t, WylCombatSim::UniqId, std::int32_t, SimBridge::Side) {}
void PlayerManager::LastChanceLocalPlayerAssignment(Knob&) {}
void PlayerManager::InitPlayer(Knob&, const CombatInstanceData::Player&, const CombatStateConfig&) {}
void PlayerManager::AddPlayersToSimulation(const Knob&) {}
void PlayerManager::InitPlayersInSimulation(const Knob&) {}
std::int32_t PlayerManager::LocalPlayerIndex() const {
  if (m_localPlayerIndex < 0) throw std::runtime_error("LocalPlayerIndex invalid value");
  return m_localPlayerIndex;
}
bool PlayerManager::IsLocalOrFriendlyPlayer(const Knob&, std::int64_t) { return false; }
std::int32_t PlayerManager::GetPlayerIndex(const Knob&, std::int64_t) const { return -1; }
std::int32_t PlayerManager::GetPlayerIndexFromUID(const Knob&, std::int64_t) const { return -1; }
PlayerManagerInfo* PlayerManager::getPlayerInfo(Knob&, std::int32_t) const { return nullptr; }
const PlayerManagerInfo* PlayerManager::getPlayerInfo(const Knob&, std::int32_t) const { return nullptr; }
std::int32_t PlayerManager::GetNumPlayers(const Knob&) const { return 0; }
std::int32_t PlayerManager::GetPlayerTypeByIndex(const Knob&, std::int32_t) const { return 0; }
SimBridge::Side PlayerManager::GetPlayerSideByIndex(const Knob&, std::int32_t) const { return SimBridge::Side_0; }
std::string PlayerManager::GetPlayerName(const Knob&, std::int32_t, bool&) const { return {}; }
std::string PlayerManager::GetPlayerNameOverride(const Knob&, std::int32_t) const { return {}; }
std::string PlayerManager::GetPlayerCommanderIdByIndex(const Knob&, std::int32_t) const { return {}; }
const CombatInstanceData::Player* PlayerManager::GetCombatInstanceDataPlayerByIndex(const Knob&, std::int32_t) const {
  return nullptr;
}
std::int32_t PlayerManager::GetUnitLevelForPlayer(const Knob&, std::int32_t, std::string_view) const { return 0; }
std::int32_t PlayerManager::GetUnitBuffsForPlayer(const Knob&, std::int32_t, std::string_view) const { return 0; }
float PlayerManager::GetPlayerEnergy(const Knob&, std::int32_t) const { return 0; }
std::string PlayerManager::GetAIDebug() const { return {}; }
void PlayerManager::ApplyLogicSnapshot(Knob&, const WylCombatSim::SimLogicFrame&) {}
void PlayerManager::ApplySnapshot(Knob&) {}
void PlayerManager::ReplaceSimPlayer(Knob&, std::int64_t, std::int32_t) {}
void PlayerManager::ReplaceSimPlayer(Knob&, std::int32_t, std::int32_t, std::int32_t, bool) {}
void PlayerManager::StartCombatForLocalPlayer(Knob&) {}
bool PlayerManager::EndCombatForLocalPlayer(Knob&, bool&) { return false; }
void PlayerManager::LocalPlayerReconnected(Knob&) {}
std::int32_t PlayerManager::TogglePlayerType(Knob&) { return -1; }
std::int32_t PlayerManager::replaceFrame(const Knob&) const { return 0; }

}  // namespace WylGameplay
