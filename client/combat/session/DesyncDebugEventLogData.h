#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Find.h"
#include "engine/core/Json.h"

// Collects the simulation's event log of each frame, for comparison with another client's log.
class DesyncDebugEventLogData {
 public:
  static constexpr bool saveToDisk = false;

  void AccumulateEventLogs(int frame, std::string_view eventLog) {
    if (!eventLog.empty()) mapEventLogs[frame] = mapEventLogsAllHistory[frame] = eventLog;
  }
  // Marks the log of a frame as discarded, because the frame was recomputed.
  void PizzaDiscardFrameNumber(int frame) {
    for (auto* logs : {&mapEventLogs, &mapEventLogsAllHistory}) {
      if (std::string* log = engine::FindByKey(*logs, frame)) *log = "PIZZA_DISCARDED { " + *log + " }";
    }
  }
  std::string GetAccumEventLogsJson(bool purge) {
    engine::Json logs = engine::Json::Table();
    for (const auto& [frame, text] : mapEventLogs) logs.Set(std::to_string(frame), text);
    if (purge) mapEventLogs.clear();
    return logs.ToText();
  }
  void DumpEntireHistoryToDisk() const {}

 private:
  std::map<int, std::string> mapEventLogs;
  std::map<int, std::string> mapEventLogsAllHistory;  // also has the logs that were purged
};
