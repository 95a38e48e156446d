#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// Short messages about an event for the HUD: when it becomes visible, starts and ends, at regular intervals, and during
// countdowns.
struct TickerInfo {
  struct TickerData {
    std::string Name, Message, CallToAction;
    std::int32_t CallToActionArgs;

    TickerData(std::string name, const engine::Json& table);
  };
  struct TimedTicker {
    std::optional<TickerData> Ticker;
    std::int32_t TickerTS;
  };
  struct CadenceTicker {
    std::optional<TickerData> Ticker;
    std::int32_t Recurrence, Priority;
  };
  struct PersistentTicker {
    std::optional<TickerData> Ticker;
    std::int32_t StartTimeOffset;  // seconds before EndTime at which it starts
    std::int32_t EndTime;
    std::int32_t Priority;
  };
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  ByName<PersistentTicker> PersistentTickers;  // "CountdownToStart" and "CountdownToEnd", or empty
  ByName<TimedTicker> TimedTickers;            // "Display", "Start" and "End", or empty
  std::vector<CadenceTicker> CadenceTickers;

  TickerInfo() = default;
  TickerInfo(const engine::Json& event, std::int32_t display, std::int32_t start, std::int32_t end);
};

}  // namespace Hux::Zentro
