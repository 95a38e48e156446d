#include "client/sdk/services/RateMyAppManager.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

RateMyAppTrigger::RateMyAppTrigger(const engine::Json& table, bool invalidIfNoRewards)
    : InvalidIfNoRewards(invalidIfNoRewards),
      Version(Dot::String("hash", table)),
      Set(Dot::String("set", table)),
      AskHappy(Dot::Bool("askHappy", table)),
      RateUrl(Dot::String("url", table)),
      RateRewards(Dot::List<RedeemerItem>("rrewards", table)),
      SuggestUrl(Dot::String("suggest", table)),
      SuggestRewards(Dot::List<RedeemerItem>("srewards", table)) {}

bool RateMyAppTrigger::IsValid() const {
  if (InvalidIfNoRewards && (RateRewards.empty() || SuggestRewards.empty())) return false;
  return !Version.empty() && !Set.empty() && !RateUrl.empty() && !SuggestUrl.empty();
}

std::string RateMyAppTrigger::ToString() const {
  return fmt::format(
      "Valid:{} AskHappy:{} RateUrl:{} RateRewards:{} SuggestionUrl:{} SuggestionRewards:{} Version:{} Set:{}",
      IsValid() ? "True" : "False", AskHappy ? "True" : "False", RateUrl, RateRewards.size(), SuggestUrl,
      SuggestRewards.size(), Version, Set);
}

void RateMyAppManager::Initialize(const Zentro::Config& config) { Config = config.RateMyAppConfig; }

void RateMyAppManager::Async(const std::string& message, const Json& payload) {
  if (engine::ToLower(message) != "trigger") return;
  Trigger = RateMyAppTrigger(payload, Config.InvalidIfNoRewards);
  engine::NotifyAll("RateMyAppManager.OnTriggerUpdated", OnTriggerUpdated);
}

void RateMyAppManager::SetupDebugTrigger(bool askHappy, const std::optional<RedeemerItem>& reward) {
  Trigger = {};
  Trigger.Version = Trigger.Set = Trigger.RateUrl = Trigger.SuggestUrl = "test";
  Trigger.AskHappy = askHappy;
  if (reward && reward->IsValid()) Trigger.RateRewards = Trigger.SuggestRewards = {*reward};
}

void RateMyAppManager::SubmitUnHappy(bool submittedEmail, const Awarded& callback) {
  Answer("nothappy", callback, Json::Table({{"email", submittedEmail}}));
}
void RateMyAppManager::RateComplete(const Awarded& callback) { Answer("rate/complete", callback); }

void RateMyAppManager::Answer(std::string_view route, const Done& callback) {
  Answer(route, Awarded([callback](const std::string& error, const auto&) { callback(error); }));
}

void RateMyAppManager::Answer(std::string_view route, const Awarded& callback, Json data) {
  constexpr int RateMyAppAPIVersion = 1;
  if (!Trigger.IsValid()) return callback("tgr_inv", {});
  data.Set("api", RateMyAppAPIVersion);
  data.Set("hash", Trigger.Version);
  data.Set("set", Trigger.Set);
  Hub().ApiEndPoint()->Post("/ratemyapp/" + std::string(route), data,
                            InSession([callback](const std::string& error, const Json& result) {
                              callback(error, Dot::List<RedeemerItem>("awarded", result));
                            }));
}

}  // namespace Hux::Zentro
