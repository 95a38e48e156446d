#pragma once

#include <optional>
#include <string>

#include "client/session/NetworkStateManager.h"
#include "engine/scene/Component.h"

// Watches how long the backend takes for each request, and tells the NetworkStateManager when the player should know.
// It lives as long as the hub.
class ZentroNetworkStatusSurveillance : public engine::Component {
 public:
  static void Initialize();  // requires a hub; does nothing if called again

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  using IssueState = NetworkStateManager::IssueState;

  void OnNetworkOccupied();
  void OnNetworkActivity() { StartTimers(); }
  void OnNetworkFree();
  void OnTick();
  void StartTimers();
  void OnTimerThreshold();
  void OnLongTimerThreshold();
  void ReportBusyNetwork();
  static bool IsCurrentRequestRetryDueToError();
  static void SetState(IssueState state, std::optional<NetworkStateManager::IssueProps> props = {});

  bool m_maySendReport = true;  // allows one report until the network is free again
  bool m_networkFree = true;    // whether no request is pending
  // Countdowns; 0 or less: stopped.
  float shortTimer = -1;  // seconds until the network counts as weak
  float longTimer = -1;   // seconds until the network counts as bad
};
