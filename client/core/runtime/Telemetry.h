#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux::IAP {
class Item;
class Transaction;
}  // namespace Hux::IAP

// Records telemetry for code that has no access to the backend hub. While there is no hub, only SetUserLevel and Event
// have an effect. Main thread.
class Telemetry {
 public:
  enum AppOpenType { ColdStart = 0, WarmStart = 1, WarmRestart = 2 };

  // Implemented by the telemetry manager, which installs itself when the program starts.
  class Manager {
   public:
    virtual ~Manager() = default;
    virtual void SetUserLevel(int level) = 0;
    virtual void Event(const std::string& name, int value, const engine::Json& eventData) = 0;
    virtual void Flush() = 0;
    virtual void AppOpen(AppOpenType type) = 0;
    virtual void TutorialComplete(const std::string& tutorialId) = 0;
    virtual void LevelUp(int level) = 0;
    virtual void AchievementClaimed(const std::string& achievementId) = 0;
    virtual void Payment(const Hux::IAP::Item& item, const Hux::IAP::Transaction& transaction) = 0;
    virtual void Login() = 0;
    virtual void OfferView(const std::string& offerId) = 0;
  };
  static void Install(Manager* manager);

  static void SetUserLevel(int level);  // included in every later event
  static void Event(const std::string& name, int value, const engine::Json& eventData = {});

  static void Flush();
  static void AppOpen(AppOpenType type);
  static void TrackTutorialComplete(const std::string& tutorialId);
  static void TrackLevelUp(int level);
  static void TrackAchievementClaimed(const std::string& achievementId);
  static void TrackPayment(const Hux::IAP::Item& item, const Hux::IAP::Transaction& transaction);
  static void TrackLogin();
  static void TrackOfferView(const std::string& offerId);
};
