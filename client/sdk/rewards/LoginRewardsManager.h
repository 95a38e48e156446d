#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/sdk/rewards/LoginRewardsStatus.h"

namespace Hux::Zentro {

// Holds the board of daily login rewards.
class LoginRewardsManager : public SubSystem, public Updatable {
 public:
  static constexpr int LoginRewardsAPIVersion = 1;

  LoginRewardsManager();

  const LoginRewardsStatus& Status() const { return status_; }
  const std::vector<LoginRewardsTile>& Tiles() const { return status_.Board.Tiles; }
  std::vector<LoginRewardsTile> GetTilesForRow(std::int32_t row) const;  // ordered by column
  bool IsTileClaimed(std::int32_t x, std::int32_t y, bool& isNewlyClaimed) const;
  void ClaimPrizes();  // call this once the player has seen them

  // Claims a tile. The callback receives an error or "", and the claimed tile or null. Afterwards, the backend sends
  // the new status by itself.
  void PickReward(std::int32_t x, std::int32_t y,
                  const Action<const std::string&, const LoginRewardsTileClaim*>& onComplete);

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override { SetState(SubSystemState::Disconnected); }
  void Update() override {}

 private:
  void OnFetch(const std::string& error, const Json& data);
  void OnAdminUpdate(const Json& payload);
  void Fetch(const Json& payload);

  LoginRewardsStatus status_;
};

}  // namespace Hux::Zentro
