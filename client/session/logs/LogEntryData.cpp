/*
 * Reads the fields that log entries share, and those of the two kinds of reward entry, from the
 * backend's JSON. The derived constructors let LogEntryData read the common part and then add what
 * is under "rewardData". Both kinds claim through ClaimFromLog, which goes through LogManager so
 * that repeated taps are filtered there.
 */
#include "client/session/logs/LogEntryData.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/DateText.h"
#include "client/core/runtime/Time.h"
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
    // A null element becomes a default object rather than being skipped, so the others keep their
    // positions. Anything else that isn't a valid reward makes ReadRecord throw, which ends the
    // construction of the whole entry.
    rewards.push_back(reward.IsNull() ? RedeemerObject() : engine::ReadRecord<RedeemerObject>(reward, name));
  }
  return rewards;
}

// Gives 0 for a text that isn't a date, which includes an entry without "expireAt".
std::int64_t ReadTimeMS(const Json& text) {
  const auto moment = Hux::ReadDateText(text.Text());
  return moment ? Hux::Time::ToPosixTimeMS(*moment) : 0;
}

}  // namespace

LogEntryData::LogEntryData(const Json& data)
    : id(Dot::String("_id", data)),
      logType(Dot::String("type", data)),
      addedTime(Dot::Long("added", data)),
      expireAt(ReadTimeMS(Dot::Find("expireAt", data))),
      location{Dot::Integer("hexPos.q", data), Dot::Integer("hexPos.r", data)},
      rewards(ReadRewards("rewards", data)),
      lost(ReadRewards("lost", data)),
      lootContents(ReadRewards("lootContents", data)) {}

// The uid keeps players on the same device apart: entry "r" of type "reward" for player 7 has the
// key "rreward7". As the key holds no object identity, a replacement with the same id and type
// still counts as seen.
std::string LogEntryData::SeenKey() const { return id + logType + std::to_string(LocalPlayerUtils::uid()); }
bool LogEntryData::HasSeen() const { return engine::preferences::Integer(SeenKey()) != 0; }
void LogEntryData::MarkSeen() { engine::preferences::SetInteger(SeenKey(), 1); }

void LogEntryData::ClaimFromLog(const engine::Vector3& dooberSpawnPos) const {
  engine::log::Info("Trying to claim: {}", id);
  auto* log = Hux::Zentro::Hub::Find<LogManager>();
  if (!log) return;
  // Copies the id and the rewards, because a push may replace this entry, and so destroy it,
  // before the answer arrives.
  log->ClaimReward(id, [log, dooberSpawnPos, id = id, rewards = rewards](bool isGranted) {
    if (isGranted) return DooberManager::SpawnDoobersUI(dooberSpawnPos, rewards);
    engine::log::Error("Failed to claim: {}", id);
    log->Sync({});  // corrects the chat, which already shows the gift as claimed
  });
}

RewardLogData::RewardLogData(const Json& data)
    : LogEntryData(data),
      aid(Dot::Long("rewardData.aid", data)),
      rewardSource(Dot::String("rewardData.rewardSource", data)),
      bClaimed(Dot::Bool("rewardData.claimed", data)),
      level(Dot::Integer("rewardData.level", data)),
      rewardCollectionId(Dot::String("rewardData.rc", data)) {}

ProgressRewardLogData::ProgressRewardLogData(const Json& data)
    : LogEntryData(data),
      rewardSource(Dot::String("rewardData.rewardSource", data)),
      milestone(Dot::Integer("rewardData.milestone", data)),
      progress(Dot::Integer("rewardData.progress", data)),
      eid(Dot::String("rewardData.eid", data)),
      bClaimed(Dot::Bool("rewardData.claimed", data)) {}
