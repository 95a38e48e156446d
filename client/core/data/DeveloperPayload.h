#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Text.h"

namespace Hux {

// Who buys what: a text that goes to the shop with a purchase for real money, and comes back in its receipt. As the
// shop has signed it, the backend believes it and nothing else that is said of the purchase.
struct DeveloperPayload {
  std::string externalId;      // of the buyer; empty when the text is none of these
  std::int32_t payoutId = -1;  // -1: none

  static std::string ToText(std::string_view externalId, std::string_view payoutId) {
    return std::string(externalId).append(kBetween).append(payoutId);
  }
  static DeveloperPayload Parse(std::string_view text) {
    const std::size_t end = text.rfind(kBetween);
    if (end == std::string_view::npos) return {};
    return {std::string(text.substr(0, end)), engine::TextToInteger(text.substr(end + kBetween.size())).value_or(-1)};
  }

 private:
  static constexpr std::string_view kBetween = "@=>@";
};

}  // namespace Hux
