#pragma once

#include <string>

#include "client/session/NetworkStateManager.h"
#include "engine/scene/Component.h"

// Watches how long the backend takes for each request, and whether it can be reached at all, and tells the
// NetworkStateManager when the player should know. It lives as long as the hub.
class ZentroNetworkStatusSurveillance : public engine::Component {
 public:
  static void Initialize();  // when there is a hub; once

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  using IssueState = NetworkStateManager::IssueState;
  static constexpr float kPatience = 1;      // in seconds: for so long a lost connection is no news
  static constexpr float kLongPatience = 60;  // and for so long the player has to wait for it

  void OnNetworkOccupied();
  void OnNetworkActivity() { StartTimers(); }
  void OnNetworkFree();
  void OnTick();
  void StartTimers();
  void OnTimerThreshold();
  void OnLongTimerThreshold();
  void ReportBusyNetwork();
  static bool IsCutOff();
  static void TellCutOff();
  void LetPlayerGoOn();
  void GoOn();
  static bool IsCurrentRequestRetryDueToError();
  void Judge(IssueState state, std::optional<NetworkStateManager::IssueProps> props = {});
  static void SetState(IssueState state, std::optional<NetworkStateManager::IssueProps> props = {});

  bool m_maySendReport = true;            // of the present time without a free network
  bool m_networkFree = true;              // nothing is on its way, and nothing waits
  float shortTimer = -1, longTimer = -1;  // seconds until the network counts as weak, and as bad
  float m_cutOffFor = 0;                  // in seconds
  bool m_goesOnWithout = false;           // the player plays on, though pushes do not come
};
