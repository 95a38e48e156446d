/*
 * Keeps the alliances known to the client in four places: the current one, the search results, the
 * recommendations and a cache by ID. One alliance can have a separate record in several of them,
 * so lookups follow a fixed order and SetAlliance updates several copies. Ranks come from the
 * config, and SetConfig does not touch members, so ApplyRanks must run afterwards to give them the
 * new entitlements.
 */
#include "client/sdk/social/AlliancesDB.h"

#include <iterator>

#include "engine/core/Find.h"

namespace Hux::Zentro {
namespace {

AlliancesDB::AlliancePtr Find(const AlliancesDB::Alliances& alliances, Id aid) {
  return engine::Find(alliances, aid, &Alliance::aid);
}

}  // namespace

// The current alliance comes first, so its record wins over copies of the same alliance elsewhere.
// The result is null if no place has the ID.
AlliancesDB::AlliancePtr AlliancesDB::GetAlliance(Id aid) const {
  if (currentAlliance && currentAlliance->aid == aid) return currentAlliance;
  if (auto found = Find(searchResults, aid)) return found;
  if (auto found = Find(recommendedResults, aid)) return found;
  return engine::FindByKey(cachedResults, aid);
}

void AlliancesDB::ClearAllAlliances() {
  ClearAlliance();
  searchResults.clear();
  recommendedResults.clear();
  recommendedExpiry = 0;
  cachedResults.clear();
}

// Invalid data leaves the current alliance as it was. The IDs of the old and new alliance are not
// compared, so pass true for `keepExistingMembers` only if it is still the same alliance.
void AlliancesDB::SetCurrentAlliance(const engine::Json& alliance, bool keepExistingMembers) {
  if (!Alliance::IsValid(alliance)) return;
  const AlliancePtr previous = std::exchange(currentAlliance, std::make_shared<Alliance>(alliance));
  if (keepExistingMembers && previous) currentAlliance->AddExistingMembers(previous->members());
}

void AlliancesDB::SetAlliance(const engine::Json& alliance, const engine::Json& members) {
  // Must come before the cache is accessed, since operator[] below would add an entry for invalid
  // data.
  if (!Alliance::IsValid(alliance)) return;
  const Id aid(alliance["uid"]);
  AlliancePtr& cached = cachedResults[aid];
  if (!cached) cached = std::make_shared<Alliance>();
  for (const AlliancePtr& copy : {Find(searchResults, aid), Find(recommendedResults, aid), cached}) {
    if (!copy) continue;
    // Parse drops the members, so they have to be added after it. The records change in place, and
    // pointers to them stay valid.
    copy->Parse(alliance);
    copy->AddMembers(members);
  }
}

void AlliancesDB::SetRecommendedExpiryData(std::int32_t expiry, std::string faction, std::string cid) {
  recommendedExpiry = expiry;
  recommendedFaction = std::move(faction);
  recommendedCid = std::move(cid);
}

void AlliancesDB::SetConfig(const engine::Json& data, const engine::Json& setData) {
  // Replaces the whole config, so pointers from GetRank, GetNextRank and GetPreviousRank must not
  // be kept across this call unless the caller also holds the old config.
  config = std::make_shared<AlliancesConfig>(data, setData);
}

void AlliancesDB::ApplyRanks() {
  ApplyRanks(currentAlliance);
  for (const AlliancePtr& alliance : searchResults) ApplyRanks(alliance);
  for (const AlliancePtr& alliance : recommendedResults) ApplyRanks(alliance);
  for (const auto& [aid, alliance] : cachedResults) ApplyRanks(alliance);
}

// Members whose rank is not in the config keep the entitlements they had.
void AlliancesDB::ApplyRanks(const AlliancePtr& alliance) const {
  if (!alliance) return;
  for (const Alliance::Member& member : alliance->members()) {
    if (const AllianceRank* rank = GetRank(member->rank)) member->SetRankData(*rank);
  }
}

const AllianceRank* AlliancesDB::GetRank(std::string_view name) const {
  if (!config || name.empty()) return nullptr;  // an empty name would match ranks without data
  return engine::Find(config->ranks, name, &AllianceRank::name);
}

// Ranks are unsorted, so this scans for the smallest value above the given one. With values 10, 1
// and 5, starting from 1, it first picks 10 and then 5. The highest rank gives null.
const AllianceRank* AlliancesDB::GetNextRank(const AllianceRank& rank) const {
  const AllianceRank* next = nullptr;
  if (!config) return next;
  for (const AllianceRank& other : config->ranks) {
    if (other.value > rank.value && (!next || other.value < next->value)) next = &other;
  }
  return next;
}

// Mirrors GetNextRank with the greatest value below: from 10 it picks 1, then 5. The lowest rank
// gives null.
const AllianceRank* AlliancesDB::GetPreviousRank(const AllianceRank& rank) const {
  const AllianceRank* previous = nullptr;
  if (!config) return previous;
  for (const AllianceRank& other : config->ranks) {
    if (other.value < rank.value && (!previous || other.value > previous->value)) previous = &other;
  }
  return previous;
}

}  // namespace Hux::Zentro
