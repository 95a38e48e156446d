#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/hub/ReadySubSystem.h"

// Has the backend grant rewards and take their costs in one step.
class RedeemersNoxManager : public Hux::Zentro::ReadySubSystem {
 public:
  // The callback receives an error message, which is empty on success.
  void RedeemAndSpend(const RedeemerPayload& payload, const Hux::Action<const std::string&>& callback = {});

  void Initialize(const Hux::Zentro::Config&) override { SetState(Hux::Zentro::SubSystemState::Connected); }
};
