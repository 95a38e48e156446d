#pragma once

#include <cstdint>
#include <string>

#include "client/progression/levelups/LogEntryData.h"

// An entry about loot, which the player has already.
class LootLogData : public LogEntryData {
 public:
  using LogEntryData::LogEntryData;

  bool CanClaim(const ClientContinentContext*) const override { return false; }
  void Claim(const engine::Vector3&) override {}
};

// A harvest that has come home.
class HarvestLogData : public LootLogData {
 public:
  explicit HarvestLogData(const engine::Json& data);

  std::string commanderId;
  std::int32_t commanderLevel = 0;
  std::string harvestableId;
  std::int32_t harvestableTier = 0;
  std::int32_t duration = 0;  // in milliseconds
  bool rally = false;

  std::string ToString() const;
};

// The end of a rally in which the player fought.
class RallyLogData : public LootLogData {
 public:
  explicit RallyLogData(const engine::Json& data);

  std::int64_t enemyAid = 0;
  bool won = false;
  std::string healthBackId;  // what gave his commander health back
};
