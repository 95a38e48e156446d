#pragma once

#include <string>
#include <string_view>

struct BaseData;
struct TradingPostCaravanData;

// The boats that trade with a base.
struct TradingPostUtils {
  static void AddCaravans(BaseData& /*base*/) {}  // there are none yet

  // The box of chance that a boat pays with; empty without one.
  static std::string_view GetGachaForData(const TradingPostCaravanData& caravan);

  // "2" for "boat_a_level2".
  static std::string GetBoatLevel(std::string_view boatId) {
    constexpr std::string_view kMark = "_level";
    const std::size_t mark = boatId.find(kMark);
    return std::string(mark == std::string_view::npos ? "1" : boatId.substr(mark + kMark.size()));
  }
};
