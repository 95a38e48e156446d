/*
 * Builds the list of log entries from the backend's JSON. The constructor hands each element of
 * "logs" to InitEntry, which finds the row for its "type" in a table and calls that row's factory.
 * LogManager uses InitEntry for pushed entries too, so a new kind of entry needs just one more row
 * here.
 */
#include "client/session/logs/LogData.h"

#include "client/army/loot/HarvestLogData.h"
#include "client/army/loot/RallyLogData.h"
#include "client/combat/reports/log/CombatLogData.h"
#include "client/core/data/Dot.h"
#include "engine/core/Log.h"

using engine::Json;
using Hux::Dot;

namespace {

template <class Record>
LogData::Entry NewEntry(const Json& entry) {
  return std::make_shared<Record>(entry);
}

struct EntryKind {
  std::string_view type;
  LogData::Entry (*create)(const Json&);
};
constexpr EntryKind kEntryKinds[] = {
    {"harvest", NewEntry<HarvestLogData>},
    {"combat", NewEntry<CombatLogData>},
    {"rally", NewEntry<RallyLogData>},
    {"reward", NewEntry<RewardLogData>},
    {"progress", NewEntry<ProgressRewardLogData>},
};

}  // namespace

LogData::LogData(const Json& log) : uid(Dot::Long("uid", log)) {
  for (const Json& data : Dot::Array("logs", log).Items()) {
    // Dropping null entries here lets readers of logEntries dereference each one without a check.
    if (Entry entry = InitEntry(data)) logEntries.push_back(std::move(entry));
  }
}

LogData::Entry LogData::InitEntry(const Json& data) {
  const std::string type = Dot::String("type", data);
  for (const EntryKind& kind : kEntryKinds) {
    if (kind.type != type) continue;
    Entry entry;
    // If the constructor throws, the assignment never happens and `entry` stays null, so one bad
    // entry doesn't cost the player the rest.
    engine::Guarded("reading a log entry", [&] { entry = kind.create(data); });
    return entry;
  }
  engine::log::Error("Unhandled log type: {}", type);
  return nullptr;
}

std::string LogData::ToString() const {
  std::string text = "UID " + std::to_string(uid) + " " + std::to_string(logEntries.size()) + " log entries: ";
  for (const Entry& entry : logEntries) text += entry->logType + " " + entry->id + " ";
  return text;
}
