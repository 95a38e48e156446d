/*
 * Records that hold plain progress state and announce their members to whatever object is passed
 * to describe. Each member is registered under two spellings that differ only in the case of the
 * first letter, so StartTS pairs with startTS. The log nests its entries through the Progress
 * table.
 */
#pragma once

#include <cstdint>

#include "client/rules/data/Table.h"

struct AchievementProgress {
  double Points = 0;
  bool Claimed = false;

  static void describe(auto& type) {
    type.field("Points", &AchievementProgress::Points).also("points");
    type.field("Claimed", &AchievementProgress::Claimed).also("claimed");
  }
};

// The player's progress with a bundle of achievements.
struct AchievementLog {
  bool Ended = false;
  std::int64_t StartTS = 0;  // in seconds
  bool Finished = false;
  bool Claimed = false;  // the bundle's own reward was claimed
  Table<AchievementProgress> Progress;

  static void describe(auto& type) {
    type.field("Ended", &AchievementLog::Ended).also("ended");
    type.field("StartTS", &AchievementLog::StartTS).also("startTS");
    type.field("Finished", &AchievementLog::Finished).also("finished");
    type.field("Claimed", &AchievementLog::Claimed).also("claimed");
    type.field("Progress", &AchievementLog::Progress).also("progress");
  }
};
