#include "client/combat/session/CombatLordContext.h"

#include "client/combat/sim/SimContextKnob.h"

namespace WylGameplay {

CombatLordContext::CombatLordContext(std::shared_ptr<CombatModeInit> init) : m_combatModeInit(std::move(init)) {}
CombatLordContext::~CombatLordContext() = default;

std::shared_ptr<CombatLordContext> CombatLordContext::CurrentCombatContext() { return nullptr; }

bool CombatLordContext::InCampaignBattle() {
  const auto context = CurrentCombatContext();
  return context && context->simKnob->combatInitData->CombatType == ::CombatType::Campaign;
}

bool CombatLordContext::CombatIsNetworkCombat() const {
  return m_combatModeInit->CombatType > SimBridge::SIMCTXT_Combat_Replay;
}

bool CombatLordContext::LocalPlayerRallyContinue() const {
  return m_combatModeInit->CombatType != SimBridge::SIMCTXT_Combat_Replay && !flagUnrecoverableError;
}

bool CombatLordContext::Update(float) { return false; }
void CombatLordContext::SetLordState(enLordState state) { lordState = state; }
PortalCombatConnector* CombatLordContext::GetCombatConnection() const { return nullptr; }
CombatLordContext::Redeemers CombatLordContext::GetGateRedeems() const { return {}; }
CombatLordContext::Redeemers CombatLordContext::GetSentryRedeems() const { return {}; }
CombatLordContext::Redeemers CombatLordContext::GetMainTowerRedeems() const { return {}; }
void CombatLordContext::EndGame(EndGameType type) { m_endGameType = type; }
void CombatLordContext::DispatchEmote(const std::string&, std::int32_t) {}
void CombatLordContext::KillBuilding(bool) {}
void CombatLordContext::OnEnteredBackground() {}
void CombatLordContext::OnEnteredForeground() {}
void CombatLordContext::OnSnapshotReceived() {}
void CombatLordContext::InsertPlayer(std::int32_t, std::int64_t) {}
void CombatLordContext::ShowErrorMessageModal(const CombatErrorEvent*, std::function<void()>) {}
void CombatLordContext::Dispose() {}
void CombatLordContext::Destroy() {}
void CombatLordContext::DoCameraOutro() {}
void CombatLordContext::UnloadScene() {}
void CombatLordContext::DestroyAndUnloadScene() {}

}  // namespace WylGameplay
