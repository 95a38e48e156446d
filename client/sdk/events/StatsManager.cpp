/*
 * Keeps the player's stats and achievement claims, together with the definitions needed to
 * interpret them. Login data or a fetch replaces everything, and later messages change single
 * values. Many stats start again at intervals, and the backend sends no message for that here: the
 * code compares the time of the last update with the latest reset, and treats older numbers as 0.
 * A new update time must therefore be applied before the values that come with it. New values also
 * go to the device's game services, and then to the listeners.
 */
#include "client/sdk/events/StatsManager.h"

#include <stdexcept>
#include <type_traits>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/GameCenterManager.h"
#include "client/sdk/login/GooglePlayGamesManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/social/AlliancesManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

constexpr std::string_view kUpdateTime = "gamestats_ts";  // comes among the stats, but is none

// Reports a value to each of the device's game services for which there is an id.
template <class Value>
void Report(void (PlatformManagerAbstract::*report)(const std::string&, Value), const std::string& gameCenterId,
            const std::string& googlePlayId, Value value) {
  const Hub& hub = *Hub::Instance();
  if (hub.GameCenterManager && !gameCenterId.empty()) (hub.GameCenterManager->*report)(gameCenterId, value);
  if (!hub.GooglePlayGamesManager || googlePlayId.empty()) return;
  try {
    (hub.GooglePlayGamesManager->*report)(googlePlayId, value);
  } catch (const std::exception& error) {  // continues, because other values must still be reported
    engine::log::Error("Error! GPG Exception: {}", error.what());
  }
}

// An unknown or empty data type counts as "integer". The result refers to a literal, so it stays
// valid after the stat is gone.
std::string_view TypeOf(const StatObject& stat) {
  for (const std::string_view type : {"float", "string", "json"}) {
    if (stat.DataType == type) return type;
  }
  return "integer";
}

}  // namespace

// The default value is kept as it came, because its type is checked only when GetDefaultValue is
// called.
StatObject::StatObject(const Json& table)
    : Id(Dot::String("sid", table)),
      Name(Dot::Loc("loc_name", table)),
      DataType(Dot::String("dataType", table)),
      ResetInterval(Dot::Integer("r_interval", table)),
      ResetStartDate(Dot::Integer("r_scheduledDate", table)),
      DefaultValue(table["default_value"]),
      GoTo(Dot::String("goTo", table)),
      FeatureKill(Dot::String("featureKill", table)),
      UIPriority(Dot::Integer("ui_priority", table)),
      AllianceSort(Dot::Bool("allianceSort", table)),
      GameCenterLeaderboardId(Dot::String("apple", table)),
      GooglePlayLeaderboardId(Dot::String("google", table)) {}

// Derives a type name from T and requires the stat to have exactly that type. Unlike TypeOf, it
// does not take an empty DataType for "integer", but logs a warning and throws.
template <class T>
T StatObject::GetDefaultValue() const {
  constexpr bool isTable = std::is_same_v<T, Json>;
  std::string_view type = "integer";
  if (isTable) type = "json";
  if (std::is_same_v<T, std::string>) type = "string";
  if (std::is_same_v<T, float>) type = "float";
  if (type == "integer" && DataType != type) engine::log::Warning("{} {} {}", Id, Name, DataType);
  if (DataType != type) {
    throw std::logic_error(fmt::format("StatObject.GetDefaultValue requested {} but dataType is {}{}", type, DataType,
                                       isTable ? " (Hashtable)" : ""));
  }
  // The default of a "json" stat is a text that contains the table, so it has to be parsed first.
  const Json value = isTable ? JSON::Parse(DefaultValue.Text()) : DefaultValue;
  // Refuses lists for every T, and tables unless T is Json. The text "5" of a "json" stat also
  // throws, because it parses to a number.
  if (value.IsList() || value.IsTable() != isTable) {
    throw std::logic_error(fmt::format("The default value of {} is no {}", Id, type));
  }
  if constexpr (isTable) {
    return value;
  } else if constexpr (std::is_same_v<T, std::string>) {
    return Dot::String("", value);
  } else if constexpr (std::is_same_v<T, float>) {
    return Dot::Single("", value);
  } else {
    return Dot::Integer("", value);
  }
}
// The template is defined in this source file, so other files can link only to the types listed
// here. Another type needs its own line.
template std::int32_t StatObject::GetDefaultValue() const;
template float StatObject::GetDefaultValue() const;
template std::string StatObject::GetDefaultValue() const;
template Json StatObject::GetDefaultValue() const;

