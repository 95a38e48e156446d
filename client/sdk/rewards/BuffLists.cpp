/*
 * Filters lists of buffs and adds up what they are worth. The two searches append shared pointers
 * to the caller's list, so the results are the same records as in the source, in the same order.
 * The sum skips expired buffs itself, because Find lets them through.
 */
#include "client/sdk/rewards/BuffLists.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

namespace Hux::Zentro {

void BuffLists::Find(const BuffList& buffs, std::string_view type, BuffsManager::FindParams findParams,
                     std::string_view group, BuffList& found) {
  std::ranges::copy_if(buffs, std::back_inserter(found), [&](const std::shared_ptr<Buff>& buff) {
    return (type.empty() || buff->buffType == type) && (group.empty() || buff->group == group) &&
           std::ranges::all_of(findParams, [&](const BuffFindType& condition) {
             return buff->GetParamValue(condition.param) == condition.val;
           });
  });
}

void BuffLists::FindActive(const BuffList& buffs, const Buff* definition, bool checkGroup, std::int32_t now,
                           BuffList& found) {
  if (!definition) return;
  std::ranges::copy_if(buffs, std::back_inserter(found), [&](const std::shared_ptr<Buff>& buff) {
    // With `checkGroup`, a definition without a group matches the buffs that have none.
    const bool matches = buff->id == definition->id || (checkGroup && buff->group == definition->group);
    return matches && !buff->IsExpired(now);
  });
}

std::int32_t BuffLists::GetAmount(const BuffList& buffs, float value, std::int32_t now,
                                  const BuffsManager::SourceFilter& sourceFilter) {
  float sum = 0;
  for (const auto& buff : buffs) {
    if (buff->IsExpired(now)) continue;
    auto count = static_cast<float>(buff->quantity);
    if (sourceFilter && buff->sources) {
      for (const auto& [source, amount] : *buff->sources) {
        // With a quantity of 3, of which 2 come from a rejected source, 1 still counts.
        if (!sourceFilter(source)) count -= static_cast<float>(amount);
      }
    }
    if (buff->valueType == Buff::ValueType::Percent) {
      // Percentages refer to the value passed in, so buffs don't compound: 10% of 250 with a count
      // of 3 adds 75.
      sum += buff->value / 100 * value * count;
    } else if (buff->valueType == Buff::ValueType::Absolute) {
      sum += buff->value * count;
    } else if (buff->valueType != Buff::ValueType::String) {
      engine::log::Warning("Unhandled Buff ValueType:{}", engine::EnumName(buff->valueType));
    }
  }
  // Rounds once, after adding, so that fractions of several buffs add up. A sum of -0.3 becomes
  // -1.
  return engine::Saturate<std::int32_t>(std::floor(sum));
}

}  // namespace Hux::Zentro
