/*
 * Drives a battle's connection as a state machine. Update starts the flow and watches deadlines,
 * while replies to requests move it on: token, socket, registration, first snapshot, then standby.
 * While attempts remain, a failed connection or registration goes through a short delay back to
 * the socket step; a snapshot that never comes leads to a fetch of the final results instead.
 * Losing or ending a connection passes through Leave, which unsubscribes and closes before it
 * reconnects or finishes. Each transition cuts off the callbacks of the state before it, so a
 * state's requests must be made after entering it.
 */
#include "client/combat/channel/CombatSubscriber.h"

#include <utility>

#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/CombatModeInit.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GlobalValues.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/MetricalsCog.h"
#include "client/session/RemoteLogger.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace WylGameplay {
namespace {

constexpr int MAX_ATTEMPT = 3;
constexpr std::int64_t kReconnectDelayMS = 250, kLongReconnectDelayMS = 1000;

}  // namespace

CombatSubscriber::CombatSubscriber(CombatLordContext& lordContext, std::shared_ptr<const CombatModeInit> combatModeInit,
                                   std::shared_ptr<WylCombatSim::SimContextKnob> simKnob)
    : lordContext(lordContext),
      combatModeInit(std::move(combatModeInit)),
      simKnob(std::move(simKnob)),
      cidContinent(LocalPlayerUtils::cid()) {
  portalCombatConn->handleOnConnectionError = {this, &CombatSubscriber::HandleCombatPortalError};
}

CombatSubscriber::~CombatSubscriber() { portalCombatConn->Dispose(); }

void CombatSubscriber::FlowStateTransition(enFlowState next) {
  currentFlowState = next;
  // Must come before the switch, because the requests made there bind their callbacks to the new
  // token. Entering the same state again, as a token retry does, also cuts off the earlier
  // request's reply.
  stateToken_ = std::make_shared<char>();
  switch (next) {
    case FlowStateGetCombatToken: return RequestToken();
    case FlowStateProdderSocket: return Connect();
    case FlowStateProdderSubscribe: return Register();
    case FlowStateAwaitInitialState: return StartSnapshotTimeout();
    case FlowStateFetchFinalResults: return FetchFinalResults();
    default: return;
  }
}

void CombatSubscriber::CountConnectionEvent(std::string_view event) {
  if (ENABLE_COMBAT_TELEMETRY) WylApp::MetricalsCog::CountForCombat(fmt::format("Connection.{}", event));
}

void CombatSubscriber::Update() {
  if (desireLiveConnection_) combatHorologist.Update();
  switch (currentFlowState) {
    case FlowStateInit: return Begin();
    case FlowStateGetCombatToken:
    case FlowStateFetchFinalResults:
      if (Hux::Zentro::Hub::Instance()->IsConnected()) return;
      // Without a connection, no reply will come.
      return ShowErrorAndBail(enCombatErrorCodes::None, "ID_UI_COMBAT_FAILED");
    case FlowStateAwaitInitialState: return CheckForSnapshot();
    case FlowStateDelayThenGoToState:
      // ScheduleReconnect sets this deadline with the same clock, NowMS. The snapshot deadline
      // shares the field but is set and tested with GetSystemTimeMillis, so the two must not be
      // mixed.
      if (Hux::Time::NowMS() >= stateDeadlineMS_) FlowStateTransition(FlowStateProdderSocket);
      return;
    default: return;
  }
}

// Waits until the simulation is assembled, because it must be ready for the first snapshot.
void CombatSubscriber::Begin() {
  if (!lordContext.CombatIsNetworkCombat()) {
    desireLiveConnection_ = false;
    FlowStateTransition(FlowStateNonNetwork);
  } else if (simKnob->phaseStatus >= WylCombatSim::PHASE_AssembleComplete) {
    FlowStateTransition(FlowStateGetCombatToken);
  }
}

// ---- The token

