/*
 * Turns the log's requests into GET and POST calls on the endpoint and reduces each Response to
 * what the caller needs. Each call carries LogAPIVersion.
 */
#include "client/session/logs/LogAPI.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"

using Hux::Zentro::Response;

void LogAPI::FetchLog(Hux::Action<const std::string&, const Json&> callback) {
  _api.Get("/user_logs/fetch", {{"api", LogAPIVersion}}, [callback = std::move(callback)](Response& response) {
    // The error text comes with a null Json, so a caller can test the table and keep its old log.
    if (!response.sucessful) return callback(response.localizedError(), nullptr);
    callback({}, response.hashtable());
  });
}

void LogAPI::ClaimReward(const std::string& id, Hux::Action<bool> callback) {
  _api.Post("/user_logs/claimReward", {{"api", LogAPIVersion}, {"rewardId", id}},
            [callback = std::move(callback)](Response& response) { callback(response.sucessful); });
}

void LogAPI::ClaimAllRewards(std::string_view type, Hux::Action<bool, const Json&> callback) {
  // The type is part of the path: "progress" posts to /user_logs/claimAllRewards/progress.
  _api.Post("/user_logs/claimAllRewards/" + std::string(type), {{"api", LogAPIVersion}},
            [callback = std::move(callback)](Response& response) {
              callback(response.sucessful, response.sucessful ? response.hashtable() : Json());
            });
}
