/*
 * Keeps the scheduled notifications in a map by unique name and mirrors that map onto the device.
 * Calls from the game and messages that arrive through Async change the map and set
 * RescheduleNextFrame; Update then clears the device and schedules the map's valid entries again.
 * Connect fills the categories, stacking groups and launch notification from the login data, and
 * empties the map when a different player has logged in. Initialize must run before the rest,
 * because it creates the API object.
 */
#include "client/sdk/services/NotificationsManager.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/services/LocalNotificationService.h"
#include "client/sdk/services/TelemetryManager.h"
#include "client/sdk/services/URLManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace Hux::Zentro {

// ---- The session

void NotificationsManager::Initialize(const Config&) {
  Api.emplace(*Hub().ApiEndPoint());
  Hub().Owner().Add<NotificationWatch>();
  ProcessLocalNotifications(true);
}

// The same player logging in again keeps the scheduled notifications; a different one starts with
// an empty map. Clearing RegisteredAppToken makes the next Update ask for a full reschedule even
// if nothing has changed.
void NotificationsManager::Connect() {
  RegisteredAppToken = false;
  if (const Id player = Hub().LoginManager->LocalUserId(); engine::SetIfChanged(owner_, player)) {
    // Must come before the clear, because the names to cancel are read from the map.
    CancelScheduledNotifications();
    ScheduledLocalNotifications.clear();
  }
  // Login data without a "notify" table leaves the fields below as they were.
  if (const Json data = Dot::Object("notify", Hub().LoginManager->LoginData()); data.IsTable()) {
    LocalNotifications.clear();
    if (NotificationParams launch(data["launch"]); launch.IsValid()) LocalNotifications.push_back(std::move(launch));
    _NotificationCategories = Dot::List<NotificationCategory>("categories", data);
    const auto* global = FindCategory("global");
    // A copy rather than a pointer, because the list it comes from is emptied by Disconnect and
    // replaced by the next Connect.
    GlobalCategory = global ? std::optional(*global) : std::nullopt;
    NotificationStackingGroups = Dot::List<NotificationStackingGroup>("stackingGroups", data);
    ActiveRegistrationHooks = Dot::StringList("regHooks", data, ActiveRegistrationHooks);
  }
  SetState(SubSystemState::Connected);
}

// Leaves ScheduledLocalNotifications and owner_ alone, so that Connect can compare players and
// either schedule the entries again or drop them.
void NotificationsManager::Disconnect(bool /*isLogout*/) {
  PushTokenToRegister.clear();
  LocalNotifications.clear();
  _NotificationCategories.clear();
  NotificationStackingGroups.clear();
  SetState(SubSystemState::Disconnected);
}

void NotificationsManager::Update() {
  // The flag is tested before the statement below can set it, so a new session takes two calls:
  // the first sets RescheduleNextFrame, the second reschedules. Resetting the flag while reading
  // it merges several changes in one frame into a single pass.
  if (std::exchange(RescheduleNextFrame, false)) RescheduleAllLocalNotifications();
  // Schedules everything again in each new session, because the device may have lost its notifications.
  if (!std::exchange(RegisteredAppToken, true)) RescheduleNextFrame = true;
}

void NotificationsManager::OnEnteredBackground() {
  engine::NotifyAll("NotificationsManager.onEnteredBackground", onEnteredBackground);
}
void NotificationsManager::OnEnteredForeground() {
  engine::NotifyAll("NotificationsManager.onEnteredForeground", onEnteredForeground);
}

// ---- Notifications

const NotificationCategory* NotificationsManager::FindCategory(std::string_view name) const {
  return engine::Find(_NotificationCategories, name, &NotificationCategory::Category);
}

std::optional<LocalNotificationNote> NotificationsManager::ScheduleClientLocalNotification(
    const std::string& categoryName, const std::string& name, const std::string& message, int when,
    const std::string& callToAction, const std::string& action, int badge) {
  const auto* category = FindCategory(categoryName);
  if (!category && GlobalCategory) category = &*GlobalCategory;
  if (!category || !category->Enabled) return {};
  // Uses the name of the category that was found, not the one asked for. With "unheard-of" and
  // "ship" the note falls back to "global" and is stored as "global-ship", replacing an earlier
  // note of that name.
  LocalNotificationNote note(category->Category, name, message, badge, action, when, callToAction);
  // Returns here instead of passing the note on, because ScheduleLocalNotification would take an
  // invalid note as an order to remove the stored one with the same name.
  if (!note.IsValid()) return {};
  ScheduleLocalNotification(note);
  return note;
}

void NotificationsManager::ScheduleLocalNotification(const LocalNotificationNote& note) {
  if (note.IsValid()) {
    ScheduledLocalNotifications.insert_or_assign(note.UniqueName(), note);
  } else {
    RemoveLocalNotification(note.UniqueName());
  }
  RescheduleNextFrame = true;
}

void NotificationsManager::RemoveLocalNotification(const std::string& uniqueName) {
  // The device is told at once. The later reschedule would not do it, since it cancels the names
  // still in the map and this one has just been erased.
  if (ScheduledLocalNotifications.erase(uniqueName) > 0)
    LocalNotificationService::Instance().CancelNotification(uniqueName);
  RescheduleNextFrame = true;
}

