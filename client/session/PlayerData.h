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

// Counts purchases of something that gets more expensive with each purchase until the end of the day.
struct EscalatingCostData {
  std::int64_t ts = 0;     // time of the latest purchase, in milliseconds
  std::int32_t count = 0;  // purchases on that day

  static void describe(auto& type) { Fields<&EscalatingCostData::ts, &EscalatingCostData::count>(type); }
};

// What screens show about another account of the player.
struct GameStats {
  std::int32_t cul = 0;  // the account's level

  static void describe(auto& type) { Fields<&GameStats::cul>(type); }
};

// The player's data that no other service holds. It comes from the backend; the player's commands change it in place.
struct PlayerData {
  Table<std::int32_t> ic;         // maximum count of each item, by id
  std::string t;                  // the template that the player began with; "NUE" in the tutorial
  std::int32_t hcl = 1;           // the highest level among the player's commanders
  std::string pp;                 // the profile's picture
  Table<UnitData> ud;             // units by id
  std::vector<std::string> sb;    // buildings that the player has seen in the build menu
  std::vector<std::int64_t> vtt;  // times at which trades are valid
  ConsumableBuffData acb;         // active temporary items
  Table<EscalatingCostData> ecd;  // purchases on the latest day, by group of goods that share one rising price
  QuestLog qLog;
  Table<ChallengeLog> cLog;      // by event
  Table<AchievementLog> otaLog;  // by bundle of goals
  std::vector<std::string> unlocks;

  static void describe(auto& type) {
    Fields<&PlayerData::ic, &PlayerData::t, &PlayerData::hcl, &PlayerData::pp, &PlayerData::ud, &PlayerData::sb,
           &PlayerData::vtt, &PlayerData::acb, &PlayerData::ecd, &PlayerData::qLog, &PlayerData::cLog,
           &PlayerData::otaLog, &PlayerData::unlocks>(type);
  }
};
