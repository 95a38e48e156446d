/*
 * Adds up the percentages of the unexpired timer buffs whose filter fits the timer, then scales
 * the duration once by the sum. Buffs therefore add instead of multiplying. The result also
 * records which buffs took part and which name each matched, and IsEqual compares two such
 * results.
 */
#include "client/rules/goods/TimerBuffs.h"

#include <algorithm>
#include <optional>

#include "engine/core/Find.h"
#include "engine/core/Text.h"

namespace {

using Hux::Zentro::Buff;

// Lower limit for the summed change: -110% is cut to -95%, so 100 seconds become 5 and not a
// negative time.
constexpr float kMaxReduction = -0.95f;

// Returns the first input named by a filter such as "Mill|Forge". A filter without any names matches all inputs.
std::optional<std::string_view> FirstMatch(TimerBuffs::Inputs inputs, std::string_view filter) {
  // The order of the inputs decides, not that of the filter: inputs {"Forge", "Mill"} with
  // "Mill|Forge" give "Forge". Empty parts are skipped, so "Mill|" still matches "Mill" alone.
  const auto matches = [filter](std::string_view input) {
    bool namesAny = false;
    for (const std::string_view name : engine::Split(filter, '|')) {
      if (!name.empty() && name == input) return true;
      namesAny = namesAny || !name.empty();
    }
    return !namesAny;
  };
  const auto* found = engine::FindIf(inputs, matches);
  return found ? std::optional(*found) : std::nullopt;
}

// Returns nothing if the buff is for other timers or has no filter.
std::optional<std::string_view> FirstMatch(const Buff& buff, std::string_view filterType, TimerBuffs::Inputs inputs) {
  if (!buff.buffParams || buff.GetParamValue("filterType") != filterType) return {};
  // A missing filter rejects the buff, while an empty one matches the first input.
  const auto filter = buff.buffParams->find("filter");
  return filter == buff.buffParams->end() ? std::nullopt : FirstMatch(inputs, filter->second);
}

}  // namespace

bool DurationBuffInfo::IsEqual(const DurationBuffInfo& other) const {
  // Compares the ids of the applied buffs but not their single percentages; the total is compared
  // through buffPercent.
  const auto sameKey = [](const auto& a, const auto& b) { return a.first == b.first; };
  return duration == other.duration && buffPercent == other.buffPercent && matches.size() == other.matches.size() &&
         std::ranges::equal(buffsApplied, other.buffsApplied, sameKey);
}

DurationBuffInfo TimerBuffs::GetDurationBuffInfo(const Hux::Zentro::BuffList& buffs, std::string_view filterType,
                                                 Inputs inputTypes, float duration, std::int32_t now) {
  DurationBuffInfo info;
  info.duration = duration;
  float percent = 0;
  for (const auto& buff : buffs) {
    const auto match = buff->buffType == "timer" ? FirstMatch(*buff, filterType, inputTypes) : std::nullopt;
    if (!match || buff->IsExpired(now)) continue;
    const float change = buff->value * static_cast<float>(buff->quantity);
    percent += change;
    // Buffs with the same id share one entry and one match: -10 and -20 are stored as -30.
    const auto [applied, isNew] = info.buffsApplied.try_emplace(buff->id, 0.f);
    applied->second += change;
    if (isNew) info.matches.push_back({std::string(*match), buff->id});
  }
  // Also reached when buffs cancel out. They stay listed, but the duration is unchanged.
  if (percent == 0) return info;
  info.buffPercent = std::max(percent / 100, kMaxReduction);
  info.duration = duration * (1 + info.buffPercent);
  return info;
}
