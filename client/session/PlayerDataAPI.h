#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {
class EndPoint;
}
namespace WorldShared {
struct PrepareContinentContextData;
}

// Requests for the player's data, and for what else belongs to the account. Callbacks receive an error (empty on
// success) and the result.
class PlayerDataAPI {
 public:
  using Json = engine::Json;
  using Callback = Hux::Action<const std::string&, const Json&>;  // the error, and a table or null
  using OnSwitched = Hux::Action<const std::string&, const WorldShared::PrepareContinentContextData*>;

  static constexpr std::int32_t PlayerDataAPIVersion = 1;

  explicit PlayerDataAPI(Hux::Zentro::EndPoint& endPoint) : _api(endPoint) {}

  void FetchPlayerData(Callback callback) { Fetch("/player/fetch", std::move(callback)); }
  void FetchChallenges(Callback callback) { Fetch("/player/fetchChallenges", std::move(callback)); }
  void FetchNUEData(Callback callback) { Fetch("/player/fetchNUEData", std::move(callback)); }
  void FetchCampaign(Callback callback) { Fetch("/player/fetchCampaign", std::move(callback)); }
  void FetchAccountSelectData(Callback callback) { Fetch("/player/fetchAccountSelectData", std::move(callback)); }

  void UpdateBlockedUsers(const std::vector<std::int64_t>& blockedUserIds);
  // Switches to the player's account of that faction, creating one if needed. After a failure, the callback receives
  // null.
  void SwitchFaction(const std::string& faction, const std::string& playerTemplate, const std::string& desiredContinent,
                     OnSwitched callback);
  void OpenParticipationGacha(Callback callback);
  void IncrementNUEStat(const std::string& name, const std::string& module, Hux::Action<bool> onFinished);

 private:
  void Fetch(std::string_view path, Callback callback);

  Hux::Zentro::EndPoint& _api;
};