AchievementObject::AchievementObject(const Json& table)
    : Id(Dot::String("aid", table)),
      Name(Dot::Loc("loc_name", table)),
      Title(Dot::String("title", table)),
      StatId(Dot::String("stat", table)),
      Requires(Dot::String("requires", table)),
      Threshold(Dot::Double("threshold", table)),
      MinValue(Dot::Integer("minValue", table)),
      Prizes(Dot::List<RedeemerItem>("prizes", table)),
      Faction(Dot::String("faction", table)),
      Image(Dot::String("image", table)),
      Icon(Dot::String("icon", table)),
      Optional(Dot::Bool("optional", table)),
      OptionalAt(Dot::Integer("optionalAt", table, kNever)),
      PlayerLevelMin(Dot::Integer("plvlmin", table, kNoLimit)),
      PlayerLevelMax(Dot::Integer("plvlmax", table, kNoLimit)),
      StrongholdLevelMin(Dot::Integer("strlvlmin", table, kNoLimit)),
      StrongholdLevelMax(Dot::Integer("strlvlmax", table, kNoLimit)) {
  // These ids are members of the base class, which the initializer list above cannot name.
  GameCenterAchievementId = Dot::String("apple", table);
  GooglePlayAchievementId = Dot::String("google", table);
}

StatsManager::StatsManager() {
  On<Json>("stats-updated", &StatsManager::OnStatsUpdated);
  On<Json>("claimed-achievements-updated", &StatsManager::OnClaimedUpdated);
  On<Json>("achievements-updated", &StatsManager::OnProgressUpdated);
}

// ---- Values

const Json& StatsManager::Value(std::string_view statId, std::string_view type) const {
  // Gives the function something to return by reference if the stat is unknown, has no value or
  // has another type. GetIntValue on a "float" stat thus reads null, not a rounded number.
  static const Json none;
  const StatObject* stat = GetStatObject(statId);
  const Json* value = engine::FindByKey(_userStats, statId);
  return value && stat && TypeOf(*stat) == type ? *value : none;
}

std::int32_t StatsManager::GetIntValue(std::string_view statId) const {
  // Only the answer is 0 after a reset. The stored value stays until one of the functions that
  // apply resets runs.
  return checkStatReset(statId, Time::Now()) ? 0 : Dot::Integer("", Value(statId, "integer"));
}

float StatsManager::GetFloatValue(std::string_view statId) const {
  return checkStatReset(statId, Time::Now()) ? 0 : Dot::Single("", Value(statId, "float"));
}

std::string StatsManager::GetStringValue(std::string_view statId) const {
  // Resets concern numbers only, so texts and tables are read without that check.
  return Dot::String("", Value(statId, "string"));
}

Json StatsManager::GetJSONValue(std::string_view statId) const { return Dot::Object("", Value(statId, "json")); }

const StatsManager::ById<Json>& StatsManager::UserStats() {
  // Writes the zeros into the map before handing it out, because users of the map do not check for
  // resets. This is why the function is not const.
  ApplyStatResets(Time::Now());
  return _userStats;
}

const Json* StatsManager::FindUserStat(std::string_view statId) {
  Json* value = engine::FindByKey(_userStats, statId);
  // Applies the reset to this stat alone. The returned pointer leads into the map, so it must not
  // be kept beyond the next OnStatsData, which clears the map.
  if (value) ApplyStatReset(statId, *value, Time::Now());
  return value;
}

StatsManager::ById<std::int32_t> StatsManager::UserIntStats() {
  ById<std::int32_t> values;
  for (const auto& [id, value] : UserStats()) {
    const StatObject* stat = GetStatObject(id);
    // A value whose definition is missing belongs to no type and is left out.
    if (stat && TypeOf(*stat) == "integer") values[id] = Dot::Integer("", value);
  }
  return values;
}

StatsManager::ById<float> StatsManager::UserFloatStats() {
  ById<float> values;
  for (const auto& [id, value] : UserStats()) {
    const StatObject* stat = GetStatObject(id);
    if (stat && TypeOf(*stat) == "float") values[id] = Dot::Single("", value);
  }
  return values;
}

