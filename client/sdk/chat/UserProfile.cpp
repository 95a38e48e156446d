/*
 * Holds what is known about one player, read from the backend's JSON, and answers questions about
 * its age, statistics and titles. The constructor copies the common fields and keeps the whole
 * JSON in gameData, from which the statistics are read on demand. For the local player, fresher
 * sources take precedence: statistics come from the StatsManager and titles from the
 * UserTitleManager. FindStat is the common way to a statistic, for the single getters as well as
 * for the collections. Title requests are answered later and then update the profile.
 */
#include "client/sdk/chat/UserProfile.h"

#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/chat/UserTitleManager.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/social/Alliance.h"
#include "engine/core/Format.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

// "_createTime" and "_abbrivated" in the data take precedence over the current time and the
// argument, so data that carries them keeps its real age and kind.
UserProfile::UserProfile(const engine::Json& data, bool isAbbreviated)
    : uid(data["uid"]),
      aid(data["aid"]),
      cid(Dot::String("cid", data)),
      puid(Dot::String("puid", data)),
      name(Dot::String("name", data)),
      tag(Dot::String("tag", data)),
      profileSprite(Dot::String("playerData.pp", data)),
      lastLogin(Dot::Integer("time_last", data)),
      locale(Dot::String("locale", data)),
      language(Dot::String("lang", data)),
      faction(Dot::String("faction.id", data)),
      activeTitle{Dot::String("usertitle.activeTitleId", data)},
      highestRank(Dot::String("usertitle.highestRankId", data)),
      resources(data["res"]),
      gameData(data),
      fetchTime(Dot::Integer("_createTime", data, Time::Now())),
      isAbbreviated(Dot::Bool("_abbrivated", data, isAbbreviated)) {
  if (data["alliance"].IsTable()) alliance = std::make_shared<Alliance>(data["alliance"]);
  if (data["levelrewards"].IsTable()) levelRewards = LevelRewardsStatus(data["levelrewards"]);
  if (data.Has("title") && !data["usertitle"].Has("activeTitleId")) {  // old format, before titles had ranks
    // The old format has a single title, which serves as both title and rank: "Knight" sets both
    // to "knight".
    highestRank = activeTitle.id = engine::ToLower(data["title"].Text());
  }
  // IsLocal compares uid, which the initializer list has set by now.
  if (const auto* titles = UserTitleManager::Instance(); titles && IsLocal()) myTitles = titles->LocalTitles;
}

// A table replaces the whole profile, so fields missing in it lose their old values, including
// titles from loadMyTitles for other players. The object itself stays the same, and whoever shares
// it sees the new data. Anything but a table keeps the profile, drops its statistics and makes it
// count as just fetched.
void UserProfile::ParseData(const engine::Json& data, bool abbreviated) {
  if (data.IsTable()) {
    *this = UserProfile(data, abbreviated);
    return;
  }
  // Without the copy, Remove would also take the statistics from those others.
  gameData = gameData.DeepCopy();  // others may share the table
  gameData.Remove("gamestats");
  fetchTime = Time::Now();
  isAbbreviated = abbreviated;
}

void UserProfile::UpdateProfile() {
  const Hub* hub = Hub::Instance();
  const User* user = hub ? hub->LoginManager->LocalUser() : nullptr;
  // Takes over a changed name from the login data, but leaves other players' profiles alone.
  if (user && user->Id == uid) name = user->Name;
}

std::string UserProfile::ToString() const {
  return engine::Format("uid={0} name={1} aid={2} _abbrivated={3}", uid.ToString(), name, aid.ToString(),
                        isAbbreviated);
}

bool UserProfile::IsLocal() const {
  const Hub* hub = Hub::Instance();
  return hub && uid == Id(hub->LocalUserId());
}

// ---- Age

static bool IsOlder(const UserProfile& profile, std::int32_t seconds) {
  // A negative limit means that a profile never gets old. With a limit of 60, a profile fetched at
  // 1000 is not yet old at 1060 but is at 1061. The sum is made in 64 bits so that a large limit
  // can't overflow.
  return seconds >= 0 && profile.fetchTime + std::int64_t{seconds} < Time::Now();
}

// Neither check looks at isAbbreviated, so the caller has to pick the one that fits the profile.
bool UserProfile::IsStale() const { return IsOlder(*this, UserProfileManager::profile_stale_time); }
bool UserProfile::IsAbbrivatedStale() const {
  return IsOlder(*this, UserProfileManager::abbrivated_profile_stale_time);
}

std::int32_t UserProfile::CompareTo(const UserProfile& other) const { return fetchTime < other.fetchTime ? -1 : 1; }

// ---- Statistics

const engine::Json* UserProfile::FindStat(std::string_view id, std::string_view expectedType) const {
  // Returns null if the statistic is missing or has another type than expected. The pointer leads
  // into the StatsManager's data or gameData, so use it before either changes, for instance
  // through ParseData.
  auto* stats = Hub::Find<StatsManager>();
  const StatObject* stat = stats ? stats->GetStatObject(id) : nullptr;
  const std::string_view dataType = stat ? std::string_view(stat->DataType) : "";
  // Whatever is not one of the three other types counts as an integer, including statistics
  // without a definition and all of them if there is no StatsManager.
  const bool isInteger = dataType != "float" && dataType != "string" && dataType != "json";
  if (expectedType != (isInteger ? "integer" : dataType)) return nullptr;
  if (stats && IsLocal()) return stats->FindUserStat(id);  // more recent than the profile
  const engine::Json& values = gameData["gamestats"];
  return values.Has(id) ? &values[id] : nullptr;
}

