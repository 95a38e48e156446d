#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

class ClientContinentContext;

// An event in the player's log. When it changes, a new object with the same id replaces it; screens may keep the old
// one.
class LogEntryData {
 public:
  explicit LogEntryData(const engine::Json& data);  // throws if a reward is invalid
  virtual ~LogEntryData() = default;
  LogEntryData(const LogEntryData&) = delete;
  LogEntryData& operator=(const LogEntryData&) = delete;

  std::string id;
  std::string logType;
  std::int64_t addedTime = 0;  // seconds since 1970
  std::int64_t expireAt = 0;   // in milliseconds of Hux::Time; after that, nothing can be claimed
  HexPos location;
  std::vector<RedeemerObject> rewards;  // what the player gained
  std::vector<RedeemerObject> lost;
  std::vector<RedeemerObject> lootContents;

  bool IsHarvestEntry() const { return logType == "harvest"; }
  bool IsCombatEntry() const { return logType == "combat"; }
  bool IsRallyEntry() const { return logType == "rally"; }
  bool IsRewardEntry() const { return logType == "reward"; }
  bool IsProgressEntry() const { return logType == "progress"; }
  bool IsLootType() const { return IsHarvestEntry() || IsCombatEntry() || IsRallyEntry(); }

  // Whether the player has yet to claim the rewards. Does not check `expireAt`.
  virtual bool CanClaim(const ClientContinentContext* continentContext) const = 0;
  // Requests the rewards from the backend. Once they are granted, they fly from `dooberSpawnPos` in the UI.
  virtual void Claim(const engine::Vector3& dooberSpawnPos) = 0;

  // Whether this player has seen the entry on this device.
  virtual bool HasSeen() const;
  virtual void MarkSeen();

 protected:
  void ClaimFromLog(const engine::Vector3& dooberSpawnPos) const;

 private:
  std::string SeenKey() const;
};

// A gift to the player, often from their alliance.
class RewardLogData : public LogEntryData {
 public:
  explicit RewardLogData(const engine::Json& data);

  std::int64_t aid = 0;      // the alliance that gave it
  std::string rewardSource;  // such as "allianceLevelUp"
  bool bClaimed = false;
  std::int32_t level = 0;          // the level that the alliance reached
  std::string rewardCollectionId;  // id of the row that names the reward

  bool CanClaim(const ClientContinentContext*) const override { return !bClaimed; }
  void Claim(const engine::Vector3& dooberSpawnPos) override { ClaimFromLog(dooberSpawnPos); }
};

// The reward for a milestone that the player has reached at a target on the continent.
class ProgressRewardLogData : public LogEntryData {
 public:
  explicit ProgressRewardLogData(const engine::Json& data);

  std::string rewardSource;
  std::int32_t milestone = 0;  // counted from 1
  std::int32_t progress = 0;
  std::string eid;  // id of the target on the map
  bool bClaimed = false;

  bool CanClaim(const ClientContinentContext*) const override { return !bClaimed; }
  void Claim(const engine::Vector3& dooberSpawnPos) override { ClaimFromLog(dooberSpawnPos); }
};
