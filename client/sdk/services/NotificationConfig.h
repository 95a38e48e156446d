#pragma once

#include <string>

#include "engine/platform/Preferences.h"

namespace Hux::Zentro {

struct NotificationConfig {
  static constexpr const char* PREF_LOCAL_NOTIF_MAX_DELAY = "zentro.notif.local.delay.max";

  std::string SenderID;  // id of the project that sends push messages to the device
  bool AutomaticPushRegistration = false;
  int LocalNotificationMaxDelaySeconds = engine::preferences::Integer(PREF_LOCAL_NOTIF_MAX_DELAY, 300);
};

}  // namespace Hux::Zentro