StatsManager::ById<std::string> StatsManager::UserStringStats() const {
  ById<std::string> values;
  // Reads the map directly, since texts do not reset. The same holds for tables in UserJSONStats.
  for (const auto& [id, value] : _userStats) {
    const StatObject* stat = GetStatObject(id);
    if (stat && TypeOf(*stat) == "string") values[id] = Dot::String("", value);
  }
  return values;
}

StatsManager::ById<Json> StatsManager::UserJSONStats() const {
  ById<Json> values;
  for (const auto& [id, value] : _userStats) {
    const StatObject* stat = GetStatObject(id);
    if (stat && TypeOf(*stat) == "json") values[id] = Dot::Object("", value);
  }
  return values;
}

const StatObject* StatsManager::GetStatObject(std::string_view statId) const {
  return engine::FindByKey(_statObjectDict, statId);
}

const AchievementObject* StatsManager::GetAchievementObject(std::string_view achievementId) const {
  return engine::FindByKey(_achievementObjectDic, achievementId);
}

bool StatsManager::IsClaimed(std::string_view achievementId) const {
  const bool* isClaimed = engine::FindByKey(_claimedAchievementsDict, achievementId);
  // An achievement without an entry counts as not claimed.
  return isClaimed && *isClaimed;
}

void StatsManager::UpdateUserLocalClaimedAchievementDict(const std::string& aid, bool claimed) {
  // Changes existing entries only. An id without an entry stays without one.
  if (bool* isClaimed = engine::FindByKey(_claimedAchievementsDict, aid)) *isClaimed = claimed;
}

void StatsManager::TriggerDataChanged() { engine::NotifyAll("StatsManager.DataChanged", DataChanged); }

// ---- Resets

std::int32_t StatsManager::LastResetTime(const StatObject& stat, std::int32_t now) const {
  const User* user = Hub().LoginManager->LocalUser();
  // 0 stands for "no reset": it is never later than an update time. Without a user, the time zone
  // is unknown, so no reset can be computed either.
  if (stat.ResetInterval <= 0 || stat.ResetStartDate <= 0 || !user) return 0;
  // Shifts the first reset from the player's time zone to server time. With a start of 1000, a
  // time zone of 100, an interval of 300 and `now` = 1600, the anchor is 900. The division gives
  // 700 / 300 = 2 whole intervals, so the last reset was at 900 + 600 = 1500. The sums use 64 bits
  // so that they cannot overflow.
  const std::int64_t anchor = std::int64_t{stat.ResetStartDate} - user->Timezone;
  const std::int64_t intervals = std::max<std::int64_t>(now - anchor, 0) / stat.ResetInterval;
  return engine::Saturate<std::int32_t>(static_cast<double>(anchor + intervals * stat.ResetInterval));
}

bool StatsManager::checkStatReset(std::string_view statId, std::int32_t now) const {
  // 0 means that no update time is known yet. Without this case, 0 would be earlier than any
  // reset, and freshly loaded stats would be cleared.
  const StatObject* stat = _lastStatUpdateTS == 0 ? nullptr : GetStatObject(statId);
  // With a reset at 1500, a value from 1400 has expired, but one from exactly 1500 counts as new.
  return stat && _lastStatUpdateTS < LastResetTime(*stat, now);
}

// Sets a number to 0 if it was reset since the last update.
void StatsManager::ApplyStatReset(std::string_view statId, Json& value, std::int32_t now) const {
  const StatObject* stat = GetStatObject(statId);
  // Includes stats of unknown type, which are treated as integers.
  const bool isNumber = stat && stat->DataType != "string" && stat->DataType != "json";
  if (isNumber && checkStatReset(statId, now)) value = 0;
}

void StatsManager::ApplyStatResets(std::int32_t now) {
  for (auto& [id, value] : _userStats) ApplyStatReset(id, value, now);
}

// First clears the stats and claims that were reset since the last update. Otherwise, the new timestamp would make the
// old values count again.
void StatsManager::SetUpdateTime(std::int32_t time) {
  ApplyStatResets(time);
  for (const auto& [aid, achievement] : _achievementObjectDic) {
    // A claim expires together with the achievement's stat, so that the achievement can be claimed
    // again in the next interval.
    if (checkStatReset(achievement.StatId, time)) UpdateUserLocalClaimedAchievementDict(aid, /*claimed=*/false);
  }
  _lastStatUpdateTS = time;
}

// ---- Updates from the backend

