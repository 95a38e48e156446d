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

// Schedules the notifications that the device shows while the player is away. After each change by the game or the
// backend, all of them are passed to the device again in the next frame.
class NotificationsManager : public SubSystem, public Updatable {
 public:
  Action<const std::string&> OnLaunchedLocalNotification;  // receives the ID of a tapped notification; not called yet
  Action<> onEnteredForeground, onEnteredBackground;

  // ---- Notifications
  // Schedules a notification for `when`, a time on the server's clock. An unknown category counts as "global". Returns
  // nothing if the player has disabled the category, or the time has passed.
  std::optional<LocalNotificationNote> ScheduleClientLocalNotification(const std::string& categoryName,
                                                                       const std::string& name,
                                                                       const std::string& message, int when,
                                                                       const std::string& callToAction,
                                                                       const std::string& action, int badge);
  void ScheduleLocalNotification(const LocalNotificationNote& note);  // an invalid note cancels the one with its name
  void RemoveLocalNotification(const std::string& uniqueName);        // `uniqueName`: category + "-" + name
  void RemoveAllClientLocalNotifications();                           // removes the game's own, and expired ones
  void RescheduleAllLocalNotifications();
  void RescheduleAllLocalNotificationsNow() { RescheduleAllLocalNotifications(); }
  void CancelScheduledNotifications();  // cancels them only on the device; the next change schedules them again
  void CancelScheduledNotificationIds(const std::vector<std::string>& uniqueNames);
  void ClearNotifications(bool clearRemote);  // removes notifications that the device is showing
  void SetBadgeNumber(int /*number*/) {}      // not supported on this device
  void RegisterForNotifications() {}          // this device needs no permission
  // Events after which the backend wants a device to ask for permission to show notifications. This device needs no
  // permission, so PushNotificationRegistrationHook accepts any event.
  std::vector<std::string> ActiveRegistrationHooks = {"FTEComplete"};
  bool PushNotificationRegistrationHook(const std::string& /*key*/) const { return true; }
  std::vector<NotificationCategory> NotificationCategories() const { return _NotificationCategories; }

  // ---- The notification that opened the game
  const NotificationParams* PrioritizedLocalNotification() const;  // null if there is none
  void ProcessLocalNotifications(bool fromLogin);                  // discards the notification that opened the game
  // Follows the notification's link if `allowToExecute` is set. Returns whether a handler accepted the link.
  bool HandleNotificationCallToAction(bool allowToExecute);

  // ---- Push messages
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
  void ScheduleNotes(const Json& notes);
  void ForwardEvent(const Json& payload);

  std::optional<NotificationsAPI> Api;
  std::string PushTokenToRegister;
  bool RegisteredAppToken = false;  // whether Update has run in this session
  bool RescheduleNextFrame = false;
  std::optional<NotificationCategory> GlobalCategory;
  std::vector<NotificationCategory> _NotificationCategories;
  std::vector<NotificationStackingGroup> NotificationStackingGroups;
  std::map<std::string, LocalNotificationNote> ScheduledLocalNotifications;  // by unique name
  Id owner_;  // the player to whom the scheduled notifications belong
  bool LocalNotificationsFromLogin = false;
  std::vector<NotificationParams> LocalNotifications;
};

}  // namespace Hux::Zentro
