/*
 * Keeps the status of the player's login rewards and claims tiles from the backend. Login data,
 * replies to "sync" and "admin-update" messages all go through OnFetch, which replaces the status
 * as a whole. A claim does not touch that status; its result goes only to the caller's callback.
 */
#include "client/sdk/rewards/LoginRewardsManager.h"

#include <algorithm>

#include "client/core/data/JSON.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

LoginRewardsManager::LoginRewardsManager() {
  // This message carries the new data itself, whereas "sync" only triggers a request and its
  // payload is ignored.
  On<Json>("admin-update", &LoginRewardsManager::OnAdminUpdate);
  On<Json>("sync", &LoginRewardsManager::Fetch);
}

void LoginRewardsManager::Connect() {
  const Json& loginSection = Hub().LoginManager->LoginData()["loginrewards"];
  // The empty error lets login data take the same path as a successful reply.
  if (loginSection.IsTable()) OnFetch("", loginSection);
  SetState(SubSystemState::Connected);
}

void LoginRewardsManager::OnFetch(const std::string& error, const Json& data) {
  // Returning here keeps the previous status after a failed fetch.
  if (!error.empty()) {
    engine::log::Info("ExecuteLoginRewardStep Error: {}", error);
    return engine::log::Error("Error Fetching Login Rewards: {}", error);
  }
  status_ = LoginRewardsStatus(data);
}

void LoginRewardsManager::OnAdminUpdate(const Json& payload) {
  // Accepts a table or text that holds JSON. Anything else is dropped below, so it cannot
  // overwrite the current status.
  const Json data = payload.IsText() ? JSON::Parse(payload.Text()) : payload;
  if (data.IsTable()) OnFetch("", data);
}

void LoginRewardsManager::Fetch(const Json&) {
  Hub().ApiEndPoint()->Post("/loginrewards/fetch", {{"api", LoginRewardsAPIVersion}},
                            InSession({this, &LoginRewardsManager::OnFetch}));
}

void LoginRewardsManager::PickReward(std::int32_t x, std::int32_t y,
                                     const Action<const std::string&, const LoginRewardsTileClaim*>& onComplete) {
  Hub().ApiEndPoint()->Post("/loginrewards/claim", {{"api", LoginRewardsAPIVersion}, {"x", x}, {"y", y}},
                            InSession([onComplete](const std::string& error, const Json& result) {
                              // The result decides, not the error, so the callback can get a claim
                              // together with an error text.
                              if (result.IsTable()) {
                                const LoginRewardsTileClaim claim(result["tile"]);
                                // `claim` lives only until the callback returns; a caller that
                                // needs it longer must copy it.
                                return onComplete(error, &claim);
                              }
                              // A reply without a table counts as a failure even if the error is
                              // empty. Callers must therefore test the pointer for null, not the
                              // text.
                              if (!error.empty()) engine::log::Info("ExecuteLoginRewardStep Error: {}", error);
                              engine::log::Error("Server responded with error to LoginRewards ClaimReward: '{}'",
                                                 error);
                              onComplete(error, nullptr);
                            }));
}

std::vector<LoginRewardsTile> LoginRewardsManager::GetTilesForRow(std::int32_t row) const {
  std::vector<LoginRewardsTile> tiles;
  // Copies the matching tiles in their existing order; a row without tiles gives an empty vector.
  std::ranges::copy_if(Tiles(), std::back_inserter(tiles),
                       [row](const LoginRewardsTile& tile) { return tile.X == row; });
  return tiles;
}

bool LoginRewardsManager::IsTileClaimed(std::int32_t x, std::int32_t y, bool& isNewlyClaimed) const {
  const auto isOnTile = [x, y](const LoginRewardsTileClaim& claim) { return claim.X == x && claim.Y == y; };
  const bool isClaimed = std::ranges::any_of(status_.Claimed, isOnTile);
  // Always writes the output, so callers need not set it beforehand. A tile counts as newly
  // claimed only if it is in both lists; one found only in `Claimed` returns true with the flag
  // false.
  isNewlyClaimed = isClaimed && std::ranges::any_of(status_.NewlyClaimed, isOnTile);
  return isClaimed;
}

void LoginRewardsManager::ClaimPrizes() {
  // Changes local state only and sends no request. From here on IsTileClaimed reports no tile as
  // newly claimed, until a fetch brings a new status.
  status_.NewlyClaimed.clear();
  status_.SetChasePrizeClaimed();
}

}  // namespace Hux::Zentro