std::int32_t UserProfile::GetIntStat(std::string_view id, std::int32_t defaultValue) const {
  const engine::Json* value = FindStat(id, "integer");
  // The empty path reads the value itself. The default also covers a statistic of another type.
  return value ? Dot::Integer("", *value, defaultValue) : defaultValue;
}

float UserProfile::GetFloatStat(std::string_view id, float defaultValue) const {
  const engine::Json* value = FindStat(id, "float");
  return value ? Dot::Single("", *value, defaultValue) : defaultValue;
}

std::string UserProfile::GetStringStat(std::string_view id, std::string_view defaultValue) const {
  const engine::Json* value = FindStat(id, "string");
  // A value that is not a text, such as a number, gives the default and is not converted.
  return std::string(value && value->IsText() ? value->Text() : defaultValue);
}

engine::Json UserProfile::GetJSONStat(std::string_view id, const engine::Json& defaultValue) const {
  const engine::Json* value = FindStat(id, "json");
  return value && value->IsTable() ? *value : defaultValue;
}

// Returns all statistics of a type, read by `get`. Skips values that `isReadable` rejects.
template <class Get>
auto UserProfile::CollectStats(std::string_view expectedType, bool (engine::Json::*isReadable)() const,
                               const Get& get) const {
  // The call inside decltype is not executed; it just tells the type of the values.
  Stats<decltype(get(expectedType))> found;
  const auto add = [&](std::string_view id) {
    const engine::Json* value = FindStat(id, expectedType);
    // Checked before get, which would otherwise put its default into the result for an unreadable
    // value.
    if (value && (value->*isReadable)()) found.emplace(id, get(id));
  };
  auto* stats = Hub::Find<StatsManager>();
  // Must choose the source as FindStat does, or the ids of one source would be looked up in the
  // other.
  if (stats && IsLocal()) {
    for (const auto& [id, value] : stats->UserStats()) add(id);
  } else {
    for (const auto& [id, value] : gameData["gamestats"].Members()) add(id);
  }
  return found;
}

UserProfile::Stats<std::int32_t> UserProfile::gameIntStats() const {
  // Includes numbers whose id the StatsManager doesn't know, as FindStat treats those as integers.
  return CollectStats("integer", &engine::Json::IsNumber, [this](std::string_view id) { return GetIntStat(id); });
}

UserProfile::Stats<float> UserProfile::gameFloatStats() const {
  return CollectStats("float", &engine::Json::IsNumber, [this](std::string_view id) { return GetFloatStat(id); });
}

UserProfile::Stats<std::string> UserProfile::gameStringStats() const {
  return CollectStats("string", &engine::Json::IsText, [this](std::string_view id) { return GetStringStat(id); });
}

UserProfile::Stats<engine::Json> UserProfile::gameJSONStats() const {
  return CollectStats("json", &engine::Json::IsTable, [this](std::string_view id) { return GetJSONStat(id); });
}

// ---- Titles

bool UserProfile::isLegend() const { return UserTitleManager::RankIsLegend(highestRank); }

// Does nothing for other players' profiles, and then the callback isn't called either. After an
// error the callback gets the title that is still active.
void UserProfile::setActiveTitle(const UserTitle& title, Action<const UserTitle&> callback) {
  auto* titles = UserTitleManager::Instance();
  if (!titles || !IsLocal()) return;
  // Holding self keeps the profile alive until the reply arrives.
  titles->SetActiveTitle(title.id, [self = shared_from_this(), callback = std::move(callback)](
                                       const std::string& error, const UserTitle& active, const std::string& rank) {
    if (error.empty()) {
      self->activeTitle = active;
      self->highestRank = rank;
    }
    if (callback) callback(self->activeTitle);
  });
}

void UserProfile::clearActiveTitle(Action<> callback) {
  auto* titles = UserTitleManager::Instance();
  if (!titles || !IsLocal()) return;
  titles->clearTitle([self = shared_from_this(), callback = std::move(callback)](const std::string& error) {
    // The highest rank stays, since it doesn't depend on the title being shown.
    if (error.empty()) self->activeTitle = {};
    if (callback) callback();
  });
}

// Works for any player, not just the local one. After an error the callback gets the titles known
// before.
void UserProfile::loadMyTitles(Action<const std::vector<UserTitle>&> callback) {
  auto* titles = UserTitleManager::Instance();
  if (!titles) return;
  titles->getUserTitles(uid, [self = shared_from_this(), callback = std::move(callback)](
                                 const std::string& error, const std::vector<UserTitle>& earned) {
    if (error.empty()) self->myTitles = earned;
    if (callback) callback(self->myTitles);
  });
}

// Sets all three together so that they describe the same alliance. gameData keeps the old values.
void UserProfile::UpdateAllianceData(Id newAid, std::string newTag, std::shared_ptr<Alliance> newAlliance) {
  aid = newAid;
  tag = std::move(newTag);
  alliance = std::move(newAlliance);
}

}  // namespace Hux::Zentro
