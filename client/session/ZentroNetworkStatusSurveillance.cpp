#include "client/session/ZentroNetworkStatusSurveillance.h"

#include <stdexcept>

#include "client/core/data/JSON.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/session/NoxTimeManager.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"
#include "engine/scene/SceneObject.h"

using Hux::Zentro::HttpEndPoint;
using Hux::Zentro::Hub;
using Hux::Zentro::HubState;

REGISTER_CLASS(ZentroNetworkStatusSurveillance, engine::Component);

static HttpEndPoint* WatchedEndPoint() {
  const Hub* hub = Hub::Instance();
  return hub ? dynamic_cast<HttpEndPoint*>(hub->ApiEndPoint()) : nullptr;
}

static NetworkStateManager::IssueProps BlockingNotice(const char* text, const char* icon) {
  return {.Description = text, .IconSpriteName = icon, .VisualBlock = true, .UIInputBlock = true};
}

void ZentroNetworkStatusSurveillance::Initialize() {
  if (!WatchedEndPoint()) throw std::logic_error("Zentro not yet initialized.");
  Hub::Instance()->Owner().GetOrAdd<ZentroNetworkStatusSurveillance>();
}

void ZentroNetworkStatusSurveillance::OnCreate() {
  HttpEndPoint& endPoint = *WatchedEndPoint();
  endPoint.OnQueueOccupied += {this, &ZentroNetworkStatusSurveillance::OnNetworkOccupied};
  endPoint.OnQueueActivity += {this, &ZentroNetworkStatusSurveillance::OnNetworkActivity};
  endPoint.OnQueueEmpty += {this, &ZentroNetworkStatusSurveillance::OnNetworkFree};
  NoxTimeManager::Instance().OnHuxTick += {this, &ZentroNetworkStatusSurveillance::OnTick};
}

void ZentroNetworkStatusSurveillance::OnDestroy() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &ZentroNetworkStatusSurveillance::OnTick};
}

void ZentroNetworkStatusSurveillance::OnNetworkOccupied() {
  if (std::exchange(m_networkFree, false)) StartTimers();
}

void ZentroNetworkStatusSurveillance::OnNetworkFree() {
  shortTimer = longTimer = 0;
  m_maySendReport = m_networkFree = true;
  Judge(IssueState::Good);
}

void ZentroNetworkStatusSurveillance::StartTimers() {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  if (!balance || !balance->client_config) return;  // the thresholds are unknown during the first login
  shortTimer = balance->client_config->WeakNetworkThresholdSec;
  longTimer = balance->client_config->BadNetworkThresholdSec;
}

void ZentroNetworkStatusSurveillance::OnTick() {
  if (m_networkFree) return;
  if (longTimer > 0 && --longTimer <= 0) OnLongTimerThreshold();
  if (shortTimer > 0 && --shortTimer <= 0) OnTimerThreshold();
}

void ZentroNetworkStatusSurveillance::OnTimerThreshold() {
  if (!IsCurrentRequestRetryDueToError()) Judge(IssueState::Weak);
}

void ZentroNetworkStatusSurveillance::OnLongTimerThreshold() {
  if (IsCurrentRequestRetryDueToError()) return;
  Judge(IssueState::Bad, BlockingNotice("ID_NETWORK_STATE_ISSUE_REQUEST_QUEUE", "ui_02_icn_wifi_01"));
  ReportBusyNetwork();
}

bool ZentroNetworkStatusSurveillance::IsCurrentRequestRetryDueToError() {
  const HttpEndPoint* endPoint = WatchedEndPoint();
  return endPoint && endPoint->DidCurrentRequestReturnErrors();
}

// Reports how well requests work, but not while the backend is unreachable: the notice about that stays until the
// backend is back, or the player has closed it.
void ZentroNetworkStatusSurveillance::Judge(IssueState state, std::optional<NetworkStateManager::IssueProps> props) {
  if (m_cutOffFor < kShowAfter || m_continuesWithoutPushes) SetState(state, std::move(props));
}

