/*
 * Tests the connection with HEAD requests to one address and lets the startup go on after the
 * first answer. Each update counts down the pause between attempts, sends a request when the pause
 * is over, and evaluates it when it is done. A failure leads either to another pause or, when the
 * attempts are used up, to a notice whose button puts the state back to WaitForRetry. The state
 * starts as WaitForRetry with no pause, so the first update already sends a request.
 */
#include "client/startup/fragments/StartFrag_CheckNetwork.h"

#include "client/sdk/hub/Hub.h"
#include "client/session/BuildConstants.h"
#include "client/session/NetworkStateManager.h"
#include "client/session/NoxCriticalError.h"
#include "client/session/RemoteLogger.h"
#include "client/startup/fragments/StartFrags_Preparation.h"
#include "client/startup/StartupSequencer.h"
#include "engine/assets/WebRequest.h"

namespace WylApp {

StartFrag_CheckNetwork::StartFrag_CheckNetwork() : StartFrag_CheckNetwork(BuildConstants::ConnectionCheckUrl()) {}

StartFrag_CheckNetwork::StartFrag_CheckNetwork(std::string url) : url_(std::move(url)) {
  if (auto* events = WylCommon::AppFlowEvents::GetInstance()) events->AttachEarlobe(this);
}

StartFrag_CheckNetwork::~StartFrag_CheckNetwork() {
  if (auto* events = WylCommon::AppFlowEvents::GetInstance()) events->DetachEarlobe(this);
}

void StartFrag_CheckNetwork::StartFrag_Init(StartupSequencer& cogStartSeq) {
  cogStartSeq.AddDependency<StartFrag_LoadBootCriticalAssets>(*this);
}

void StartFrag_CheckNetwork::AppFlow_Event(WylCommon::enAppFlowEvent flowEvent) {
  // Only refills the attempts. If the notice is open at that moment, the state still waits for its
  // button.
  if (flowEvent == WylCommon::APPFLOW_AppResuming) retriesLeft = NUM_RETRIES_AFTER_RESUME;
}

bool StartFrag_CheckNetwork::StartFrag_UpdateUntilDone(StartupSequencer&, float dt) {
  // Counts down in every state, so time spent on a request or on the notice is part of the pause.
  untilRetry_ -= dt;
  if (*statFragment == enFragState::WaitForRetry && untilRetry_ <= 0) BeginQuery();
  // The state is tested first, because activeQuery is null while waiting for a retry or for the
  // player.
  return *statFragment == enFragState::QueryAwait && activeQuery->IsDone() && EndQuery();
}

void StartFrag_CheckNetwork::BeginQuery() {
  untilRetry_ = MIN_RETRY_INTERVAL;
  // Counted before the timeout is chosen: three attempts leave 2, 1 and 0, and so get 5, 10 and 10
  // seconds. An attempt made after the notice goes below 0 and also gets 10.
  --retriesLeft;
  activeQuery = engine::WebRequest::Send(
      {.url = url_, .isHead = true, .timeout = retriesLeft < 2 ? 2 * TIMEOUT_THRESH : TIMEOUT_THRESH});
  *statFragment = enFragState::QueryAwait;
}

bool StartFrag_CheckNetwork::EndQuery() {
  const std::shared_ptr<engine::WebRequest> query = std::exchange(activeQuery, nullptr);
  // An HTTP error such as 404 still proves that a server was reached, so it is logged but counts
  // as success.
  if (!query->IsNetworkError()) {
    if (query->IsHttpError()) {
      RemoteLogger::LogFormat("Protocol error performing connectivity check: {0} - {1}", query->Code(), query->Error());
    } else if (query->Code() != 200) {
      RemoteLogger::LogFormat("Got unexpected status code {0} while performing connectivity check.", query->Code());
    }
    return true;
  }
  RemoteLogger::LogConnectivityError(
      fmt::format("WebException performing connectivity check: {} - {}", query->Code(), query->Error()));
  if (retriesLeft < 1) {
    PromptUser();
  } else {
    *statFragment = enFragState::WaitForRetry;
    // A request that fails after 1 second leaves 2 of the 3 seconds to wait. One that fails after
    // 5 leaves -2, which is raised to 0.25.
    untilRetry_ = std::max(untilRetry_, MIN_INTERVAL_AFTER_QUERY);
  }
  return false;
}

void StartFrag_CheckNetwork::PromptUser() {
  *statFragment = enFragState::PromptUserAwait;
  // Captures the shared state and not the fragment, and looks the manager up again when the button
  // is pressed, so it holds no pointer that could dangle.
  const auto retry = [state = statFragment] {
    *state = enFragState::WaitForRetry;
    if (auto* network = Hux::Zentro::Hub::Find<NetworkStateManager>()) {  // closes the notice
      network->SetState(NetworkStateManager::Category::Zentro, NetworkStateManager::IssueState::Good);
    }
  };
  auto* network = Hux::Zentro::Hub::Find<NetworkStateManager>();
  if (!network) return NoxCriticalError::ShowNetworkDisconnected(retry);
  network->SetState(NetworkStateManager::Category::Zentro, NetworkStateManager::IssueState::Disconnected,
                    NetworkStateManager::IssueProps{.Title = "ID_FATAL_ERROR_HEADLINER",
                                                    .Description = "ID_ZENTRO_ERROR_NOT_CONNECTED",
                                                    .IconSpriteName = "ui_02_icn_wifiOff_01",
                                                    .ButtonLabel = "ID_FATAL_BUTTON_RETRY",
                                                    .ButtonCallback = retry,
                                                    .VisualBlock = true,
                                                    .UIInputBlock = true});
}

}  // namespace WylApp
