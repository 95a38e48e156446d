#pragma once

#include "client/session/logs/LogEntryData.h"

// A log entry about loot that the player has already received.
class LootLogData : public LogEntryData {
 public:
  using LogEntryData::LogEntryData;

  bool CanClaim(const ClientContinentContext*) const override { return false; }
  void Claim(const engine::Vector3&) override {}
};
