#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/services/RateMyAppConfig.h"

namespace Hux::Zentro {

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
  bool IsValid() const;
  std::string ToString() const;
};

// Holds the backend's request for a rating, and sends the player's answers. Callbacks receive an error first, or "".
// Without a valid trigger, the error is "tgr_inv".
class RateMyAppManager : public SubSystem {
 public:
  using Done = Action<const std::string&>;
  using Awarded = Action<const std::string&, const std::vector<RedeemerItem>&>;

  Action<> OnTriggerUpdated;
  RateMyAppTrigger Trigger;
  void ResetTrigger() { Trigger = {}; }
  void SetupDebugTrigger(bool askHappy, const std::optional<RedeemerItem>& reward);

  void SubmitUnHappy(bool submittedEmail, const Awarded& callback);
  void SubmitHappy(const Done& callback) { Answer("happy", callback); }
  void RateLater(const Done& callback) { Answer("rate/later", callback); }
  void RateNever(const Done& callback) { Answer("rate/never", callback); }
  void RateComplete(const Awarded& callback);

  // The platform's own dialog; there is none here.
  bool HasOSRateMyApp() const { return false; }
  void DisplayOSRateMyApp() {}

  void Initialize(const Config& config) override;
  void Connect() override { SetState(SubSystemState::Connected); }
  void Disconnect(bool /*isLogout*/) override {}
  void Async(const std::string& message, const Json& payload) override;

 private:
  void Answer(std::string_view route, const Awarded& callback, Json data = Json::Table());
  void Answer(std::string_view route, const Done& callback);

  RateMyAppConfig Config;
};

}  // namespace Hux::Zentro
