/*
 * Turns a push from the backend into a trigger, and sends the player's answers to it. Async
 * replaces the trigger and notifies the listeners. The answer methods meet in SendAnswer, which
 * checks the trigger and hands its version and set to a RateMyAppAPI method; Post then completes
 * and sends the request. The reply returns along the same path as an error and a list of awarded
 * items. Initialize must run before an answer is sent, because it creates the API object that
 * SendAnswer dereferences.
 */
#include "client/sdk/services/RateMyAppManager.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

// The flag comes from the configuration, not from the payload. The payload's "hash" becomes
// Version, and MakeAnswerData returns it as "hash" again.
RateMyAppTrigger::RateMyAppTrigger(const engine::Json& table, bool invalidIfNoRewards)
    : InvalidIfNoRewards(invalidIfNoRewards),
      Version(Dot::String("hash", table)),
      Set(Dot::String("set", table)),
      AskHappy(Dot::Bool("askHappy", table)),
      RateUrl(Dot::String("url", table)),
      RateRewards(Dot::List<RedeemerItem>("rrewards", table)),
      SuggestUrl(Dot::String("suggest", table)),
      SuggestRewards(Dot::List<RedeemerItem>("srewards", table)) {}

RateMyAppTrigger::RateMyAppTrigger(bool invalidIfNoRewards, std::string version, std::string set, bool askHappy,
                                   std::string rateUrl, std::vector<RedeemerItem> rateRewards, std::string suggestUrl,
                                   std::vector<RedeemerItem> suggestRewards)
    : InvalidIfNoRewards(invalidIfNoRewards),
      Version(std::move(version)),
      Set(std::move(set)),
      AskHappy(askHappy),
      RateUrl(std::move(rateUrl)),
      RateRewards(std::move(rateRewards)),
      SuggestUrl(std::move(suggestUrl)),
      SuggestRewards(std::move(suggestRewards)) {}

bool RateMyAppTrigger::IsValid() const {
  // With the flag set, one empty list is enough: two rating rewards without a suggestion reward
  // are invalid. A default-constructed trigger fails the next check because its strings are empty,
  // which is how ResetTrigger blocks further answers.
  if (InvalidIfNoRewards && (RateRewards.empty() || SuggestRewards.empty())) return false;
  return !Version.empty() && !Set.empty() && !RateUrl.empty() && !SuggestUrl.empty();
}

std::string RateMyAppTrigger::ToString() const {
  return fmt::format(
      "Valid:{} AskHappy:{} RateUrl:{} RateRewards:{} SuggestionUrl:{} SuggestionRewards:{} Version:{} Set:{}",
      IsValid() ? "True" : "False", AskHappy ? "True" : "False", RateUrl, RateRewards.size(), SuggestUrl,
      SuggestRewards.size(), Version, Set);
}

// ---- Requests

static engine::Json MakeAnswerData(const std::string& version, const std::string& set) {
  return engine::Json::Table({{"hash", version}, {"set", set}});
}

void RateMyAppAPI::NotHappy(bool submittedEmail, const std::string& version, const std::string& set,
                            const Callback& callback) {
  engine::Json data = MakeAnswerData(version, set);
  data.Set("email", submittedEmail);
  Post("NotHappy", "nothappy", std::move(data), callback);
}
void RateMyAppAPI::Happy(const std::string& version, const std::string& set, const Callback& callback) {
  Post("Happy", "happy", MakeAnswerData(version, set), callback);
}
void RateMyAppAPI::RateLater(const std::string& version, const std::string& set, const Callback& callback) {
  Post("RateLater", "rate/later", MakeAnswerData(version, set), callback);
}
void RateMyAppAPI::RateNever(const std::string& version, const std::string& set, const Callback& callback) {
  Post("RateNever", "rate/never", MakeAnswerData(version, set), callback);
}
void RateMyAppAPI::RateComplete(const std::string& version, const std::string& set, const Callback& callback) {
  Post("RateComplete", "rate/complete", MakeAnswerData(version, set), callback);
}

// The route "rate/later" becomes "/ratemyapp/rate/later". The reply handler keeps `name` as a
// view, so callers must pass text that outlives the request, such as the literals above.
void RateMyAppAPI::Post(std::string_view name, std::string_view route, engine::Json data, const Callback& callback) {
  data.Set("api", RateMyAppAPIVersion);
  _endPoint.Post(fmt::format("/ratemyapp/{}", route), data,
                 [name, callback](const std::string& error, const engine::Json& result) {
                   if (!error.empty()) engine::log::Info("{} Error: {}", name, error);
                   callback(error, result);
                 });
}

// ---- The request for a rating

void RateMyAppManager::Initialize(const Zentro::Config& config) {
  Config = config.RateMyAppConfig;
  Api.emplace(*Hub().ApiEndPoint());
}

void RateMyAppManager::Async(const std::string& message, const Json& payload) {
  if (engine::ToLower(message) != "trigger") return;
  // Replaces the old trigger even if the new one is invalid. The listeners are notified in both
  // cases, so they need IsValid to tell them apart.
  Trigger = RateMyAppTrigger(payload, Config.InvalidIfNoRewards);
  engine::NotifyAll("RateMyAppManager.OnTriggerUpdated", OnTriggerUpdated);
}

void RateMyAppManager::SetupDebugTrigger(bool askHappy, const std::optional<RedeemerItem>& reward) {
  std::vector<RedeemerItem> rewards;
  if (reward && reward->IsValid()) rewards.push_back(*reward);
  // The "test" strings make the trigger valid. Without a usable reward both lists are empty, which
  // passes because the flag is false.
  Trigger = RateMyAppTrigger(/*invalidIfNoRewards=*/false, "test", "test", askHappy, "test", rewards, "test", rewards);
}

void RateMyAppManager::SubmitUnHappy(bool submittedEmail, const Awarded& callback) {
  // Binds the extra argument, so that the call fits Request; `rest` is the version, the set and
  // the callback.
  SendAnswer([submittedEmail](RateMyAppAPI& api, const auto&... rest) { api.NotHappy(submittedEmail, rest...); },
             callback);
}
void RateMyAppManager::RateComplete(const Awarded& callback) { SendAnswer(&RateMyAppAPI::RateComplete, callback); }

void RateMyAppManager::SendAnswer(const Request& request, const Done& callback) {
  // The explicit Awarded selects the other overload, so both kinds of callback share one check and
  // one way of sending.
  SendAnswer(request, Awarded([callback](const std::string& error, const auto&) { callback(error); }));
}

void RateMyAppManager::SendAnswer(const Request& request, const Awarded& callback) {
  // The callback runs here before SendAnswer returns, and nothing is sent.
  if (!Trigger.IsValid()) return callback("tgr_inv", {});
  request(*Api, Trigger.Version, Trigger.Set, InSession([callback](const std::string& error, const Json& result) {
    callback(error, Dot::List<RedeemerItem>("awarded", result));
  }));
}

}  // namespace Hux::Zentro
