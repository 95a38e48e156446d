#pragma once

#include "client/session/logs/LogEntryData.h"

// An entry about loot, which the player has already.
class LootLogData : public LogEntryData {
 public:
  using LogEntryData::LogEntryData;

  bool CanClaim(const ClientContinentContext*) const override { return false; }
  void Claim(const engine::Vector3&) override {}
};
