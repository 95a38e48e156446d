#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "engine/core/TellAll.h"

struct QuestData;

// The rules of quests.
struct QuestUtils {
  // A requirement of a quest was met: its name, what it is worth now, and how often it was met.
  static inline Hux::Action<const std::string&, const std::string&, std::int32_t, std::int32_t> OnQuestProgress;
  static void DispatchQuestProgress(const std::string& questId, const std::string& reqName, std::int32_t requirementVal,
                                    std::int32_t delta) {
    engine::TellAll("a listener to quests", OnQuestProgress, questId, reqName, requirementVal, delta);
  }
  static bool IsQuestFulfilled(const QuestData& /*quest*/) { return false; }  // there are none yet that can be
  // A building has this level now. There are no quests yet that ask for it.
  static void GiveBuildingQuestCredit(std::string_view /*type*/, std::string_view /*buildingClass*/,
                                      std::int32_t /*level*/) {}
  static void GiveCommanderQuestCredit(std::string_view /*commanderId*/, std::int32_t /*level*/) {}  // likewise
  static void GiveUnitQuestCredit(std::string_view /*unitId*/, std::int32_t /*level*/) {}
  static void GiveCampaignQuestCredit(std::string_view /*node*/) {}  // of a battle that was won
};
