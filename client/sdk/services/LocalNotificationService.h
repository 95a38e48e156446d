#pragma once

#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "client/core/runtime/PlatformService.h"
#include "client/sdk/services/NotificationNotes.h"
#include "engine/scene/Component.h"

namespace Hux {

// Schedules notifications, which the player's device shows when they are due. This implementation is for desktops: it
// keeps notifications only while the game runs, and shows only those that become due while the player is away.
class LocalNotificationService : public PlatformService<LocalNotificationService> {
 public:
  using Note = Zentro::LocalNotificationNote;
  using StackingGroup = Zentro::NotificationStackingGroup;

  virtual void ClearAllNotifications() {}  // removes shown notifications; on a desktop they disappear by themselves
  virtual void CancelNotifications(const std::vector<std::string>& uniqueNames);
  virtual void CancelNotification(const std::string& uniqueName) { CancelNotifications({uniqueName}); }
  // Schedules a notification, and replaces any with the same unique name. Returns the device's ID for it. Without a
  // group, it is shown separately.
  virtual std::string ScheduleLocalNotification(const Note& note, const StackingGroup* group);

  std::vector<std::string> TakeDue();  // removes due notifications and returns their messages. Any thread

 private:
  struct Scheduled {
    int when;
    std::string message;
  };
  std::mutex mutex_;
  std::map<std::string, Scheduled> scheduled_;
};

// Shows a desktop's notifications while the player is away or uses another window, even if no frames run.
class NotificationWatch : public engine::Component {
 protected:
  void OnPause(bool paused) override { UpdateWatch(paused, isFocused_); }
  void OnFocus(bool focused) override { UpdateWatch(isPaused_, focused); }

 private:
  void UpdateWatch(bool paused, bool focused);

  bool isPaused_ = false, isFocused_ = true;
  std::jthread watch_;  // runs while the player is away
};

}  // namespace Hux
