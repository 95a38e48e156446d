#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/sdk/rewards/Buff.h"

// Applies the local player's buffs to numbers. All matching buffs add up, and percentages refer to the original number.
// `checkGroup` includes the other buffs of the same group. Main thread only.
struct BuffUtils {
  using BuffList = Hux::Zentro::BuffList;

  // ---- Active buffs
  static bool HasBuff(std::string_view buffId);
  static BuffList GetActiveBuff(std::string_view buffId, bool checkGroup = false);
  static void AppendActiveBuffs(std::string_view buffId, BuffList& buffs, bool checkGroup = false);
  static std::int32_t GetExpiryCountdown(std::string_view buffId);  // seconds; 0: no buff, -1: unlimited

  // ---- Amounts
  // Returns the amount that a buff adds to `value`. The value matters only for percentages, so pass 1 for buffs such as
  // extra builders.
  static std::int32_t GetBuffAmount(std::string_view buffId, std::int32_t value);
  static std::int32_t GetBuffAmount(const BuffList& buffs, std::int32_t value);

  // ---- Amounts with buffs added
  static std::int32_t ApplyBuffsToAmount(const BuffList& buffs, std::int32_t amount);
  static std::int32_t GetBuffedAmount(std::string_view buffType, std::string_view group, std::int32_t amount);
  // The filter selects buffs for one thing, such as "sc" with the filter type "item".
  static std::int32_t GetBuffedAmount(std::string_view buffType, std::string_view group, std::string_view filterType,
                                      std::string_view filter, std::int32_t amount);
  static std::int32_t GetBuffedBuildingCapacity(std::string_view buildingType, std::int32_t amount) {
    return GetBuffedBuildingStat("capacity", buildingType, amount);
  }
  static std::int32_t GetBuffedBuildingCooldown(std::string_view buildingType, std::int32_t amount) {
    return GetBuffedBuildingStat("cooldown", buildingType, amount);
  }
  static std::int32_t GetBuffedBuildingSCReward(std::string_view buildingType, std::int32_t amount) {
    return GetBuffedBuildingStat("scReward", buildingType, amount);
  }
  static std::int32_t GetBuffedBuildingTPReward(std::string_view buildingType, std::int32_t amount) {
    return GetBuffedBuildingStat("tpReward", buildingType, amount);
  }
  static std::int32_t GetBuffedBuildingXPReward(std::string_view buildingType, std::int32_t amount) {
    return GetBuffedBuildingStat("xpReward", buildingType, amount);
  }
  static std::int32_t GetBuffedProtection(std::string_view filterType, std::string_view filter, std::int32_t amount) {
    return GetBuffedAmount("playerStat", "protection", filterType, filter, amount);
  }
  static std::int32_t GetBuffedProtectedSC(std::int32_t amount) { return GetBuffedProtection("item", "sc", amount); }
  static std::int32_t GetBuffedResearchDuration(std::int32_t seconds);
  static std::int32_t GetBuffedSacredSiteDonationXP(std::int32_t xp);
  static std::int32_t GetBuffedCommanderRecovery(std::int32_t seconds, std::string_view commanderClass);

  static bool IsSeasonBuff(const Hux::Zentro::Buff* buff);
  static std::string DesyncString();  // ids of all active buffs, for comparison with the backend
  static std::string DebugString();

 private:
  static std::int32_t GetBuffedBuildingStat(std::string_view group, std::string_view buildingType,
                                            std::int32_t amount) {
    return GetBuffedAmount("buildingStat", group, "buildingType", buildingType, amount);
  }

  static BuffList sBuffList;  // reused by each call, so that screens full of buildings don't allocate memory
};
