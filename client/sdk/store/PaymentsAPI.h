#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

// What the backend is asked about purchases for real money. `platform` is the shop of this device.
class PaymentsAPI {
 public:
  using Json = engine::Json;
  using Callback = Action<const std::string&, const Json&>;  // what went wrong, or nothing, and the reply, if it is one

  explicit PaymentsAPI(EndPoint& endPoint) : _endPoint(endPoint) {}

  void FetchPayouts(std::string_view platform, std::optional<bool> promoEligible, Callback callback);
  // Before the player pays. The error is as the backend names it: "expired-payout".
  void CheckPayout(std::string_view platform, const std::string& externalId, std::int32_t payoutId, Callback callback);
  void VerifyPayout(std::string_view platform, const Json& data, Callback callback);  // after that
  void FlagPromoEligible(bool eligible, Callback callback);

 private:
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
