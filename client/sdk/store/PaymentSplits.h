#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// The variant of the whole real-money store that a split test has chosen for the player.
struct PaymentSetSplitMapping {
  std::string SplitName;

  explicit PaymentSetSplitMapping(const engine::Json& table);
  std::string ToString() const { return "SplitName:" + SplitName; }
};

// The split tests of a single payout, as a string: "{price:{"a":1}},".
struct PaymentPayoutSplitMapping {
  std::string Splits;

  PaymentPayoutSplitMapping(std::string_view cdn, const engine::Json& table);
  std::string ToString() const { return "SplitName:" + Splits; }
};

}  // namespace Hux::Zentro
