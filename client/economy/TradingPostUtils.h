#pragma once

#include <string>
#include <string_view>

struct BaseData;

// The boats that trade with a base.
struct TradingPostUtils {
  static void AddCaravans(BaseData& /*base*/) {}  // there are none yet

  // "2" for "boat_a_level2".
  static std::string GetBoatLevel(std::string_view boatId) {
    constexpr std::string_view kMark = "_level";
    const std::size_t mark = boatId.find(kMark);
    return std::string(mark == std::string_view::npos ? "1" : boatId.substr(mark + kMark.size()));
  }
};
