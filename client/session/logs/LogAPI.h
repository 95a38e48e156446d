#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {
class EndPoint;
}

// The requests about the player's log.
class LogAPI {
 public:
  using Json = engine::Json;
  static constexpr int LogAPIVersion = 1;

  explicit LogAPI(Hux::Zentro::EndPoint& api) : _api(api) {}

  // `callback` receives an error (empty on success) and the log.
  void FetchLog(Hux::Action<const std::string&, const Json&> callback);
  void ClaimReward(const std::string& id, Hux::Action<bool> callback);
  // `callback` receives whether the claim succeeded, and the reply, which is null after a failure.
  void ClaimAllRewards(std::string_view type, Hux::Action<bool, const Json&> callback);

 private:
  Hux::Zentro::EndPoint& _api;
};
