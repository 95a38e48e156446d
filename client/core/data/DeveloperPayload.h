#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Text.h"

namespace Hux {

// The buyer and the item of a purchase for real money, as a string that is sent to the store with the purchase and
// comes back in its signed receipt. It is the only information about a purchase that the backend trusts.
struct DeveloperPayload {
  std::string externalId;      // ID of the buyer; empty if the string is not a valid payload
  std::int32_t payoutId = -1;  // -1: none

  static std::string ToText(std::string_view externalId, std::string_view payoutId) {
    return std::string(externalId).append(kSeparator).append(payoutId);
  }
  static DeveloperPayload Parse(std::string_view text) {
    const std::size_t end = text.rfind(kSeparator);
    if (end == std::string_view::npos) return {};
    return {std::string(text.substr(0, end)), engine::TextToInteger(text.substr(end + kSeparator.size())).value_or(-1)};
  }

 private:
  static constexpr std::string_view kSeparator = "@=>@";
};

}  // namespace Hux
