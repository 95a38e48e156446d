#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// The version of the store that the player sees in a split test, for all payouts.
struct PaymentSetSplitMapping {
  std::string SplitName;

  explicit PaymentSetSplitMapping(const engine::Json& table);
  std::string ToString() const { return "SplitName:" + SplitName; }
};

// The same for one payout: "{price:{"a":1}},".
struct PaymentPayoutSplitMapping {
  std::string Splits;

  PaymentPayoutSplitMapping(std::string_view cdn, const engine::Json& table);
  std::string ToString() const { return "SplitName:" + Splits; }
};

}  // namespace Hux::Zentro