void CombatSubscriber::RequestToken() {
  // Counted before sending, so that OnTokenFailed sees the current attempt: failures 1 and 2 ask
  // again at once, failure 3 shows the error.
  ++cntTokenAttempts;
  CombatPrepareQueryReply query;
  query.uidSender = LocalPlayerUtils::uid();
  query.uuidCombatConverterId = combatModeInit->combatData->BattleKnobId;
  Hux::Zentro::Hub::Find<CombatManager>()->CombatServicePrepQuery(
      query,
      UnlessStateChanged([this](const std::string& error, const engine::Json& reply) { OnToken(error, reply); }));
}

void CombatSubscriber::OnToken(const std::string& error, const engine::Json& reply) {
  using enum enCombatErrorCodes;
  if (!error.empty()) return OnTokenFailed(COMBATERR_ClientCombatRedirect, error);
  if (!reply.IsTable()) {
    engine::log::Error("FlowStateGetCombatToken data == null result={}", reply.ToText());
    return OnTokenFailed(COMBATERR_PrepResponseNull, "null response");
  }
  if (!reply.Has("prepInfo")) engine::log::Error("FlowStateGetCombatToken !ContainsKey prepInfo");
  // The entry is itself JSON text inside the JSON reply, hence the second parse.
  const engine::Json info = Hux::JSON::Parse(reply["prepInfo"].Text());
  if (!info.IsTable()) return OnTokenFailed(COMBATERR_PrepReplyEmpty, "reply empty");
  const std::string token(info["combatToken"].Text());
  if (token.empty()) return OnTokenFailed(COMBATERR_PrepMissingEntry, "missing entry");
  cntTokenAttempts = 0;
  simKnob->combatToken = token;
  engine::NotifyAll("CombatSubscriber.OnCombatTokenReceived", OnCombatTokenReceived, token);
  FlowStateTransition(FlowStateProdderSocket);
}

void CombatSubscriber::OnTokenFailed(enCombatErrorCodes code, const std::string& text) {
  if (cntTokenAttempts < MAX_ATTEMPT) return FlowStateTransition(FlowStateGetCombatToken);
  ShowErrorAndBail(code, text);
}

// ---- The connection

void CombatSubscriber::Connect() {
  // Snapshots from an earlier connection are outdated.
  if (WylCombatSim::IEpochMode* mode = simKnob->epochInfo.BrieflyDirectAccessMode()) mode->ResetFirstSnapshotFlag();
  // CheckForSnapshot reads this flag, so a leftover value would end the wait before the new
  // connection has delivered anything.
  simKnob->pendingFableState.ResetFirstSnapshotFlag();
  // The number in the event is that of the attempts already made, so the first one is
  // ConnectAttempt_0. The count goes up before opening, so that CanReconnect includes this
  // attempt.
  CountConnectionEvent(fmt::format("ConnectAttempt_{}", cntConnectAttempts));
  ++cntConnectAttempts;
  portalCombatConn->CombatConnectionOpen(
      Hux::Uri(combatModeInit->combatData->shardInfo.urlProdderr),
      UnlessStateChanged([this](PortalCombat::enPortalErrorCodes code, const std::string&) {
        // A failed registration comes back here without closing the socket, so a connection that
        // exists already is as good as a new one.
        if (code == PortalCombat::PORTERR_Success || code == PortalCombat::PORTERR_ConnectionExists) {
          combatHorologist.HandleOnSocketConnect();
          engine::NotifyAll("CombatSubscriber.OnSocketConnect", OnSocketConnect);
          FlowStateTransition(FlowStateProdderSubscribe);
        } else if (CanReconnect()) {
          ScheduleReconnect();
        } else {
          ShowErrorAndBail(enCombatErrorCodes::COMBATERR_ClientProdderConnect,
                           "unable to establish network connection");
        }
      }));
}

// Whether to try again after a failed attempt. If the server has fallen silent, attempts go on for a minute, because
// the player's network may take a while to come back.
bool CombatSubscriber::CanReconnect() const {
  constexpr std::int64_t kReconnectTimeoutMS = 60'000;
  // Without silence, silentSinceMS_ is 0 and the second test fails, which leaves three attempts.
  // Silence since 100,000 ms would allow new attempts until 160,000 ms, however many were made.
  return cntConnectAttempts < MAX_ATTEMPT ||
         CombatHorologist::GetSystemTimeMillis() < silentSinceMS_ + kReconnectTimeoutMS;
}

