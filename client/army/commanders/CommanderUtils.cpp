#include "client/army/commanders/CommanderUtils.h"

#include "client/rules/data/RulesFacade.h"

bool CommanderUtils::IsCommander(std::string_view id) {
  return RulesFacade::Instance().GetCommanderConfig(id) != nullptr;
}

std::string_view CommanderUtils::GetShardCommanderId(std::string_view itemId) {
  constexpr std::string_view kShard = "shrd_";
  if (!itemId.starts_with(kShard)) return {};
  const std::string_view commander = itemId.substr(kShard.size());
  return IsCommander(commander) ? commander : std::string_view();
}
