#pragma once

#include <cstdint>
#include <string_view>

#include "client/sdk/rewards/BuffsManager.h"

namespace Hux::Zentro {

// Searches and sums up any lists of buffs. Times are in seconds.
struct BuffLists {
  // These append their results to `found`. Find returns buffs of a type and a group that meet all conditions; an empty
  // text matches everything. FindActive returns unexpired buffs with the same id or, with `checkGroup`, also of the
  // same group; none if `definition` is null.
  static void Find(const BuffList& buffs, std::string_view type, BuffsManager::FindParams findParams,
                   std::string_view group, BuffList& found);
  static void FindActive(const BuffList& buffs, const Buff* definition, bool checkGroup, std::int32_t now,
                         BuffList& found);
  // Returns how much the buffs add to a value, rounded down. Quantities from sources that the filter rejects don't
  // count.
  static std::int32_t GetAmount(const BuffList& buffs, float value, std::int32_t now,
                                const BuffsManager::SourceFilter& sourceFilter = {});
};

}  // namespace Hux::Zentro
