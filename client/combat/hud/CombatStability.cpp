/*
 * Condenses several connection problems that may exist at once into one reported state.
 * UpdateState keeps a flag for each problem and hands the lowest index that is set to SetState,
 * which passes it on to the network state manager only when it differs from the last one.
 */
#include "client/combat/hud/CombatStability.h"

#include <algorithm>

#include "client/sdk/hub/Hub.h"
#include "client/session/NetworkStateManager.h"
#include "engine/core/SetIfChanged.h"

void CombatStability::UpdateState(int newState, bool set) {
  m_states.at(newState) = set;
  // The flag for no error starts out true, so clearing both problems leads back to index 2. With
  // {false, true, true}, the result is 1, high ping.
  SetState(static_cast<int>(std::ranges::find(m_states, true) - m_states.begin()));
}

void CombatStability::SetState(int state) {
  if (!engine::SetIfChanged(m_lastState, state)) return;
  auto* network = Hux::Zentro::Hub::Find<NetworkStateManager>();
  if (!network) return;
  switch (state) {
    case STATE_MISSING_SYNC:
      return network->SetState(NetworkStateManager::Category::Combat, NetworkStateManager::IssueState::Bad,
                               NetworkStateManager::IssueProps{.Title = "ID_ERROR",
                                                               .Description = "ID_COMBAT_CONNECTION_ERROR_SYNC",
                                                               .IconSpriteName = "ui_02_icn_wifiOff_01"});
    case STATE_HIGH_PING:
      return network->SetState(NetworkStateManager::Category::Combat, NetworkStateManager::IssueState::Weak);
    default: return network->SetState(NetworkStateManager::Category::Combat, NetworkStateManager::IssueState::Good);
  }
}
