/*
 * Keeps each player's log and pays out the rewards in it. Entries come in through AddToLog, which
 * also makes room, and rewards go out through ClaimLogEntry, whether one is claimed or all of a
 * type. Claiming, cleaning up and making room share one rule: an expired reward is lost only if
 * its player has signed in since it was added. Json values refer to shared data, so changing a
 * copied entry changes the stored log.
 */
#include "standins/backend/routes/Logs.h"

#include <fmt/chrono.h>

#include "client/core/runtime/DateText.h"
#include "client/core/runtime/Time.h"
#include "engine/core/Class.h"
#include "engine/core/Guid.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commands.h"

namespace standins {
namespace {

using engine::Json;

// The log may grow beyond this while its rewards can still be claimed.
constexpr std::size_t kMaxLogEntries = 100;

std::string InAWeek(const Call& call) {
  return fmt::format("{:%FT%TZ}", fmt::gmtime(call.Now() + 7 * Hux::Time::kSecondsPerDay));
}

bool HasRewardExpired(const Call& call, const Json& entry) {
  // A missing or unreadable date counts as expired, and so does the exact moment of the end.
  const auto end = Hux::ReadDateText(entry["expireAt"].Text());
  return !end || Hux::Time::ToPosixTimeMS(*end) <= call.NowMS();
}

// Whether the reward has expired, and its player has signed in since they got it.
bool HasMissedReward(const Call& call, const Json& player, const Json& entry) {
  // Without a recorded sign-in the current time stands in, so entries added before now count as
  // missed once they expire.
  return HasRewardExpired(call, entry) && entry["added"].Integer() < player["lastLogin"].Integer(call.Now());
}

// Gives the player the rewards of an entry. Returns false if it has none, or they were claimed or missed.
bool ClaimLogEntry(Call& call, Json entry) {
  Json reward = entry["rewardData"];
  if (reward.IsNull() || reward["claimed"].Bool() || HasMissedReward(call, call.player, entry)) return false;
  // The mark is stored in the log, so a second claim finds it and gets nothing.
  reward.Set("claimed", /*value=*/true);
  Give(call, engine::ReadRecord<std::vector<RedeemerObject>>(entry["rewards"]));
  return true;
}

void SendLog(Call& call) {
  HideMissingReplays(call);
  call.result = call.player["account"]["Log"];
}

void ClaimReward(Call& call) {
  for (const Json& entry : call.player["account"]["Log"]["logs"].Items()) {
    if (entry["_id"] != call.data["rewardId"]) continue;
    if (!ClaimLogEntry(call, entry)) break;
    return call.Push("LogManager", "log-claimed", Json::Table({{"result", entry}}));
  }
  // Reached if no entry has the id or its reward cannot be claimed.
  call.Refuse();
}

void ClaimAllRewards(Call& call) { call.result.Set("redeemed", ClaimLogRewards(call, call.pathSuffix)); }

const Routes routes({{"GET /user_logs/fetch", SendLog},
                     {"POST /user_logs/claimReward", ClaimReward},
                     {"POST /user_logs/claimAllRewards/*", ClaimAllRewards}});

}  // namespace

void DateInitialLogEntries(Call& call) {
  const Json& entries = call.player["account"]["Log"]["logs"];
  // Of three entries, the first is dated three hours ago and the last one hour ago, which keeps
  // the latest last.
  auto hoursAgo = static_cast<std::int64_t>(entries.Size());
  for (Json entry : entries.Items()) {
    entry.Set("added", call.Now() - Hux::Time::kSecondsPerHour * hoursAgo--);
    if (!HasRewardExpired(call, entry)) entry.Set("expireAt", InAWeek(call));
  }
}

void RemoveExpiredRewards(Call& call) {
  Json entries = call.player["account"]["Log"]["logs"];
  // Going backwards keeps the indexes of the entries still to be visited valid after a removal.
  for (std::size_t i = entries.Size(); i-- > 0;) {
    Json entry = entries[i];
    const Json& reward = entry["rewardData"];
    if (reward.IsNull() || reward["claimed"].Bool() || !HasRewardExpired(call, entry)) continue;
    // This compares with the previous sign-in, so "lastLogin" must not be updated before this
    // function runs.
    if (HasMissedReward(call, call.player, entry)) {
      entries.Remove(i);
    } else {
      entry.Set("expireAt", InAWeek(call));
    }
  }
}

void HideMissingReplays(Call& call) {
  for (const Json& entry : call.player["account"]["Log"]["logs"].Items()) {
    Json battle = entry["combatData"];
    const std::string_view id = battle["battleId"].Text();
    if (!id.empty() && !HasReplay(call, id)) battle.Set("battleId", "");
  }
}

void AddToLog(Call& call, std::int64_t uid, Json entry) {
  const Json player = call.players.Find(uid);
  Json logs = FindOrAddList(FindOrAddTable(player, "account.Log"), "logs");
  entry.Set("_id", engine::Guid::New().ToString());
  entry.Set("added", call.Now());
  if (entry.Has("rewardData")) entry.Set("expireAt", InAWeek(call));
  logs.Append(entry);
  // Goes from the oldest entry on and stops at the limit. If nothing more can go, the log stays
  // longer.
  for (std::size_t i = 0; logs.Size() > kMaxLogEntries && i + 1 < logs.Size();) {  // the new entry always stays
    const Json& reward = logs[i]["rewardData"];
    if (reward.IsNull() || reward["claimed"].Bool() || HasMissedReward(call, player, logs[i])) {
      // The next entry moves to this index, so i must not advance.
      logs.Remove(i);
    } else {
      ++i;  // stays as long as the player can claim the reward
    }
  }
  call.Push(uid, "LogManager", "log-add", Json::Table({{"result", entry}}));
}

Json ClaimLogRewards(Call& call, std::string_view type) {
  Json claimedEntries = Json::List();
  Json redeemedRewards = Json::List();
  for (const Json& entry : call.player["account"]["Log"]["logs"].Items()) {
    // The type is checked first because ClaimLogEntry pays out at once.
    if (entry["type"].Text() != type || !ClaimLogEntry(call, entry)) continue;
    claimedEntries.Append(entry);
    for (const Json& reward : entry["rewards"].Items()) redeemedRewards.Append(reward);
  }
  if (claimedEntries.Size() > 0) call.Push("LogManager", "log-multi-claim", Json::Table({{"result", claimedEntries}}));
  return redeemedRewards;
}

}  // namespace standins
