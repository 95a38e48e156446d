/*
 * Turns the ping and the silence since the last sync tick into one meter of connection trouble,
 * updated each frame. Sync ticks arrive through an event of the shared simulation knob; each one
 * ends the silence and passes the server's frame to the predicted end. The destructor detaches
 * that handler, because the knob may outlive this object.
 */
#include "client/combat/channel/CombatHealthCare.h"

#include <algorithm>

#include "client/combat/channel/CombatSubscriber.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"

namespace WylGameplay {

CombatHealthCare::CombatHealthCare(const CombatSubscriber& subscriber,
                                   std::shared_ptr<WylCombatSim::SimContextKnob> knob)
    : subscriber(subscriber), simKnob(std::move(knob)) {
  simKnob->OnReceivedSyncTick += {this, &CombatHealthCare::HandleSyncTick};
}

CombatHealthCare::~CombatHealthCare() { simKnob->OnReceivedSyncTick -= {this, &CombatHealthCare::HandleSyncTick}; }

void CombatHealthCare::HandleSyncTick(int logicFrame, std::int64_t, std::int64_t, const engine::Json&) {
  secondsSinceSyncTick = 0;
  predictedEnd.OnServerFrame(logicFrame, simKnob->frameInfoNextLogic.frameNumber);
}

void CombatHealthCare::Update(float dt) {
  // How fast the meter rises per second. High ping alone raises it only to about kMaxPingRage.
  constexpr float kPingRage = 0.25f, kMaxPingRage = 1.1f, kSilenceRage = 0.1f;
  const ClientConfig::Info& settings = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  averagePing.AddToAverage(static_cast<float>(subscriber.portalCombatConn->GetPing()));
  // While the client is not subscribed, the time does not count as silence, so a slow reconnect
  // adds nothing here.
  secondsSinceSyncTick = subscriber.IsSubscribed() ? secondsSinceSyncTick + dt : 0;
  const bool isSlow =
      settings.CombatHighPing > 0 && averagePing.GetAverage() > static_cast<float>(settings.CombatHighPing);
  const bool isSilent = settings.CombatSyncTickTimeout > 0 && secondsSinceSyncTick > settings.CombatSyncTickTimeout;
  // With both problems at once the meter rises by 0.35 per second up to 1.1, then by 0.1. Silence
  // alone takes it from 0 to 10 in 100 seconds.
  float change = isSlow || isSilent ? 0 : -DERAGE_CoolOffPerSecond;
  if (isSlow && rageMeter <= kMaxPingRage) change += kPingRage;
  if (isSilent) change += kSilenceRage;
  rageMeter = std::clamp(rageMeter + change * dt, 0.0f, RAGE_MAX);
}

}  // namespace WylGameplay
