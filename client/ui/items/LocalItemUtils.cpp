#include "client/ui/items/LocalItemUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "client/rules/data/GameData.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Saturate.h"

std::int32_t LocalItemUtils::GetItemCount(std::string_view id) {
  static constexpr std::array<std::string_view, 8> kResources = {"hc",    "sp", "pvp",  "pve",
                                                                 "rally", "ac", "cpvp", "camp"};
  if (std::ranges::find(kResources, id) != kResources.end()) {
    return engine::Saturate<std::int32_t>(LocalPlayerUtils::GetResourceAmount(id));
  }
  const RulesFacade& rules = RulesFacade::Instance();
  if (rules.GetItemConfig(id) || rules.GetUnitConfig(id)) return LocalPlayerUtils::GetInventoryCount(id);
  throw std::invalid_argument(fmt::format("ItemID: {} not recognized.", id));
}
