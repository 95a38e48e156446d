#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/hub/ReadySubSystem.h"

namespace Hux::Zentro {
class EndPoint;
}

// Sends the requests of RedeemersNoxManager.
class RedeemersNoxAPI {
 public:
  static constexpr int RedeemersNoxAPIVersion = 1;

  explicit RedeemersNoxAPI(Hux::Zentro::EndPoint& endPoint) : _api(endPoint) {}
  static engine::Json CreateRedeemArray(const std::vector<RedeemerObject>& redeemers);
  // The callback receives an error message (empty on success) and the reply.
  void RedeemAndSpend(const RedeemerPayload& payload,
                      const Hux::Action<const std::string&, const engine::Json&>& callback) const;

 private:
  Hux::Zentro::EndPoint& _api;
};

// Has the backend grant rewards and take their costs in one step.
class RedeemersNoxManager : public Hux::Zentro::ReadySubSystem {
 public:
  // The callback receives an error message, which is empty on success.
  void RedeemAndSpend(const RedeemerPayload& payload, const Hux::Action<const std::string&>& callback = {});

  void Initialize(const Hux::Zentro::Config&) override;

 private:
  std::optional<RedeemersNoxAPI> _api;
};
