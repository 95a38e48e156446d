#pragma once

#include <cstdint>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/rewards/Buff.h"

// The first thing that a buff named, of those that a duration was asked for.
struct DurationBuffMatchInfo {
  std::string itemId;
  std::string buffId;
};

// What buffs make of a duration.
struct DurationBuffInfo {
  float duration = 0;                         // in seconds
  float buffPercent = 0;                      // -0.2: a fifth shorter
  std::map<std::string, float> buffsApplied;  // what each added, in percent
  std::vector<DurationBuffMatchInfo> matches;

  // Whether they look the same to the player.
  bool IsEqual(const DurationBuffInfo& other) const;
};

// How buffs change the time that something takes. At least a twentieth of it is left.
struct TimerBuffs {
  using Inputs = std::initializer_list<std::string_view>;

  // For a kind of timer, and the names by which buffs may mean it. Those that are for no timer do not count.
  static DurationBuffInfo GetDurationBuffInfo(const Hux::Zentro::BuffList& buffs, std::string_view filterType,
                                              Inputs inputTypes, float duration, std::int32_t now);
};
