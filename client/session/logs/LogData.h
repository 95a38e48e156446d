#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/session/logs/LogEntryData.h"

// What happened to a player lately, in the order in which the backend lists it. What is new comes last.
struct LogData {
  using Entry = std::shared_ptr<LogEntryData>;

  LogData() = default;
  explicit LogData(const engine::Json& log);

  static Entry InitEntry(const engine::Json& entry);  // null, and logged, where it is of no known kind or damaged
  std::string ToString() const;

  std::int64_t uid = 0;
  std::vector<Entry> logEntries;
};
