/*
 * Builds an alliance and its members from backend tables and answers questions about them. The
 * list members_ keeps the order and byUid_ finds a member by id; both point to the same objects
 * and must be changed together. Parse starts afresh, AddMember extends both, and the other changes
 * end in Index, which rebuilds the lookup from the list. The statistics are computed from the list
 * at each call, skipping members who lack the value or the level.
 */
#include "client/sdk/social/Alliance.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Time.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

// A null member that GetMember can return by reference when there is no match.
const Alliance::Member kNobody;

// Calls `visit` with the statistic of each member who has it and whose level is at least `minLevel`.
void ForEachStat(const Alliance& alliance, std::string_view stat, std::int32_t minLevel, const auto& visit) {
  for (const Alliance::Member& member : alliance.members()) {
    if (member->stats.Has(stat) && member->GetLevel() >= minLevel) visit(member->stats[stat]);
  }
}

// Returns a flag of an alliance type; true if the type is unknown.
bool Allows(std::string_view pubType, bool AlliancePubType::*flag) {
  const AlliancesManager* alliances = AlliancesManager::Instance();
  // Without a configuration the type counts as unknown, so the answer is true as well.
  if (!alliances || !alliances->DB.config) return true;
  const AlliancePubType* type = engine::FindByKey(alliances->DB.config->pubTypes, pubType);
  return !type || type->*flag;
}

}  // namespace

// ---- AllianceStats, AllianceMember

void AllianceStats::Set(std::string_view name, Json value) {
  // Copies the table first, so that the change does not reach others who share it.
  table_ = table_.DeepCopy();
  table_.Set(name, std::move(value));
}

void AllianceMember::ParseData(const Json& data) {
  // Statistics and entitlements are reset even if the data is no table; the other fields then keep
  // their values. Entitlements are not part of the data, so they have to be set again after each
  // parse.
  stats = AllianceStats();
  entitlements = nullptr;
  if (!data.IsTable()) return;
  uid = Id(data["uid"]);
  name = Dot::String("name", data);
  rank = Dot::String("rank", data);
  lastLogin = Dot::Integer("login_time_last", data);
  lastActive = Dot::Integer("time_last_active", data);
  joinTime = Dot::Integer("time_join", data);
  earliestDonationRequest = Dot::Integer("dr_ts", data);
  earliestAllianceEvent = Dot::Integer("ev_ts", data);
  stats = AllianceStats(Dot::Object("stats", data));
}

bool AllianceMember::IsLocal() const {
  const Hub* hub = Hub::Instance();
  // Without a hub there is no local player, so nobody is local.
  return hub && uid == Id(hub->LocalUserId());
}

// Entitlements that have not been set count as none.
bool AllianceMember::HasEntitlement(std::string_view entitlement) const {
  return entitlements && engine::Contains(*entitlements, entitlement);
}

// ---- Alliance

bool Alliance::IsValid(const Json& data) { return !data["uid"].IsNull() && !Dot::String("tag", data).empty(); }

// Replaces the whole content. Fields missing from the table get their defaults and do not keep old
// values.
void Alliance::Parse(const Json& table) {
  aid = Id(table["uid"]);
  name = Dot::String("name", table);
  cid = Dot::String("cid", table);
  tag = Dot::String("tag", table);
  faction = Dot::String("faction", table);
  msg = Dot::String("msg", table);
  language = Dot::String("lang", table);
  locale = Dot::String("locale", table);
  localizedCountry = Dot::String("localizedCountry", table);
  geo = Dot::String("geo", table);
  creationTime = Dot::Integer("time_join", table);
  pubType = Dot::String("pubType", table);
  aveTog = Dot::Bool("aveTog", table, /*defaultValue=*/true);
  // Makes sure that `data` is a table, even if the backend sent none.
  data = table["data"].IsTable() ? table["data"] : Json::Table();
  numMembers = Dot::Integer("count", table);
  // Both containers must be emptied before AddMembers, which would otherwise merge the new members
  // into the old ones.
  members_.clear();
  byUid_.clear();
  AddMembers(table["members"]);
  kickedMembers.clear();
  // The keys of the table are the ids; the values are not kept.
  for (const auto& [uid, when] : table["kickedMembers"].Members()) kickedMembers.emplace_back(uid);
  isUserBanned = Dot::Bool("isUserBanned", table);
  stats = AllianceStats(Dot::Object("gamestats", table));
  resourcesStatus = ResourcesStatus(table["res"]);
  // Turns the list of requirements into a table by path: {"path": "level", "val": 5} becomes
  // mjr["level"] = 5. Entries without a path are skipped, and of two with the same path the later
  // one counts.
  mjr = Json::Table();
  for (const Json& requirement : table["mjr"].Items()) {
    const std::string path = Dot::String("path", requirement);
    if (!path.empty()) mjr.Set(path, requirement["val"]);
  }
}

void Alliance::AddMembers(const Json& list) {
  members_.reserve(members_.size() + list.Size());
  byUid_.reserve(members_.size() + list.Size());
  for (const Json& member : list.Items()) AddMember(member);
}

