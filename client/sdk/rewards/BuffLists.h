#pragma once

#include <cstdint>
#include <string_view>

#include "client/sdk/rewards/BuffsManager.h"

namespace Hux::Zentro {

// Searches and sums up any lists of buffs. Times are in seconds.
struct BuffLists {
  // Appends to `found` the buffs of a type and a group that meet all conditions. An empty string matches everything.
  static void Find(const BuffList& buffs, std::string_view type, BuffsManager::FindParams findParams,
                   std::string_view group, BuffList& found);
  // Appends to `found` the unexpired buffs with the definition's id or, with `checkGroup`, its group. Finds none if
  // `definition` is null.
  static void FindActive(const BuffList& buffs, const Buff* definition, bool checkGroup, std::int32_t now,
                         BuffList& found);
  // Returns how much the buffs add to a value, rounded down. Quantities from sources that the filter rejects don't
  // count.
  static std::int32_t GetAmount(const BuffList& buffs, float value, std::int32_t now,
                                const BuffsManager::SourceFilter& sourceFilter = {});
};

}  // namespace Hux::Zentro