void StatsManager::Connect() {
  const Json data = Dot::Object("gamestats", Hub().LoginManager->LoginData());
  if (data.IsTable()) {
    // The login data has the same form as the reply in Fetch, so both go through OnStatsData.
    OnStatsData(data);
    return SetState(SubSystemState::Connected);
  }
  Fetch([this](bool isLoaded) {
    // After a failure, the state stays as it is, because Fetch has already reported a fatal error.
    if (isLoaded) SetState(SubSystemState::Connected);
  });
}

void StatsManager::Fetch(const Action<bool>& cb) {
  Hub().ApiEndPoint()->Get("/gamestats/get-login-data", {{"api", StatsAPIVersion}},
                           InSession([this, cb](const std::string& error, const Json& result) {
                             if (!error.empty()) {
                               engine::log::Warning("StatsManager.Fetch: Failed");
                               FatalError(error);
                               return cb(false);
                             }
                             OnStatsData(result);
                             cb(true);
                           }));
}

void StatsManager::Disconnect(bool isLogout) {
  // After a mere loss of connection, the old values remain readable until new data replaces them.
  if (isLogout) ClearLocalUserData();
  SetState(SubSystemState::Disconnected);
}

void StatsManager::OnStatsData(const Json& data) {
  // Definitions must be loaded before values, because HandleUserStatsUpdate drops values of
  // unknown stats. Pointers from GetStatObject and GetAchievementObject become invalid here.
  _statObjectDict.clear();
  for (const auto& [key, table] : data["setData"].Members()) {
    // Entries are stored under the id inside the table, not under the key. If two have the same
    // id, the last one wins.
    StatObject stat(table);
    _statObjectDict.insert_or_assign(stat.Id, std::move(stat));
  }
  _achievementObjectDic.clear();
  for (const auto& [key, table] : data["achievementData"].Members()) {
    AchievementObject achievement(table);
    _achievementObjectDic.insert_or_assign(achievement.Id, std::move(achievement));
  }
  _userStats.clear();
  // Must be 0 before the new values arrive. The old time could otherwise make SetUpdateTime look
  // for resets between two unrelated sets of data.
  _lastStatUpdateTS = 0;
  _claimedAchievementsDict.clear();
  HandleUserStatsUpdate(data["userstats"]);
  // Comes after the stats, so that setting the update time cannot clear the new claims.
  HandleClaimed(data["claimed_achievements"]);
  Hub().ApiEndPoint()->Get("/gamestats/check-login-achievements", {{"api", StatsAPIVersion}});
}

// The stats of the player's alliance arrive on the alliance's channel.
void StatsManager::AsyncOnChannel(const std::string& channel, const std::string& message, const Json& payload) {
  // Applies to messages of all channels: without a table as the result, nothing happens and no
  // listener is informed.
  if (!payload["result"].IsTable()) return;
  const Id owner{Json(channel)};
  // A channel whose name is no valid id counts as the player's own.
  const bool isOtherChannel = owner.Valid() && owner != Hub().LoginManager->LocalUserId();
  // Only stats need special treatment. Other messages from a foreign channel are handled like the
  // player's own.
  if (!isOtherChannel || engine::ToLower(message) != "stats-updated") return Async(message, payload);
  const auto* alliances = Hub::Find<AlliancesManager>();
  const auto alliance = alliances ? alliances->DB.currentAlliance : nullptr;
  for (const auto& [id, value] : payload["result"].Members()) {
    // The alliance's time must not become the player's update time, which decides whether the
    // player's own stats have expired.
    if (id == kUpdateTime) continue;
    if (!GetStatObject(id)) {
      engine::log::Warning("Unknown stat obj is null: {}", id);
    } else if (alliance && alliance->aid == owner) {
      // The value goes to the alliance and not to `_userStats`. An alliance's "pcs" of 9 thus
      // leaves a player's 1500 unchanged.
      alliance->stats.Set(id, value);
    } else {
      engine::log::Warning("StatsManager: Update not for current user or alliance - {}", channel);
    }
  }
  TriggerDataChanged();
}

void StatsManager::OnStatsUpdated(const Json& payload) { HandleUserStatsUpdate(payload["result"]); }
void StatsManager::OnClaimedUpdated(const Json& payload) { HandleClaimed(payload["result"]); }

