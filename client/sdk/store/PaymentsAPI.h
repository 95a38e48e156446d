#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

class EndPoint;

// Requests to the backend about purchases for real money. `platform` is the app store of this device.
class PaymentsAPI {
 public:
  using Json = engine::Json;
  using Callback = Action<const std::string&, const Json&>;  // an error or "", and the response if it is a table

  explicit PaymentsAPI(EndPoint& endPoint) : _endPoint(endPoint) {}

  void FetchPayouts(std::string_view platform, std::optional<bool> promoEligible, Callback callback);
  // To be called before the player pays. The error is the backend's code, such as "expired-payout".
  void CheckPayout(std::string_view platform, const std::string& externalId, std::int32_t payoutId, Callback callback);
  void VerifyPayout(std::string_view platform, const Json& data, Callback callback);  // to be called after payment
  void FlagPromoEligible(bool eligible, Callback callback);

 private:
  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
