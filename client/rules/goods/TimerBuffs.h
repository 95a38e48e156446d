#pragma once

#include <cstdint>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/rewards/Buff.h"

// A buff that changes a duration, and which of the timer's names its filter matched.
struct DurationBuffMatchInfo {
  std::string itemId;
  std::string buffId;
};

// A duration with buffs applied.
struct DurationBuffInfo {
  float duration = 0;                         // in seconds
  float buffPercent = 0;                      // -0.2: a fifth shorter
  std::map<std::string, float> buffsApplied;  // percentage that each buff added, by id
  std::vector<DurationBuffMatchInfo> matches;

  // Whether the two look the same to the player.
  bool IsEqual(const DurationBuffInfo& other) const;
};

// How buffs change the time that something takes. They never shorten it to less than a twentieth.
struct TimerBuffs {
  using Inputs = std::initializer_list<std::string_view>;

  // Applies the buffs for timers to `duration`. `filterType` is the kind of timer; `inputTypes` are the names by which
  // buffs may refer to it.
  static DurationBuffInfo GetDurationBuffInfo(const Hux::Zentro::BuffList& buffs, std::string_view filterType,
                                              Inputs inputTypes, float duration, std::int32_t now);
};
