#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/combat/channel/CombatHorologist.h"
#include "client/combat/channel/PortalCombatConnector.h"
#include "client/combat/session/CombatErrorEvent.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Action.h"

namespace WylCombatSim {
struct SimContextKnob;
}
namespace WorldShared {
struct FetchCombatResultsResponse;
}

namespace WylGameplay {

class CombatLordContext;
struct CombatModeInit;

// Brings a battle that runs on a server to this client: it gets the token, connects, registers and waits for the first
// snapshot; it renews a lost connection, and leaves at the end. Main thread.
class CombatSubscriber {
 public:
  // The lifecycle owns it.
  CombatSubscriber(CombatLordContext& lordContext, std::shared_ptr<const CombatModeInit> combatModeInit,
                   std::shared_ptr<WylCombatSim::SimContextKnob> simKnob);
  ~CombatSubscriber();
  CombatSubscriber(const CombatSubscriber&) = delete;
  CombatSubscriber& operator=(const CombatSubscriber&) = delete;

  void Update();  // each frame of a battle on a server
  void NoticeCombatHasEnded();

  bool IsSubscribed() const { return isSubscribed_; }  // the server has sent a snapshot since the last registration
  bool DesireLiveConnection() const { return desireLiveConnection_; }  // false once the battle has ended
  bool IsCombatEnded() const { return !desireLiveConnection_; }

  // How the battle ended, where the server no longer runs it. Null while that is unknown.
  std::shared_ptr<const WorldShared::FetchCombatResultsResponse> FetchedCombatResults;

  Hux::Action<const std::string&> OnCombatTokenReceived;
  Hux::Action<> OnSocketConnect, OnProdderSubscribe, OnProdderUnsubscribe, OnSocketDisconnect;
  Hux::Action<enCombatErrorCodes, const std::string&> OnActOfSubscribingError;

  const std::shared_ptr<PortalCombatConnector> portalCombatConn = PortalCombatConnector::Create();
  CombatHorologist combatHorologist{*this, *portalCombatConn};

 private:
  bool isSubscribed_ = false, desireLiveConnection_ = true;
};

}  // namespace WylGameplay
