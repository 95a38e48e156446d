#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/services/RateMyAppConfig.h"

namespace Hux::Zentro {

class EndPoint;

// The backend's request to ask the player for a rating of the game.
struct RateMyAppTrigger {
  bool InvalidIfNoRewards = false;
  std::string Version, Set;  // sent back with the answers
  bool AskHappy = false;
  std::string RateUrl;
  std::vector<RedeemerItem> RateRewards;
  std::string SuggestUrl;
  std::vector<RedeemerItem> SuggestRewards;

  RateMyAppTrigger() = default;
  RateMyAppTrigger(const engine::Json& table, bool invalidIfNoRewards);
  RateMyAppTrigger(bool invalidIfNoRewards, std::string version, std::string set, bool askHappy, std::string rateUrl,
                   std::vector<RedeemerItem> rateRewards, std::string suggestUrl,
                   std::vector<RedeemerItem> suggestRewards);
  bool IsValid() const;
  std::string ToString() const;
};

// Sends the player's answers. `version` and `set` come from the trigger. Callbacks receive an error first (empty on
// success).
class RateMyAppAPI {
 public:
  using Callback = Action<const std::string&, const engine::Json&>;

  explicit RateMyAppAPI(EndPoint& endPoint) : _endPoint(endPoint) {}
  void NotHappy(bool submittedEmail, const std::string& version, const std::string& set, const Callback& callback);
  void Happy(const std::string& version, const std::string& set, const Callback& callback);
  void RateLater(const std::string& version, const std::string& set, const Callback& callback);
  void RateNever(const std::string& version, const std::string& set, const Callback& callback);
  void RateComplete(const std::string& version, const std::string& set, const Callback& callback);

 private:
  static constexpr int RateMyAppAPIVersion = 1;
  void Post(std::string_view name, std::string_view route, engine::Json data, const Callback& callback);

  EndPoint& _endPoint;
};

// Holds the backend's request for a rating, and sends the player's answers. Callbacks receive an error first (empty on
// success). Without a valid trigger, the error is "tgr_inv".
class RateMyAppManager : public SubSystem {
 public:
  using Done = Action<const std::string&>;
  using Awarded = Action<const std::string&, const std::vector<RedeemerItem>&>;

  Action<> OnTriggerUpdated;
  RateMyAppTrigger Trigger;
  void ResetTrigger() { Trigger = {}; }
  void SetupDebugTrigger(bool askHappy, const std::optional<RedeemerItem>& reward);

  void SubmitUnHappy(bool submittedEmail, const Awarded& callback);
  void SubmitHappy(const Done& callback) { SendAnswer(&RateMyAppAPI::Happy, callback); }
  void RateLater(const Done& callback) { SendAnswer(&RateMyAppAPI::RateLater, callback); }
  void RateNever(const Done& callback) { SendAnswer(&RateMyAppAPI::RateNever, callback); }
  void RateComplete(const Awarded& callback);

  // The platform's own dialog; there is none here.
  bool HasOSRateMyApp() const { return false; }
  void DisplayOSRateMyApp() {}

  void Initialize(const Config& config) override;
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override {}
  void Async(const std::string& message, const Json& payload) override;

 private:
  using Request = std::function<void(RateMyAppAPI&, const std::string& version, const std::string& set,
                                     const RateMyAppAPI::Callback& callback)>;
  void SendAnswer(const Request& request, const Awarded& callback);
  void SendAnswer(const Request& request, const Done& callback);

  RateMyAppConfig Config;
  std::optional<RateMyAppAPI> Api;
};

}  // namespace Hux::Zentro
