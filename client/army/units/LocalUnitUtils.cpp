#include "client/army/units/LocalUnitUtils.h"

#include "client/rules/data/RulesFacade.h"

bool LocalUnitUtils::IsUnit(std::string_view id) { return RulesFacade::Instance().GetUnitConfig(id) != nullptr; }

std::string_view LocalUnitUtils::GetShardUnitId(std::string_view itemId) {
  constexpr std::string_view kShard = "shrd_";
  if (!itemId.starts_with(kShard)) return {};
  const std::string_view unit = itemId.substr(kShard.size());
  return IsUnit(unit) ? unit : std::string_view();
}
