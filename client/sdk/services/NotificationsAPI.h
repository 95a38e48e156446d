#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/services/NotificationNotes.h"

namespace Hux::Zentro {

class EndPoint;

// Tells the backend how to reach this device, and which notifications the player wants. Callbacks receive an error
// first (empty on success).
class NotificationsAPI {
 public:
  explicit NotificationsAPI(EndPoint& endPoint) : endPoint_(endPoint) {}
  void RegisterPushToken(const std::string& token, Action<const std::string&, bool> callback);
  // Reports which categories the player wants.
  void AdjustNotificationFilters(const std::vector<NotificationCategory>& categories,
                                 Action<const std::string&, const engine::Json&> callback);

 private:
  static constexpr int NotificationsAPIVersion = 3;
  EndPoint& endPoint_;
};

}  // namespace Hux::Zentro
