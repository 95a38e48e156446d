/*
 * Colors a pip by the side of its player: SetPipStateOn picks and stores the color at once, and
 * the UpdatePending routine applies it after a configured delay.
 */
#include "client/combat/hud/deploy/Pip.h"

#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"

REGISTER_CLASS(Pip, engine::Component);

static constexpr engine::Color kOwnSide{0.153f, 1, 0.157f, 1}, kOtherSide{1, 0.153f, 0.153f, 1},
    kNoSide{0.153f, 0.298f, 1, 1};

void Pip::ClearPipState() { m_texture->SetColor(engine::Color(1)); }

void Pip::SetPipStateOn(const WylCombatSim::SimContextKnob& simKnob, bool on, std::int32_t playerIdx) {
  // A color that is still waiting must not replace the newer state later on.
  StopRoutine(m_pending);
  if (!on) return ClearPipState();
  const auto& players = *WylGameplay::PlayerManager::GetInstance();
  const SimBridge::Side ownSide = players.GetPlayerSideByIndex(simKnob, players.LocalPlayerIndex());
  const SimBridge::Side side = players.GetPlayerSideByIndex(simKnob, playerIdx);
  // The local side is tested first. Other sides up to Side_1 are red, and higher values are blue.
  m_pendingColor = side == ownSide ? kOwnSide : side <= SimBridge::Side_1 ? kOtherSide : kNoSide;
  m_pending = StartRoutine(UpdatePending());
}

engine::Routine Pip::UpdatePending() {
  co_await engine::Seconds(BalanceDataFacade::Instance().Section(&BalanceData::client_config).CombatOccupantPipDelay);
  m_texture->SetColor(m_pendingColor);
}
