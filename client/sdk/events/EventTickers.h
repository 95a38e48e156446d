#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// Short messages of an event, for the HUD: when it can be seen, begins and ends, now and then, and while time runs out.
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
    std::int32_t StartTimeOffset;  // so many seconds before its end it begins
    std::int32_t EndTime;
    std::int32_t Priority;
  };
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  ByName<PersistentTicker> PersistentTickers;  // "CountdownToStart" and "CountdownToEnd", or nothing
  ByName<TimedTicker> TimedTickers;            // "Display", "Start" and "End", or nothing
  std::vector<CadenceTicker> CadenceTickers;

  TickerInfo() = default;
  TickerInfo(const engine::Json& event, std::int32_t display, std::int32_t start, std::int32_t end);
};

}  // namespace Hux::Zentro