// Receives how much of each achievement the player has reached, in percent.
void StatsManager::OnProgressUpdated(const Json& payload) {
  for (const auto& [id, percent] : payload["result"].Members()) {
    const AchievementObject* achievement = GetAchievementObject(id);
    if (!achievement) {
      engine::log::Warning("Unknown achievement {}", id);
      continue;
    }
    Report(&PlatformManagerAbstract::ReportProgress, achievement->GameCenterAchievementId,
           achievement->GooglePlayAchievementId, Dot::Single("", percent));
  }
}

void StatsManager::HandleUserStatsUpdate(const Json& values) {
  // The time comes first, wherever it stands in the table. If it were applied after the loop, a
  // reset since the previous update would set the values just received to 0.
  if (const Json& time = values[kUpdateTime]; !time.IsNull()) SetUpdateTime(Dot::Integer("", time));
  for (const auto& [key, value] : values.Members()) {
    if (key == kUpdateTime) continue;
    const std::string id(key);
    const StatObject* stat = GetStatObject(id);
    if (!stat) {
      engine::log::Warning("Unknown stat obj is null: {}", id);
      continue;
    }
    // Must be stored before the report below, which reads it back through Value.
    _userStats[id] = value;
    Report(&PlatformManagerAbstract::ReportScore, stat->GameCenterLeaderboardId, stat->GooglePlayLeaderboardId,
           Dot::Integer("", Value(id, "integer")));
    // Listeners run in the middle of the loop, when later stats of the same message still have
    // their old values. Code that compares several stats should wait for DataChanged.
    engine::NotifyAll("StatsManager.OnStatChange", OnStatChange, id);
  }
  TriggerDataChanged();
}

void StatsManager::HandleClaimed(const Json& claims) {
  // Merges the claims: achievements that are not in the message keep their state. OnStatsData
  // clears the map beforehand, so there the message is the complete list.
  for (const auto& [id, isClaimed] : claims.Members())
    _claimedAchievementsDict[std::string(id)] = Dot::Bool("", isClaimed);
  TriggerDataChanged();
}

// ---- Claims

void StatsManager::ClaimAchievementPrize(const std::string& achievementId, const Action<const std::string&, bool>& cb) {
  // Calls back at once, without a request, because the id is part of the path.
  if (achievementId.empty()) return cb("Invalid achievementId", false);
  Hub().ApiEndPoint()->Post("/achievements/claim/" + achievementId, {{"api", StatsAPIVersion}},
                            InSession([this, cb, achievementId](const std::string& error, const Json&) {
                              if (error.empty()) {
                                // Does not mark the achievement as claimed. The claims change only
                                // through HandleClaimed, UpdateUserLocalClaimedAchievementDict or
                                // a reset. Listeners run before `cb`.
                                TriggerDataChanged();
                              } else {
                                engine::log::Warning("Failed to claim prize for achievement {}, {}", achievementId,
                                                     error);
                              }
                              cb(error, error.empty());
                            }));
}

// Takes `data` by value, because it adds the API version to it.
void StatsManager::ClaimBundle(const char* path, Json data, const Action<const std::string&, const Prizes&>& cb) {
  data.Set("api", StatsAPIVersion);
  Hub().ApiEndPoint()->Post(path, data,
                            InSession([cb, aid = data["aid"]](const std::string& error, const Json& result) {
                              if (!error.empty()) {
                                engine::log::Warning("Failed to claim prize for achievement {}, {}", aid.Text(), error);
                              }
                              // The result itself is the list of prizes, hence the empty path.
                              // After an error the list is empty, and `cb` may be unset.
                              if (cb) cb(error, error.empty() ? Dot::List<RedeemerItem>("", result) : Prizes());
                            }));
}

void StatsManager::ClaimOTA(const std::string& aid, const Action<const std::string&, const Prizes&>& cb) {
  ClaimBundle("/achievements/claimOTA", Json::Table({{"aid", aid}}), cb);
}

void StatsManager::ClaimOTASub(const std::string& aid, const std::string& subAid,
                               const Action<const std::string&, const Prizes&>& cb) {
  ClaimBundle("/achievements/claimOTASub", Json::Table({{"aid", aid}, {"said", subAid}}), cb);
}

void StatsManager::ForceResetStats(const Action<const std::string&>& cb) {
  // Changes nothing locally. The old values stay until the backend sends new ones. Unlike the
  // other requests with a callback here, this one passes `cb` on directly, without InSession.
  Hub().ApiEndPoint()->Post("/gamestats/force-reset-stats", {{"api", StatsAPIVersion}}, cb);
}

}  // namespace Hux::Zentro
