/*
 * Tells the player when the backend's request queue stays busy for too long. Events of the end
 * point start, restart and stop two countdowns, and each tick of NoxTimeManager lowers them. A
 * countdown that runs out sets the state to weak or bad, unless the current request is being
 * retried after errors. An empty queue sets the state to good and allows the next report.
 */
#include "client/session/ZentroNetworkStatusSurveillance.h"

#include <stdexcept>

#include "client/core/data/JSON.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxTimeManager.h"
#include "engine/platform/Platform.h"
#include "engine/scene/SceneObject.h"

using Hux::Zentro::HttpEndPoint;
using Hux::Zentro::Hub;

REGISTER_CLASS(ZentroNetworkStatusSurveillance, engine::Component);

// Null without a hub, or if its API end point is not an HttpEndPoint.
static HttpEndPoint* WatchedEndPoint() {
  const Hub* hub = Hub::Instance();
  return hub ? dynamic_cast<HttpEndPoint*>(hub->ApiEndPoint()) : nullptr;
}

void ZentroNetworkStatusSurveillance::Initialize() {
  // OnCreate uses the end point without a check of its own, so a missing one has to be caught
  // here.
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
  // NoxTimeManager is not part of this component, so it would go on calling a destroyed object if
  // the handler stayed.
  NoxTimeManager::Instance().OnHuxTick -= {this, &ZentroNetworkStatusSurveillance::OnTick};
}

void ZentroNetworkStatusSurveillance::OnNetworkOccupied() {
  // Only the change from free to occupied starts the countdowns. While the queue stays occupied,
  // they are restarted by activity alone.
  if (std::exchange(m_networkFree, false)) StartTimers();
}

void ZentroNetworkStatusSurveillance::OnNetworkFree() {
  // Zero stops both countdowns, so a late tick can't report a request that is already done.
  shortTimer = longTimer = 0;
  m_maySendReport = m_networkFree = true;
  SetState(IssueState::Good);
}

// Gives both countdowns their full length again, so the thresholds apply to the time since the
// last activity, not to the whole busy phase.
void ZentroNetworkStatusSurveillance::StartTimers() {
  const BalanceData* balance = BalanceDataFacade::Instance().balancedata;
  if (!balance || !balance->client_config) return;  // the thresholds are unknown during the first login
  shortTimer = balance->client_config->WeakNetworkThresholdSec;
  longTimer = balance->client_config->BadNetworkThresholdSec;
}

void ZentroNetworkStatusSurveillance::OnTick() {
  if (m_networkFree) return;
  // A threshold of 3 runs out on the third tick, and so does 2.5, which falls to -0.5. The check
  // for a positive value lets each countdown fire once, until StartTimers sets it again.
  if (longTimer > 0 && --longTimer <= 0) OnLongTimerThreshold();
  if (shortTimer > 0 && --shortTimer <= 0) OnTimerThreshold();
}

void ZentroNetworkStatusSurveillance::OnTimerThreshold() {
  // The countdown is used up even if the state stays as it is, so the next chance comes only after
  // new activity.
  if (!IsCurrentRequestRetryDueToError()) SetState(IssueState::Weak);
}

void ZentroNetworkStatusSurveillance::OnLongTimerThreshold() {
  if (IsCurrentRequestRetryDueToError()) return;
  // Unlike the weak state, this one brings a message and blocks the screen and its input.
  SetState(IssueState::Bad, NetworkStateManager::IssueProps{.Description = "ID_NETWORK_STATE_ISSUE_REQUEST_QUEUE",
                                                            .IconSpriteName = "ui_02_icn_wifi_01",
                                                            .VisualBlock = true,
                                                            .UIInputBlock = true});
  ReportBusyNetwork();
}

bool ZentroNetworkStatusSurveillance::IsCurrentRequestRetryDueToError() {
  const HttpEndPoint* endPoint = WatchedEndPoint();
  return endPoint && endPoint->DidCurrentRequestReturnErrors();
}

// Never replaces a disconnection, because the player has to answer that message.
void ZentroNetworkStatusSurveillance::SetState(IssueState state, std::optional<NetworkStateManager::IssueProps> props) {
  constexpr auto kBackend = NetworkStateManager::Category::Zentro;
  // If there is no manager, the change is dropped and not made up for later.
  auto* manager = Hub::Find<NetworkStateManager>();
  if (manager && manager->GetIssueState(kBackend) != IssueState::Disconnected) {
    manager->SetState(kBackend, state, std::move(props));
  }
}

void ZentroNetworkStatusSurveillance::ReportBusyNetwork() {
  // Activity can restart the long countdown within one busy phase, so it may run out several
  // times. Only the first time sends a report, until OnNetworkFree allows another.
  if (!std::exchange(m_maySendReport, false)) return;
  const HttpEndPoint& endPoint = *WatchedEndPoint();
  // Nothing is thrown here. The exception is only made because Notify takes a pointer to one.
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
