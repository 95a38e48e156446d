#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/Table.h"

// A running quest. Times are in milliseconds.
struct QuestData {
  std::string questId;
  std::string giverId;
  std::int64_t ts = 0;               // start time
  bool bViewed = false;              // the player has accepted it
  Table<std::int32_t> requirements;  // progress, by required item, recipe or commander class

  static void describe(auto& type) {
    Fields<&QuestData::questId, &QuestData::giverId, &QuestData::ts, &QuestData::bViewed, &QuestData::requirements>(
        type);
  }
};

struct CompletedQuestData {
  std::int32_t times = 0;
  std::int64_t ts = 0;  // time of the last completion

  static void describe(auto& type) { Fields<&CompletedQuestData::times, &CompletedQuestData::ts>(type); }
};

// The player's quests. A push may replace the log at any time, so do not keep pointers into it across frames.
struct QuestLog {
  std::vector<QuestData> active;
  Table<CompletedQuestData> complete;
  Table<std::string> perGiver;  // last quest started, by giver
  std::string lastMain;
  std::int64_t ts = 0;  // time of the last change

  static void describe(auto& type) {
    Fields<&QuestLog::active, &QuestLog::complete, &QuestLog::perGiver, &QuestLog::lastMain, &QuestLog::ts>(type);
  }
};
