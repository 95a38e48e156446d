#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/army/units/UnitData.h"
#include "client/progression/AchievementLog.h"
#include "client/progression/ChallengeLog.h"
#include "client/progression/QuestLog.h"
#include "client/rules/data/Table.h"
#include "client/session/ConsumableBuffData.h"

// How often something was bought whose price rises until the day is over.
struct EscalatingCostData {
  std::int64_t ts = 0;     // of the last time, in milliseconds
  std::int32_t count = 0;  // on that day

  static void describe(auto& type) {
    type.field("ts", &EscalatingCostData::ts);
    type.field("count", &EscalatingCostData::count);
  }
};

// What another account of the player's shows of itself.
struct GameStats {
  std::int32_t cul = 0;  // its level

  static void describe(auto& type) { type.field("cul", &GameStats::cul); }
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
    type.field("ic", &PlayerData::ic);
    type.field("t", &PlayerData::t);
    type.field("hcl", &PlayerData::hcl);
    type.field("pp", &PlayerData::pp);
    type.field("ud", &PlayerData::ud);
    type.field("sb", &PlayerData::sb);
    type.field("vtt", &PlayerData::vtt);
    type.field("acb", &PlayerData::acb);
    type.field("ecd", &PlayerData::ecd);
    type.field("qLog", &PlayerData::qLog);
    type.field("cLog", &PlayerData::cLog);
    type.field("otaLog", &PlayerData::otaLog);
    type.field("unlocks", &PlayerData::unlocks);
  }
};
