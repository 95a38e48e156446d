/*
 * Turns split test tables into the strings that describe them, joining a payout's tests in member
 * order.
 */
#include "client/sdk/store/PaymentSplits.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"

namespace Hux::Zentro {

PaymentSetSplitMapping::PaymentSetSplitMapping(const engine::Json& table) : SplitName(Dot::String("name", table)) {}

PaymentPayoutSplitMapping::PaymentPayoutSplitMapping(std::string_view, const engine::Json& table) {
  for (const auto& [name, value] : table.Members()) {
    // Doubled braces print single ones. A value that isn't a table is left out: "{price:},".
    Splits += fmt::format("{{{}:{}}},", name, value.IsTable() ? value.ToText() : "");
  }
}

}  // namespace Hux::Zentro
