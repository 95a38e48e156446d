/*
 * Sends the device's push token and the player's category choices to the backend through a
 * borrowed endpoint, and hands the answers to the caller's callbacks.
 */
#include "client/sdk/services/NotificationsAPI.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/EndPoint.h"

namespace Hux::Zentro {

void NotificationsAPI::RegisterPushToken(const std::string& token, Action<const std::string&, bool> callback) {
  endPoint_.Post("/notifications/registertoken", {{"api", NotificationsAPIVersion}, {"token", token}},
                 [callback = std::move(callback)](const std::string& error, const engine::Json& result) {
                   callback(error, Dot::Bool("success", result));
                 });
}

void NotificationsAPI::AdjustNotificationFilters(const std::vector<NotificationCategory>& categories,
                                                 Action<const std::string&, const engine::Json&> callback) {
  // With nothing to report, the callback runs before this method returns, with no error and an
  // empty table, and no request is sent.
  if (categories.empty()) return callback("", engine::Json::Table());
  engine::Json list = engine::Json::List();
  for (const NotificationCategory& each : categories) {
    // The backend is told the opposite of the flag: a category with Enabled true goes out as
    // "filtered": false.
    list.Append(engine::Json::Table({{"category", each.Category}, {"filtered", !each.Enabled}}));
  }
  endPoint_.Post("/notifications/adjust_filters", {{"api", NotificationsAPIVersion}, {"categories", list}},
                 std::move(callback));
}

}  // namespace Hux::Zentro
