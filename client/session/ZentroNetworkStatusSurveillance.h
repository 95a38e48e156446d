#pragma once

#include <string>

#include "client/session/NetworkStateManager.h"
#include "engine/scene/Component.h"

// Watches how long the backend takes for each request, and whether it can be reached at all, and tells the
// NetworkStateManager when the player should know. It lives as long as the hub.
class ZentroNetworkStatusSurveillance : public engine::Component {
 public:
  static void Initialize();  // requires a hub; does nothing if called again

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using IssueState = NetworkStateManager::IssueState;
  static constexpr float kShowAfter = 1;              // seconds before a lost connection is shown
  static constexpr float kOfferToContinueAfter = 60;  // seconds before the player may continue without pushes

  void OnNetworkOccupied();
  void OnNetworkActivity() { StartTimers(); }
  void OnNetworkFree();
  void OnTick();
  void StartTimers();
  void OnTimerThreshold();
  void OnLongTimerThreshold();
  void ReportBusyNetwork();
  static bool IsCutOff();
  static void ShowNoConnection();
  void OfferToContinue();
  void ContinueWithoutPushes();
  static bool IsCurrentRequestRetryDueToError();
  void Judge(IssueState state, std::optional<NetworkStateManager::IssueProps> props = {});
  static void SetState(IssueState state, std::optional<NetworkStateManager::IssueProps> props = {});

  bool m_maySendReport = true;            // one report at most until the network is free again
  bool m_networkFree = true;              // no request is sent or waiting
  float shortTimer = -1, longTimer = -1;  // seconds until the network counts as weak, and as bad; 0 or less: stopped
  float m_cutOffFor = 0;                  // seconds since the backend became unreachable; 0: reachable
  bool m_continuesWithoutPushes = false;  // the player continues without pushes
};
