#include "client/combat/hud/CombatStability.h"

#include <algorithm>
#include <utility>

#include "client/combat/session/CombatLordContext.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NetworkStateManager.h"

void CombatStability::UpdateState(int newState, bool set) {
  m_states.at(static_cast<std::size_t>(newState)) = set;
  constexpr std::array kWorstFirst{STATE_MISSING_SYNC, STATE_OFFLINE, STATE_HIGH_PING, STATE_NO_ERROR};
  SetState(*std::ranges::find_if(kWorstFirst, [&](int state) { return m_states.at(static_cast<std::size_t>(state)); }));
}

void CombatStability::SetState(int state) {
  using Network = NetworkStateManager;
  if (std::exchange(m_lastState, state) == state) return;
  auto* network = Hux::Zentro::Hub::Find<Network>();
  if (!network) return;
  const auto tell = [&](const char* text) {
    network->SetState(
        Network::Category::Combat, Network::IssueState::Bad,
        Network::IssueProps{.Title = "ID_ERROR", .Description = text, .IconSpriteName = "ui_02_icn_wifiOff_01"});
  };
  switch (state) {
    case STATE_MISSING_SYNC: return tell("ID_COMBAT_CONNECTION_ERROR_SYNC");
    case STATE_OFFLINE:
      return tell(WylGameplay::CombatLordContext::InCampaignBattle() ? "ID_CAMPAIGN_OFFLINE" : "ID_COMBAT_OFFLINE");
    case STATE_HIGH_PING: return network->SetState(Network::Category::Combat, Network::IssueState::Weak);
    default: return network->SetState(Network::Category::Combat, Network::IssueState::Good);
  }
}
