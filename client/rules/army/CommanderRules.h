#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "client/rules/data/CommanderData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/rewards/Buff.h"

// A commander's talents and recovery. Ids refer to rows in the rules.
struct CommanderRules {
  // ---- Talents
  static const CommanderTalentConfig* GetTalentConfig(std::string_view talentId, std::int32_t rank);  // or null
  // Throws if the commander does not have the talent.
  static const CommanderConfig::TalentInfo& GetTalentInfo(std::string_view commanderId, std::string_view talentId);
  // Throws if the commander does not have the talent.
  static std::int32_t GetTalentUnlockLevel(std::string_view commanderId, std::string_view talentId);
  static std::int32_t GetTalentRank(const CommanderData& commander, std::string_view talentId);
  static std::int32_t GetTalentRank(std::string_view commanderId, std::int32_t commanderLevel,
                                    const Table<std::int32_t>& talentRanks, std::string_view talentId);
  // Returns the buffs of the commander's talents at their ranks. Leaves out player-wide talents, because their buffs
  // are among the player's own.
  static Hux::Zentro::BuffList GetTalentBuffs(std::string_view commanderId, std::int32_t commanderLevel,
                                              const Table<std::int32_t>& talentRanks, const Hux::Zentro::BuffsDB& db);
  // Returns the costs of upgrading from `rank`, or from the current rank if `rank` is below 0; null for the last rank.
  static const std::vector<RedeemerObject>* GetTalentUpgradeCost(const CommanderData& commander,
                                                                 std::string_view talentId, std::int32_t rank);

  // ---- Recoveries
  static std::int32_t GetRecoverySecondsRemaining(const CommanderData& commander, std::int64_t now);
  static float GetCommanderHealingCurveValue(float health);
};
