#include "client/combat/session/CombatManager.h"
#include "client/session/FeatureKillManager.h"

// There are no battles to play yet.
void CombatManager::JoinCombat(const std::string&, bool, std::int32_t, SimContextType, Hux::Action<bool>) {
  FeatureKillManager::DisabledUI();
}

void CombatManager::FetchLiveScore(const CombatLiveScoreQuery& query, CombatAPI::OnLiveScore callback) {
  _api->FetchCombatLiveScore(query, std::move(callback));
}

void CombatManager::CombatServicePrepQuery(const CombatPrepareQueryReply& query, CombatAPI::OnData callback) {
  _api->FetchCombatPrepare(query, std::move(callback));
}

void CombatManager::OnEnteredBackground() {}
void CombatManager::OnEnteredForeground() {
  if (State() == Hux::Zentro::SubSystemState::Connected) Sync({});
}