void NotificationsManager::RemoveAllClientLocalNotifications() {
  // The names are collected first, because RemoveLocalNotification erases from the map and would
  // invalidate the iterator of a loop over it.
  std::vector<std::string> names;
  for (const auto& [name, note] : ScheduledLocalNotifications) {
    if (note.FromClient || !note.IsValid()) names.push_back(name);
  }
  for (const std::string& name : names) RemoveLocalNotification(name);
  RescheduleNextFrame = true;
}

void NotificationsManager::RescheduleAllLocalNotifications() {
  // Clearing and cancelling come first; done after the loop, cancelling would take away what had
  // just been scheduled.
  ClearNotifications(false);
  CancelScheduledNotifications();
  for (const auto& [name, note] : ScheduledLocalNotifications) {
    // A note that was valid when stored can expire later. It stays in the map but is not passed to
    // the device again.
    if (!note.IsValid()) continue;
    // Picks the first group that lists the note's category, or null if none does, in which case
    // the note is shown without a group.
    const auto* group = engine::FindIf(NotificationStackingGroups, [&note = note](const auto& each) {
      return engine::Contains(each.Categories, note.Category);
    });
    LocalNotificationService::Instance().ScheduleLocalNotification(note, group);
  }
}

void NotificationsManager::CancelScheduledNotifications() {
  std::vector<std::string> names;
  for (const auto& [name, note] : ScheduledLocalNotifications) names.push_back(name);
  CancelScheduledNotificationIds(names);
}

void NotificationsManager::CancelScheduledNotificationIds(const std::vector<std::string>& uniqueNames) {
  LocalNotificationService::Instance().CancelNotifications(uniqueNames);
}

void NotificationsManager::ClearNotifications(bool /*clearRemote*/) {
  LocalNotificationService::Instance().ClearAllNotifications();
}

// ---- The notification that opened the game

const NotificationParams* NotificationsManager::PrioritizedLocalNotification() const {
  return LocalNotifications.empty() ? nullptr : &LocalNotifications.front();
}

void NotificationsManager::ProcessLocalNotifications(bool fromLogin) {
  LocalNotifications.clear();
  ClearNotifications(false);
  LocalNotificationsFromLogin = fromLogin;
}

bool NotificationsManager::HandleNotificationCallToAction(bool allowToExecute) {
  // If the last ProcessLocalNotifications call passed false, a launch notification loaded since
  // then is discarded here. Setting the flag afterwards lets later calls keep theirs.
  if (!LocalNotificationsFromLogin) ProcessLocalNotifications(false);
  LocalNotificationsFromLogin = true;
  const auto* launch = PrioritizedLocalNotification();
  // The checks run from left to right, so the link is not opened when `allowToExecute` is false.
  // The launch notification stays in the list either way, and a later call can still follow it
  // until ProcessLocalNotifications, Connect or Disconnect clears the list.
  const bool isHandled = launch && allowToExecute && !launch->CallToAction.empty() &&
                         Hub().URLManager->HandleUrl(std::string(launch->CallToAction), "notification");
  ClearNotifications(false);
  return isHandled;
}

// ---- Push messages

void NotificationsManager::PushNotificationOpened(const Json& trackingData) {
  Telemetry::Event("notification/opened", 1, trackingData);
}

// The callback learns the outcome from its error argument; its bool is false whatever the backend
// answers.
void NotificationsManager::AdjustNotificationFilters(const Action<const std::string&, bool>& callback) {
  Api->AdjustNotificationFilters(_NotificationCategories, InSession([callback](const std::string& error, const Json&) {
                                   callback(error, false);
                                 }));
}

void NotificationsManager::Async(const std::string& message, const Json& payload) {
  const std::string lowerMessage = engine::ToLower(message);
  if (lowerMessage == "update") {
    // An "update" may carry one note or a list. A table with a note's name is wrapped into a list
    // of one; anything else is passed on as it is, and ScheduleNotes warns if it isn't a list.
    const bool isNote = payload.IsTable() && !LocalNotificationNote(payload).Name.empty();
    ScheduleNotes(isNote ? Json::List({payload}) : payload);
  } else if (lowerMessage == "update-multi") {
    ScheduleNotes(payload);
  } else if (lowerMessage == "remove") {
    RemoveLocalNotification(LocalNotificationNote(payload).UniqueName());
  } else if (lowerMessage == "braze-event") {
    ForwardEvent(payload);
  }
}

void NotificationsManager::ScheduleNotes(const Json& notes) {
  if (!notes.IsList()) engine::log::Warning("Async notifications weren't a list");
  for (const Json& each : notes.Items()) {
    // Entries without a name are skipped. An expired note is still passed on, because
    // ScheduleLocalNotification uses it to cancel the earlier one with its name.
    if (const LocalNotificationNote note(each); !note.Name.empty()) ScheduleLocalNotification(note);
  }
}

// Forwards an event to the studio's marketing service, unless the player has opted out.
void NotificationsManager::ForwardEvent(const Json& payload) {
  if (!payload["event"].IsNull() && TelemetryManager::MaySendToThirdParties()) {
    MarketingProfile::Instance().LogCustomEvent(Dot::String("event", payload), payload["properties"]);
  }
}

}  // namespace Hux::Zentro