// Never replaces a disconnection, because the player has to answer that message.
void ZentroNetworkStatusSurveillance::SetState(IssueState state, std::optional<NetworkStateManager::IssueProps> props) {
  constexpr auto kBackend = NetworkStateManager::Category::Zentro;
  auto* manager = Hub::Find<NetworkStateManager>();
  if (manager && manager->GetIssueState(kBackend) != IssueState::Disconnected) {
    manager->SetState(kBackend, state, std::move(props));
  }
}

void ZentroNetworkStatusSurveillance::ReportBusyNetwork() {
  if (!std::exchange(m_maySendReport, false)) return;
  const HttpEndPoint& endPoint = *WatchedEndPoint();
  const auto busy = std::make_exception_ptr(std::runtime_error("NetworkIsReallyBusy"));
  BugsnagNox::Notify(busy, [&](BugsnagReport& report) {
    report.metadata = {
        {"context", "network"},
        {"Url", endPoint.Url},
        {"IsHavingNetworkProblems", endPoint.IsHavingNetworkProblems() ? "True" : "False"},
        {"InternetReachability", std::string(engine::EnumName(engine::platform::GetReachability()))},
        {"Diagnostics", Hux::JSON::Stringify(engine::WriteRecord(endPoint.GetDiagnosticData()))},
    };
  });
}

// ---- A backend that is out of reach

void ZentroNetworkStatusSurveillance::OnUpdate() {
  if (IsCutOff()) {
    const float before = std::exchange(m_cutOffFor, m_cutOffFor + engine::time::FrameTime());
    if (before < kShowAfter && m_cutOffFor >= kShowAfter) ShowNoConnection();
    if (before < kOfferToContinueAfter && m_cutOffFor >= kOfferToContinueAfter) OfferToContinue();
  } else if (std::exchange(m_cutOffFor, 0.0f) >= kShowAfter) {
    m_continuesWithoutPushes = false;
    engine::log::Info("The backend can be reached again");
    SetState(IssueState::Good);
  }
}

// Whether the backend is unreachable: during a login, requests keep failing; in a session, the push socket is not open.
bool ZentroNetworkStatusSurveillance::IsCutOff() {
  const Hub& hub = *Hub::Instance();
  switch (hub.State()) {
    case HubState::Idle: return false;
    case HubState::LoggingIn:
    case HubState::Connecting: return hub.ApiEndPoint()->IsHavingNetworkProblems();
    case HubState::Connected: break;
  }
  return hub.ProdderManager && hub.ProdderManager->GetSocketState() != Hux::Net::WebSocketState::Open;
}

void ZentroNetworkStatusSurveillance::ShowNoConnection() {
  engine::log::Warning("The backend cannot be reached");
  SetState(IssueState::Bad, BlockingNotice("ID_UI_SERVER_CANNOT_CONNECT", "ui_02_icn_wifiOff_01"));
  // This request goes out as soon as the backend can be reached. If the backend has dropped the session, the response
  // ends it here too.
  Hux::Zentro::EndPoint& endPoint = *Hub::Instance()->ApiEndPoint();
  if (Hub::Instance()->IsConnected()) endPoint.Service(endPoint.Post("/util/ping"));
}

// Lets the player continue without pushes, because some networks let requests through, but never sockets.
void ZentroNetworkStatusSurveillance::OfferToContinue() {
  const Hub& hub = *Hub::Instance();
  if (!hub.IsConnected() || hub.ApiEndPoint()->IsHavingNetworkProblems()) {
    m_cutOffFor = kShowAfter;  // wait another minute
    return;
  }
  SetState(IssueState::Good);  // otherwise the next notice would not appear, as it has the same state
  SetState(IssueState::Bad, NetworkStateManager::IssueProps{
                                .Title = "ID_NETWORK_STATE_NO_NEWS_TITLE",
                                .Description = "ID_NETWORK_STATE_NO_NEWS",
                                .IconSpriteName = "ui_02_icn_wifiOff_01",
                                .ButtonLabel = "ID_DISMISS",
                                .ButtonCallback = {this, &ZentroNetworkStatusSurveillance::ContinueWithoutPushes},
                                .VisualBlock = true,
                                .UIInputBlock = true});
}

void ZentroNetworkStatusSurveillance::ContinueWithoutPushes() {
  m_continuesWithoutPushes = true;
  SetState(IssueState::Good);
}
