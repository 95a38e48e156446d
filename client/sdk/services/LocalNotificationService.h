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

// Shows notes on the player's device at their time. This is a desktop's: it keeps them as long as the game runs, and
// the player sees those whose time comes while he is elsewhere.
class LocalNotificationService : public PlatformService<LocalNotificationService> {
 public:
  using Note = Zentro::LocalNotificationNote;
  using StackingGroup = Zentro::NotificationStackingGroup;

  virtual void ClearAllNotifications() {}  // that are shown; a desktop's go by themselves
  virtual void CancelNotifications(const std::vector<std::string>& uniqueNames);
  virtual void CancelNotification(const std::string& uniqueName) { CancelNotifications({uniqueName}); }
  // In place of one of that name. Returns what the device calls it. Without a group it stands by itself.
  virtual std::string ScheduleLocalNotification(const Note& note, const StackingGroup* group);

  std::vector<std::string> TakeDue();  // what they say. Any thread

 private:
  struct Scheduled {
    int when;
    std::string message;
  };
  std::mutex mutex_;
  std::map<std::string, Scheduled> scheduled_;
};

// Shows the desktop's notes while the player is away, also when no frames run.
class NotificationWatch : public engine::Component {
 protected:
  void OnPause(bool paused) override { Watch(paused, isFocused_); }
  void OnFocus(bool focused) override { Watch(isPaused_, focused); }

 private:
  void Watch(bool paused, bool focused);

  bool isPaused_ = false, isFocused_ = true;
  std::jthread watch_;  // while he is
};

}  // namespace Hux
