/*
 * Reads entries of the player's log from JSON, remembers which ones were seen, and claims their
 * rewards. The constructors pick fields by dotted paths, and the two derived types add what lies
 * under "rewardData". The seen mark is kept in the preferences of the device, whereas a claim goes
 * through LogManager and shows its rewards once it is granted.
 */
#include "client/progression/levelups/LogEntryData.h"

#include <chrono>
#include <cstdio>
#include <stdexcept>

#include "client/core/data/Dot.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"

using engine::Json;
using Hux::Dot;

namespace {

std::vector<RedeemerObject> ReadRewards(std::string_view name, const Json& entry) {
  std::vector<RedeemerObject> rewards;
  for (const Json& reward : Dot::Array(name, entry).Items()) {
    // A null becomes an empty reward instead of being dropped, so the list keeps its length and
    // order.
    rewards.push_back(reward.IsNull() ? RedeemerObject() : engine::ReadRecord<RedeemerObject>(reward, name));
  }
  return rewards;
}

// "2030-01-31T12:00:00.000Z", also with another zone or none, which is UTC. 0 when it is no such text.
std::int64_t ReadMoment(const std::string& text) {
  using namespace std::chrono;
  int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, end = 0;
  // Three numbers, the date, are enough; missing parts of the time stay 0. The separator is not
  // counted, and `end` is set only if the seconds were read.
  if (std::sscanf(text.c_str(), "%4d-%2d-%2d%*1[T ]%2d:%2d:%2d%n", &year, &month, &day, &hour, &minute, &second,
                  &end) < 3) {
    return 0;
  }
  const year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                            std::chrono::day(static_cast<unsigned>(day))};
  // Rejects days that do not exist, such as February 30.
  if (!date.ok()) return 0;
  int zoneHours = 0, zoneMinutes = 0;
  // Starts after the seconds, because the hyphens of the date would be taken for a zone. For the
  // same reason the zone is ignored while `end` is 0.
  const std::size_t zone = text.find_first_of("+-", static_cast<std::size_t>(end));
  if (end && zone != std::string::npos) {
    std::sscanf(text.c_str() + zone + 1, "%2d%*[:]%2d", &zoneHours, &zoneMinutes);
    // The sign belongs to the minutes too: -03:30 means -3 hours and -30 minutes.
    if (text[zone] == '-') zoneHours = -zoneHours, zoneMinutes = -zoneMinutes;
  }
  // Local time minus its zone is UTC: 12:00+02:00 becomes 10:00, and 12:00-03:30 becomes 15:30.
  const auto time = hours(hour - zoneHours) + minutes(minute - zoneMinutes) + seconds(second);
  return duration_cast<milliseconds>((sys_days(date) + time).time_since_epoch()).count();
}

}  // namespace

LogEntryData::LogEntryData(const Json& data)
    : id(Dot::String("_id", data)),
      logType(Dot::String("type", data)),
      addedTime(Dot::Long("added", data)),
      expireAt(ReadMoment(Dot::String("expireAt", data))),
      location{Dot::Integer("hexPos.q", data), Dot::Integer("hexPos.r", data)},
      rewards(ReadRewards("rewards", data)),
      lost(ReadRewards("lost", data)),
      lootContents(ReadRewards("lootContents", data)) {}

// The player's id keeps accounts on one device apart. A change of this format would make seen
// entries look new again.
std::string LogEntryData::SeenKey() const { return id + logType + std::to_string(LocalPlayerUtils::uid()); }
bool LogEntryData::HasSeen() const { return engine::preferences::Integer(SeenKey()) != 0; }
void LogEntryData::MarkSeen() { engine::preferences::SetInteger(SeenKey(), 1); }

void LogEntryData::ClaimFromLog(const engine::Vector3& dooberSpawnPos) const {
  engine::log::Info("Trying to claim: {}", id);
  auto* log = Hux::Zentro::Hub::Find<LogManager>();
  if (!log) return;
  // Captures copies instead of `this`, since the entry may be gone when the answer arrives.
  log->ClaimReward(id, [dooberSpawnPos, id = id, rewards = rewards](bool isGranted) {
    // Nothing flies for a refused claim, so the player does not see rewards that were not granted.
    if (!isGranted) return engine::log::Error("Failed to claim: {}", id);
    DooberManager::SpawnDoobersUI(dooberSpawnPos, rewards);
  });
}

RewardLogData::RewardLogData(const Json& data)
    : LogEntryData(data),
      aid(Dot::Long("rewardData.aid", data)),
      rewardSource(Dot::String("rewardData.rewardSource", data)),
      bClaimed(Dot::Bool("rewardData.claimed", data)),
      level(Dot::Integer("rewardData.level", data)),
      rewardCollectionId(Dot::String("rewardData.rc", data)) {}

// Reads the same "rewardData" object as RewardLogData, but for rewards that belong to a milestone.
ProgressRewardLogData::ProgressRewardLogData(const Json& data)
    : LogEntryData(data),
      rewardSource(Dot::String("rewardData.rewardSource", data)),
      milestone(Dot::Integer("rewardData.milestone", data)),
      progress(Dot::Integer("rewardData.progress", data)),
      eid(Dot::String("rewardData.eid", data)),
      bClaimed(Dot::Bool("rewardData.claimed", data)) {}
