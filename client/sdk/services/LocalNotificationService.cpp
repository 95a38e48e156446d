/*
 * Keeps scheduled notes in a map by unique name and shows them from a background thread while the
 * player is away. Pause and focus events both lead to UpdateWatch, which starts or ends that
 * thread and tells the NotificationsManager. The game's threads and the watch share the map, so
 * each access holds the mutex.
 */
#include "client/sdk/services/LocalNotificationService.h"

#include <chrono>
#include <condition_variable>
#include <utility>

#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/NotificationsManager.h"
#include "engine/platform/Platform.h"

namespace Hux {

void LocalNotificationService::CancelNotifications(const std::vector<std::string>& uniqueNames) {
  const std::lock_guard lock(mutex_);
  for (const std::string& name : uniqueNames) scheduled_.erase(name);
}

std::string LocalNotificationService::ScheduleLocalNotification(const Note& note, const StackingGroup*) {
  const std::lock_guard lock(mutex_);
  scheduled_.insert_or_assign(note.UniqueName(), Scheduled{note.When, note.Message});
  return note.UniqueName();
}

std::vector<std::string> LocalNotificationService::TakeDue() {
  const std::lock_guard lock(mutex_);
  std::vector<std::string> messages;
  // Messages come out in the order of their unique names, not of their times, because the map is
  // walked in key order.
  std::erase_if(scheduled_, [&, now = Time::Now()](const auto& entry) {
    const bool isDue = entry.second.when <= now;
    if (isDue) messages.push_back(entry.second.message);
    return isDue;
  });
  return messages;
}

void NotificationWatch::UpdateWatch(bool paused, bool focused) {
  const bool hasResumed = std::exchange(isPaused_, paused) && !paused;
  isFocused_ = focused;
  const bool isAway = paused || !focused;
  // A game that resumes behind another window begins again, because the hub, an earlier component of the same object,
  // has just canceled all notifications.
  if (isAway == watch_.joinable() && !hasResumed) return;
  // Assigning an empty jthread asks the old thread to stop and joins it, so two watches can't run
  // at once. The stop token also ends its wait, which keeps the join short.
  watch_ = {};
  auto* notifications = Zentro::Hub::Find<Zentro::NotificationsManager>();
  if (!isAway) {
    if (notifications) notifications->OnEnteredForeground();
    return;
  }
  auto& service = LocalNotificationService::Instance();
  service.TakeDue();  // drops notifications that became due while the player was in the game
  if (notifications) notifications->OnEnteredBackground();
  watch_ = std::jthread([&service](const std::stop_token& stop) {
    std::mutex mutex;
    // This lock guards no data; wait_for needs one. The predicate is always false, so each wait
    // lasts a full second unless a stop is requested.
    std::unique_lock lock(mutex);
    std::condition_variable_any tick;
    while (!stop.stop_requested()) {
      for (const std::string& message : service.TakeDue()) engine::platform::Notify(message);
      tick.wait_for(lock, stop, std::chrono::seconds(1), [] { return false; });
    }
  });
}

}  // namespace Hux
