#pragma once

#include <string>
#include <vector>

#include "client/core/data/Collections.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// Collects events and sends them to the backend in batches. Events from before a session wait for it. Game code uses
// the facade Telemetry instead. Unless the player has opted out, some events also go to third-party services.
class TelemetryManager : public SubSystem, public Updatable {
 public:
  using AppOpenType = ::Telemetry::AppOpenType;

  static void Event(const std::string& name, int value, const Json& eventData = {});
  static void EventInternal(int time, const std::string& name, int value, const Json& eventData);
  static bool IsFiltered(const std::string& name);  // whether the backend does not want this event
  static inline int UserLevel = 0;                  // sent with every event

  void Flush();
  void AppOpen(AppOpenType type);
  void OnEnteredForeground() override { AppOpen(::Telemetry::WarmStart); }
  void OnEnteredBackground() override;

  void TutorialComplete(const std::string& tutorialId);
  void LevelUp(int level);
  void AchievementClaimed(const std::string& achievementId);
  void Payment(const IAP::Item& item, const IAP::Transaction& transaction);
  void Login();
  void OnLoggedIn() override { Login(); }  // too early at the first login, which the startup reports later
  void OfferView(const std::string& offerId);
  // Whether third-party services may receive data about the player, who can opt out. False without a session.
  static bool MaySendToThirdParties();
  // Sends an event to the third-party services. `eventValues` is a table of strings; the player's level is added.
  static void trackRichEvent(const std::string& eventName, Json eventValues);

  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override;

 private:
  struct Record {
    int time = 0;
    std::string name;
    int value = 0, level = 0;
    Json data;
  };
  static Collections::CircularBuffer<Record>& Buffer();
  static Json TakeRecords();

  static inline std::vector<std::string> _filter;  // prefixes of events that the backend does not want
  static inline float _flushInterval = 60;         // in seconds
  static inline float _flushTimer = 0;
};

}  // namespace Hux::Zentro
