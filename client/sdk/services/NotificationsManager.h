#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/services/NotificationNotes.h"
#include "client/sdk/services/NotificationsAPI.h"

namespace Hux::Zentro {

struct NotificationConfig;

// What the player's device tells him while he is away. The game and the backend schedule notes here; after each change
// the device gets all of them anew, in the next frame.
class NotificationsManager : public SubSystem, public Updatable {
 public:
  Action<const std::string&> OnLaunchedLocalNotification;  // the player came by tapping one; its id
  Action<> onEnteredForeground, onEnteredBackground;

  // ---- Notes. `when` is a time on the server's clock.
  // An unknown category counts as "global". Nothing is scheduled when the player does not want that kind, or the time
  // has passed.
  std::optional<LocalNotificationNote> ScheduleClientLocalNotification(const std::string& categoryName,
                                                                       const std::string& name,
                                                                       const std::string& message, int when,
                                                                       const std::string& callToAction,
                                                                       const std::string& action, int badge);
  void ScheduleLocalNotification(const LocalNotificationNote& note);  // one that is not valid takes back its namesake
  void RemoveLocalNotification(const std::string& uniqueName);        // "global-" and the name
  void RemoveAllClientLocalNotifications();                           // that the game made, or whose time has passed
  void RescheduleAllLocalNotifications();
  void RescheduleAllLocalNotificationsNow() { RescheduleAllLocalNotifications(); }
  void CancelScheduledNotifications();  // the device forgets them, until the next change
  void CancelScheduledNotificationIds(const std::vector<std::string>& uniqueNames);
  void ClearNotifications(bool clearRemote);  // that the device shows
  void SetBadgeNumber(int /*number*/) {}      // this device has none
  void RegisterForNotifications() {}          // it asks nobody
  // Moments after which the backend would have a device ask whether it may show notes. This one may at any.
  std::vector<std::string> ActiveRegistrationHooks = {"FTEComplete"};
  bool PushNotificationRegistrationHook(const std::string& /*key*/) const { return true; }
  std::vector<NotificationCategory> NotificationCategories() const { return _NotificationCategories; }

  // ---- The note by which the player came
  const NotificationParams* PrioritizedLocalNotification() const;  // or null
  void ProcessLocalNotifications(bool fromLogin);                  // forgets it
  // Leads where the note says, once after each login. False when it says nothing, or nobody knows the way.
  bool HandleNotificationCallToAction(bool allowToExecute);

  // ---- Messages from outside
  void RegisterPushToken(const std::string& token) { PushTokenToRegister = token; }
  void PushNotificationOpened(const Json& trackingData);
  // Tells the backend which categories the player wants.
  void AdjustNotificationFilters(const Action<const std::string&, bool>& callback);

  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override;
  void OnEnteredBackground() override;
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;
  int Version() const override { return 4; }
  std::string Name() const override { return "notify"; }

 private:
  const NotificationCategory* FindCategory(std::string_view name) const;
  void TakeNotes(const Json& notes);
  void ForwardEvent(const Json& payload);

  std::optional<NotificationsAPI> Api;
  std::string PushTokenToRegister;
  bool RegisteredAppToken = false;  // since the session began
  bool RescheduleNextFrame = false;
  std::optional<NotificationCategory> GlobalCategory;
  std::vector<NotificationCategory> _NotificationCategories;
  std::vector<NotificationStackingGroup> NotificationStackingGroups;
  std::map<std::string, LocalNotificationNote> ScheduledLocalNotifications;  // by unique name
  Id owner_;                                                                 // whose they are
  bool LocalNotificationsFromLogin = false;
  std::vector<NotificationParams> LocalNotifications;
};

}  // namespace Hux::Zentro
