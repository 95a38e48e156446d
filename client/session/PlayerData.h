#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/AchievementLog.h"
#include "client/rules/data/ChallengeLog.h"
#include "client/rules/data/ConsumableBuffData.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/Table.h"
#include "client/rules/data/UnitData.h"

// How often something was bought whose price rises until the day is over.
struct EscalatingCostData {
  std::int64_t ts = 0;     // of the last time, in milliseconds
  std::int32_t count = 0;  // on that day

  static void describe(auto& type) { Fields<&EscalatingCostData::ts, &EscalatingCostData::count>(type); }
};

// What another account of the player's shows of itself.
struct GameStats {
  std::int32_t cul = 0;  // its level

  static void describe(auto& type) { Fields<&GameStats::cul>(type); }
};

// What the backend holds of the player and no other service does. The player's commands change it in place.
struct PlayerData {
  Table<std::int32_t> ic;  // how many of each item can be kept
  std::string t;           // the template that the player began with; "NUE" in the tutorial
  std::int32_t hcl = 1;    // the highest level among the player's commanders
  std::string pp;          // the profile's picture
  Table<UnitData> ud;
  std::vector<std::string> sb;    // buildings that the player has seen in the build menu
  std::vector<std::int64_t> vtt;  // times at which trades are valid
  ConsumableBuffData acb;
  Table<EscalatingCostData> ecd;
  QuestLog qLog;
  Table<ChallengeLog> cLog;
  Table<AchievementLog> otaLog;
  std::vector<std::string> unlocks;

  static void describe(auto& type) {
    Fields<&PlayerData::ic, &PlayerData::t, &PlayerData::hcl, &PlayerData::pp, &PlayerData::ud, &PlayerData::sb,
           &PlayerData::vtt, &PlayerData::acb, &PlayerData::ecd, &PlayerData::qLog, &PlayerData::cLog,
           &PlayerData::otaLog, &PlayerData::unlocks>(type);
  }
};