void CombatSubscriber::ScheduleReconnect() {
  // Attempts 1 and 2 are followed by 250 ms; later ones, which only the minute of silence allows,
  // by 1000 ms.
  stateDeadlineMS_ =
      Hux::Time::NowMS() + (cntConnectAttempts < MAX_ATTEMPT ? kReconnectDelayMS : kLongReconnectDelayMS);
  FlowStateTransition(FlowStateDelayThenGoToState);
}

void CombatSubscriber::Register() {
  CountConnectionEvent("SubscribeAttempt");
  const CombatInstanceData& combat = *combatModeInit->combatData;
  const std::int64_t uid = LocalPlayerUtils::uid();
  portalCombatConn->combatMessaging.CombatSubscribe(
      combat.BattleKnobId, combat.SimId, uid, cidContinent, combat.GetPlayerByUid(uid) != nullptr,
      UnlessStateChanged([this](PortalCombat::enPortalErrorCodes code, const auto&...) { OnRegistered(code); }));
}

void CombatSubscriber::OnRegistered(PortalCombat::enPortalErrorCodes code) {
  if (code == PortalCombat::PORTERR_Success) {
    engine::NotifyAll("CombatSubscriber.OnProdderSubscribe", OnProdderSubscribe);
    return FlowStateTransition(FlowStateAwaitInitialState);
  }
  const ClientConfig::Info& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  engine::log::Error("Portal subscribe errCode={} requestTimeout={}", static_cast<int>(code),
                     config.PortalCombatCommsRequestTimeout);
  // The attempt count is reset only by a snapshot, so failed registrations use up the same three
  // attempts as failed connections.
  if (CanReconnect()) return ScheduleReconnect();
  constexpr auto kCode = enCombatErrorCodes::COMBATERR_ProdderFlatOutFailed;
  engine::NotifyAll("CombatSubscriber.OnActOfSubscribingError", OnActOfSubscribingError, kCode, std::string("tbd"));
  ShowErrorAndBail(kCode, "registration failure");
}

// ---- The first snapshot

void CombatSubscriber::StartSnapshotTimeout() {
  const float timeoutSeconds =
      BalanceDataFacade::Instance().Section(&BalanceData::global_values).CombatNoSnapshotTimeout;
  stateDeadlineMS_ = CombatHorologist::GetSystemTimeMillis() + static_cast<std::int64_t>(timeoutSeconds * 1000);
  hasAskedForSnapshot_ = false;
}

void CombatSubscriber::CheckForSnapshot() {
  if (simKnob->pendingFableState.haveReceivedAtLeastOneSnapshot) {
    cntConnectAttempts = 0;
    isSubscribed_ = true;
    // Resets the sync-tick timeout only now, because registering may take long, and the first tick another second.
    simKnob->epochInfo.Connected();
    return FlowStateTransition(FlowStateStandby);
  }
  if (CombatHorologist::GetSystemTimeMillis() < stateDeadlineMS_) return;
  const std::string& battle = combatModeInit->combatData->BattleKnobId;
  const std::int64_t uid = LocalPlayerUtils::uid();
  if (!hasAskedForSnapshot_) {
    // Clears hasAskedForSnapshot_, so the flag must be set after this call; otherwise the client
    // would ask again at each timeout and never give up. With a timeout of 10 seconds it asks
    // after 10 and fetches the final results after 20.
    StartSnapshotTimeout();
    hasAskedForSnapshot_ = true;
    return portalCombatConn->combatMessaging.CombatSendResyncRequest(battle, uid, [](const auto&...) {});
  }
  RemoteLogger::LogFormat("Combat subscribe await initial state timeout. Battle '{0}' Player '{1}' Attempt: {2}/{3}",
                          battle, uid, cntConnectAttempts, MAX_ATTEMPT);
  FlowStateTransition(FlowStateFetchFinalResults);
}

