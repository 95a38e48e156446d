#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/social/Alliance.h"

namespace Hux::Zentro {

// Holds the player's alliance, search results, and alliances that the player has viewed.
class AlliancesDB {
 public:
  using AlliancePtr = std::shared_ptr<Alliance>;
  using Alliances = std::vector<AlliancePtr>;

  AlliancePtr currentAlliance;  // the player's alliance, or null
  Alliances searchResults, recommendedResults;
  std::int32_t recommendedExpiry = 0;  // time until which recommendedResults are valid, for the `cid` and faction below
  std::string recommendedCid, recommendedFaction;
  std::map<Id, AlliancePtr> cachedResults;
  std::shared_ptr<const AlliancesConfig> config;  // null until the first login; each login may bring another
  std::int32_t AllianceMinRefreshInterval = 300;  // in seconds

  AlliancePtr GetAlliance(Id aid) const;  // null if unknown
  bool IsInAlliance() const { return currentAlliance != nullptr; }
  void ClearAlliance() { currentAlliance = nullptr; }
  void ClearAllAlliances();

  // Invalid data is ignored.
  void SetCurrentAlliance(const engine::Json& alliance, bool keepExistingMembers);
  // Stores an alliance in cachedResults, and updates it in searchResults and recommendedResults.
  void SetAlliance(const engine::Json& alliance, const engine::Json& members);
  void SetRecommendedExpiryData(std::int32_t expiry, std::string faction, std::string cid);
  void SetConfig(const engine::Json& data, const engine::Json& setData);

  // ---- Ranks
  void ApplyRanks();                                                    // sets the entitlements of all members
  const AllianceRank* GetRank(std::string_view name) const;             // null if there is none
  const AllianceRank* GetNextRank(const AllianceRank& rank) const;      // the next higher one, or null
  const AllianceRank* GetPreviousRank(const AllianceRank& rank) const;  // the next lower one, or null

 private:
  void ApplyRanks(const AlliancePtr& alliance) const;
};

}  // namespace Hux::Zentro
