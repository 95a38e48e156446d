/*
 * Turns an event's table into the messages that the HUD shows about it. The constructor reads
 * three independent groups, and a group that is absent leaves its container empty. The moments in
 * time come from the caller, while texts, offsets and priorities come from the table.
 */
#include "client/sdk/events/TickerInfo.h"

#include "client/core/data/Dot.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

std::optional<TickerInfo::TickerData> Read(std::string_view name, const Json& table) {
  // An entry without a table still gets its place and time but no text, so check `Ticker` before
  // reading it.
  if (!table.IsTable()) return {};
  return TickerInfo::TickerData(std::string(name), table);
}

}  // namespace

TickerInfo::TickerData::TickerData(std::string name, const Json& table)
    : Name(std::move(name)),
      Message(Dot::String("message", table)),
      CallToAction(Dot::String("calltoaction", table)),
      CallToActionArgs(Dot::Integer("calltoactionargs", table)) {}

TickerInfo::TickerInfo(const Json& event, std::int32_t display, std::int32_t start, std::int32_t end) {
  if (const Json& timed = event["timedtickers"]; timed.IsTable()) {
    for (const auto& [name, time] : {std::pair("Display", display), std::pair("Start", start), std::pair("End", end)}) {
      TimedTickers.emplace(name, TimedTicker{Read(name, timed[name]), time});
    }
  }
  for (const auto& [name, table] : event["cadencetickers"].Members()) {
    CadenceTickers.push_back({Read(name, table), Dot::Integer("recurrence", table), Dot::Integer("priority", table)});
  }
  if (const Json& lasting = event["persistenttickers"]; lasting.IsTable()) {
    for (const auto& [name, time] : {std::pair("CountdownToStart", start), std::pair("CountdownToEnd", end)}) {
      const Json& table = lasting[name];
      // `time` is the moment being counted down to: with `start` 1000 and a "timeoffset" of 60,
      // "CountdownToStart" runs from 940 to 1000.
      PersistentTickers.emplace(name, PersistentTicker{Read(name, table), Dot::Integer("timeoffset", table), time,
                                                       Dot::Integer("priority", table)});
    }
  }
}

}  // namespace Hux::Zentro