// Adds a member, or updates the one with the same id. Returns null if the data is no table.
Alliance::Member Alliance::AddMember(const Json& data) {
  if (!data.IsTable()) return nullptr;
  auto member = std::make_shared<AllianceMember>(data);
  // Stores its own copy of the pointer, so `member` can still be moved into the list. If the id
  // exists, the entry stays as it is and the object behind it is overwritten, so others who hold
  // it see the new data and its place in the list remains.
  const auto [entry, isNew] = byUid_.try_emplace(member->uid, member);
  if (isNew) {
    members_.push_back(std::move(member));
  } else {
    *entry->second = std::move(*member);
  }
  return entry->second;
}

void Alliance::AddExistingMembers(std::vector<Member> members) {
  members_ = std::move(members);
  Index();
}

Alliance::Member Alliance::UpdateMember(Id uid, const Json& data) {
  // Copies the pointer. GetMember returns a reference into byUid_, which Index clears below.
  const Member member = GetMember(uid);
  if (!member) return nullptr;
  member->ParseData(data);
  // The new data may carry another id, under which the member must then be found.
  if (member->uid != uid) Index();
  return member;
}

Alliance::Member Alliance::RemoveMember(Id uid) {
  // This copy keeps the member alive for the caller after both containers have let go of it.
  const Member member = GetMember(uid);
  if (!member) return nullptr;
  std::erase(members_, member);
  Index();
  return member;
}

void Alliance::Index() {
  byUid_.clear();
  // If two members share an id, the first one is found, though both remain in the list.
  for (const Member& member : members_) byUid_.emplace(member->uid, member);
}

// The reference may point into byUid_, so it must not be kept across changes to the members.
const Alliance::Member& Alliance::GetMember(Id uid) const {
  const auto found = byUid_.find(uid);
  return found == byUid_.end() ? kNobody : found->second;
}

const Alliance::Member& Alliance::GetLocalMember() const {
  const Hub* hub = Hub::Instance();
  return GetMember(hub ? hub->LocalUserId() : 0);
}

std::int32_t Alliance::GetLastTimeActive(Id uid) const {
  const Member& member = GetMember(uid);
  return member ? member->lastActive : 0;
}

std::string Alliance::GetMemberName(Id uid) const {
  const Member& member = GetMember(uid);
  return member ? member->name : "";
}

bool Alliance::HasUserBeenKicked(std::string_view uid) const { return engine::Contains(kickedMembers, uid); }

// Returns an empty text unless the local player is a member. With aid 12 and the suffix "_x" the
// name is "12_x".
std::string Alliance::RoomName(std::string_view suffix) const {
  return GetLocalMember() ? aid.ToString().append(suffix) : "";
}

Json Alliance::GetMemberJoinRequirement(std::string_view path, const Json& defaultValue) const {
  const Json& requirement = mjr[path];
  return requirement.IsNull() ? defaultValue : requirement;
}

bool Alliance::CheckMemberJoinRequirementsGTE(std::string_view path, std::int32_t value) const {
  // A missing requirement defaults to the value itself and is thus met. Fractions are rounded: 4.6
  // demands 5, so a value of 4 fails.
  return value >= std::nearbyint(Dot::Double("", GetMemberJoinRequirement(path), value));
}

bool Alliance::IsPublic() const { return Allows(pubType, &AlliancePubType::isPublic); }
bool Alliance::AllowsRequests() const { return Allows(pubType, &AlliancePubType::allowRequests); }

std::int32_t Alliance::GetAverageStatInt(std::string_view stat, std::int32_t minLevel) const {
  // The sum has 64 bits, because the values of many members together may exceed 32.
  std::int64_t sum = 0, count = 0;
  ForEachStat(*this, stat, minLevel, [&](const AllianceStatValue& value) {
    sum += value.intValue();
    ++count;
  });
  // Divides by the number of members who were counted, not by all. The fraction is cut off, so 3
  // and 4 give 3, and without any such member the result is 0.
  return count == 0 ? 0 : static_cast<std::int32_t>(sum / count);
}

std::int32_t Alliance::GetAggregateStatInt(std::string_view stat, std::int32_t minLevel) const {
  std::int64_t sum = 0;
  ForEachStat(*this, stat, minLevel, [&](const AllianceStatValue& value) { sum += value.intValue(); });
  // Limits the total to the 32-bit range: 3000000000 becomes 2147483647.
  return engine::Saturate<std::int32_t>(static_cast<double>(sum));
}

float Alliance::GetAggregateStatFloat(std::string_view stat, std::int32_t minLevel) const {
  float sum = 0;
  ForEachStat(*this, stat, minLevel, [&](const AllianceStatValue& value) { sum += value.floatValue(); });
  return sum;
}

std::int32_t Alliance::GetMemberCount(std::int32_t minLevel, std::string_view stat) const {
  return static_cast<std::int32_t>(std::ranges::count_if(members_, [&](const Member& member) {
    // An empty name means that the level alone decides.
    return member->GetLevel() >= minLevel && (stat.empty() || member->stats.Has(stat));
  }));
}

std::int32_t Alliance::GetMembersThatLoggedInWithin(std::int32_t seconds) const {
  const std::int64_t now = Time::Now();
  return static_cast<std::int32_t>(std::ranges::count_if(
      members_, [&](const Member& member) { return now - std::max(member->lastLogin, member->lastActive) < seconds; }));
}

}  // namespace Hux::Zentro
