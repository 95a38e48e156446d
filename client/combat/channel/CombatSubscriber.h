#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/combat/channel/CombatHorologist.h"
#include "client/combat/channel/PortalCombatConnector.h"
#include "client/combat/session/CombatErrorEvent.h"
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

// Connects this client to a battle that runs on a server: gets the token, connects, registers, and waits for the first
// snapshot. Reconnects after a lost connection, and unsubscribes at the end. Main thread.
class CombatSubscriber {
 public:
  static inline bool ENABLE_COMBAT_TELEMETRY = false;  // whether to count connection events

  // `lordContext` manages the battle's lifecycle, and owns this object.
  CombatSubscriber(CombatLordContext& lordContext, std::shared_ptr<const CombatModeInit> combatModeInit,
                   std::shared_ptr<WylCombatSim::SimContextKnob> simKnob);
  ~CombatSubscriber();
  CombatSubscriber(const CombatSubscriber&) = delete;
  CombatSubscriber& operator=(const CombatSubscriber&) = delete;

  void Update();  // call in each frame of a battle on a server
  void NoticeCombatHasEnded();
  void Reconnect();  // call this if the server has fallen silent; failed connections are replaced automatically

  bool IsSubscribed() const { return isSubscribed_; }  // whether a snapshot has arrived since the last registration
  bool DesireLiveConnection() const { return desireLiveConnection_; }  // false after the battle, or without a server
  bool IsCombatEnded() const { return !desireLiveConnection_; }

  // The result of a battle that the server no longer runs. Null while it is unknown.
  std::shared_ptr<const WorldShared::FetchCombatResultsResponse> FetchedCombatResults;

  Hux::Action<const std::string&> OnCombatTokenReceived;
  Hux::Action<> OnSocketConnect, OnProdderSubscribe, OnProdderUnsubscribe, OnSocketDisconnect;
  Hux::Action<enCombatErrorCodes, const std::string&> OnActOfSubscribingError;

  const std::shared_ptr<PortalCombatConnector> portalCombatConn = PortalCombatConnector::Create();
  CombatHorologist combatHorologist{*portalCombatConn};

 private:
  enum enFlowState {
    FlowStateInit,
    FlowStateNonNetwork,
    FlowStateGetCombatToken,
    FlowStateProdderSocket,
    FlowStateProdderSubscribe,
    FlowStateAwaitInitialState,
    FlowStateStandby,  // the battle is running, or its result is known
    FlowStateFetchFinalResults,
    FlowStateDelayThenGoToState,
    FlowStateUnsubscribeAndDisconnect,
    FlowStateShowErrorAndBail,
    FlowStateDone
  };

  void FlowStateTransition(enFlowState next);
  // Wraps a callback so that it is ignored once the flow has left the state in which the request was made.
  template <class Call>
  auto UnlessStateChanged(Call call) {
    return [this, call, requestState = std::weak_ptr(stateToken_)](const auto&... arguments) {
      if (!requestState.expired()) call(arguments...);
    };
  }

  static void CountConnectionEvent(std::string_view event);
  void Begin();
  void RequestToken();
  void OnToken(const std::string& error, const engine::Json& reply);
  void OnTokenFailed(enCombatErrorCodes code, const std::string& text);
  void Connect();
  void Register();
  void OnRegistered(PortalCombat::enPortalErrorCodes code);
  void StartSnapshotTimeout();
  void CheckForSnapshot();
  void FetchFinalResults();
  void Leave(bool reconnect);
  bool CanReconnect() const;
  void ScheduleReconnect();
  void ShowErrorAndBail(enCombatErrorCodes code, const std::string& text);
  void HandleCombatPortalError(PortalCombat::enPortalErrorCodes code, const std::string& text);

  CombatLordContext& lordContext;
  const std::shared_ptr<const CombatModeInit> combatModeInit;
  const std::shared_ptr<WylCombatSim::SimContextKnob> simKnob;
  const std::string cidContinent;

  enFlowState currentFlowState = FlowStateInit;
  std::shared_ptr<char> stateToken_ = std::make_shared<char>();  // replaced at each transition
  int cntTokenAttempts = 0, cntConnectAttempts = 0;
  bool isSubscribed_ = false, desireLiveConnection_ = true;
  std::int64_t stateDeadlineMS_ = 0;  // time by which the current state must end
  std::int64_t silentSinceMS_ = 0;    // when the server fell silent; 0: the connection itself failed
  bool hasAskedForSnapshot_ = false;
};

}  // namespace WylGameplay
