#pragma once

#include "client/sdk/rewards/BuffsManager.h"

namespace Hux::Zentro {

// Searches and sums in lists of buffs, whoever has them, at a moment in seconds.
struct BuffLists {
  // These add what they find: those of a type and a group that meet all conditions, where an empty text says nothing;
  // and those that run of one buff, or with `checkGroup` of its group. Null: none.
  static void Find(const BuffList& buffs, std::string_view type, BuffsManager::FindParams findParams,
                   std::string_view group, BuffList& found);
  static void FindActive(const BuffList& buffs, const Buff* definition, bool checkGroup, std::int32_t now,
                         BuffList& found);
  // What they add to a value, rounded down. Those that came from where the filter says no do not count.
  static std::int32_t GetAmount(const BuffList& buffs, float value, std::int32_t now,
                                const BuffsManager::SourceFilter& sourceFilter = {});
};

}  // namespace Hux::Zentro