void CombatSubscriber::FetchFinalResults() {
  Hux::Zentro::Hub::Find<WorldManager>()->FetchCombatResults(
      LocalPlayerUtils::cid(), combatModeInit->combatData->BattleKnobId,
      UnlessStateChanged([this](const WorldAPI::CombatResults& results) {
        if (results) {
          FetchedCombatResults = results;
          return FlowStateTransition(FlowStateStandby);
        }
        const std::string text = "Initial state unreceived";
        engine::NotifyAll("CombatSubscriber.OnActOfSubscribingError", OnActOfSubscribingError,
                          enCombatErrorCodes::COMBATERR_InitialStateTimeout, text);
        ShowErrorAndBail(enCombatErrorCodes::COMBATERR_FirstSnapTimeout, text);
      }));
}

// ---- The end of a connection

void CombatSubscriber::NoticeCombatHasEnded() {
  // The exchange makes a second call do nothing. The network check covers a local battle that ends
  // before Begin has cleared the flag.
  const bool wantedConnection = std::exchange(desireLiveConnection_, false);
  if (wantedConnection && lordContext.CombatIsNetworkCombat()) Leave(/*reconnect=*/false);
}

void CombatSubscriber::HandleCombatPortalError(PortalCombat::enPortalErrorCodes, const std::string&) {
  // Only a loss during a running subscription counts as a new case. While the client reconnects
  // after silence, a further drop must keep the time at which the silence began, or the minute of
  // retries would be cut short.
  if (isSubscribed_) silentSinceMS_ = 0;
  CountConnectionEvent("ConnectionDrop");
  // The flag is false once the battle has ended, so a drop during the final unsubscribe does not
  // open a new connection.
  Leave(desireLiveConnection_);
}

void CombatSubscriber::Reconnect() {
  // Must run before Leave, which clears isSubscribed_. Calls during later attempts keep the first
  // time, so they do not extend the minute.
  if (isSubscribed_) silentSinceMS_ = CombatHorologist::GetSystemTimeMillis();
  CountConnectionEvent("ConnectionDrop");
  Leave(desireLiveConnection_);
}

void CombatSubscriber::Leave(bool reconnect) {
  isSubscribed_ = false;
  // Cuts off replies meant for the state being left, and gives the callbacks below a token that
  // stays valid until the socket is closed.
  FlowStateTransition(FlowStateUnsubscribeAndDisconnect);
  CountConnectionEvent("Unsubscribe");
  const auto onClosed = UnlessStateChanged([this, reconnect](const auto&...) {
    combatHorologist.HandleOnSocketDisconnect();
    engine::NotifyAll("CombatSubscriber.OnSocketDisconnect", OnSocketDisconnect);
    FlowStateTransition(reconnect ? FlowStateProdderSocket : FlowStateDone);
  });
  // Unsubscribing comes first because it needs the open connection. Its outcome is not looked at,
  // so a failure reported here still leads to closing and then to the next state.
  portalCombatConn->combatMessaging.CombatUnsubscribe(
      simKnob->GetFriendlyIdent().PackToString(), LocalPlayerUtils::uid(),
      UnlessStateChanged([this, onClosed](const auto&...) {
        engine::NotifyAll("CombatSubscriber.OnProdderUnsubscribe", OnProdderUnsubscribe);
        CountConnectionEvent("Disconnect");
        portalCombatConn->CombatConnectionClose(onClosed);
      }));
}

void CombatSubscriber::ShowErrorAndBail(enCombatErrorCodes code, const std::string& text) {
  // Entered first, so that late replies cannot restart the flow behind the message. This state has
  // no action or deadline; only Leave moves the flow out of it.
  FlowStateTransition(FlowStateShowErrorAndBail);
  const CombatErrorEvent error{code, text};
  lordContext.ShowErrorMessageModal(&error, [] {});
}

}  // namespace WylGameplay
