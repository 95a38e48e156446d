#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/session/logs/LogEntryData.h"

// Recent events of a player, in the backend's order. New ones come last.
struct LogData {
  using Entry = std::shared_ptr<LogEntryData>;

  LogData() = default;
  explicit LogData(const engine::Json& log);

  static Entry InitEntry(const engine::Json& entry);  // logs an error and returns null if invalid or unknown
  std::string ToString() const;

  std::int64_t uid = 0;
  std::vector<Entry> logEntries;
};
