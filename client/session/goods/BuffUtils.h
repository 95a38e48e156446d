#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/sdk/rewards/Buff.h"

// How the buffs of this device's player change a number. All that fit add up, and a share in percent is one of the
// number itself. Main thread.
struct BuffUtils {
  using BuffList = Hux::Zentro::BuffList;

  // ---- Those of an id, as long as they run; with `checkGroup`, all of its group
  static bool HasBuff(std::string_view buffId);
  static BuffList GetActiveBuff(std::string_view buffId, bool checkGroup = false);
  static void AppendActiveBuffs(std::string_view buffId, BuffList& buffs, bool checkGroup = false);
  static std::int32_t GetExpiryCountdown(std::string_view buffId);  // 0 without one; -1 when it never ends

  // ---- What they add, alone. Of a buff that counts something, ask with a value of 1.
  static std::int32_t GetBuffAmount(std::string_view buffId, std::int32_t value);
  static std::int32_t GetBuffAmount(const BuffList& buffs, std::int32_t value);

  // ---- An amount with what they add to it. A filter names one thing of a kind: "item" and "sc".
  static std::int32_t ApplyBuffsToAmount(const BuffList& buffs, std::int32_t amount);
  static std::int32_t GetBuffedAmount(std::string_view buffType, std::string_view group, std::int32_t amount);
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
  static std::string DesyncString();  // the ids of all that run, by which the backend finds differences
  static std::string DebugString();

 private:
  static std::int32_t GetBuffedBuildingStat(std::string_view group, std::string_view buildingType,
                                            std::int32_t amount) {
    return GetBuffedAmount("buildingStat", group, "buildingType", buildingType, amount);
  }

  static BuffList
      sBuffList;  // of the present call alone: it stays so that screens full of buildings need no new memory
};
