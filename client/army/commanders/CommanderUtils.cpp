#include "client/army/commanders/CommanderUtils.h"

#include <algorithm>

#include "client/army/commanders/CommanderData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"

bool CommanderUtils::IsCommander(std::string_view id) {
  return RulesFacade::Instance().GetCommanderConfig(id) != nullptr;
}

std::string_view CommanderUtils::GetShardCommanderId(std::string_view itemId) {
  constexpr std::string_view kShard = "shrd_";
  if (!itemId.starts_with(kShard)) return {};
  const std::string_view commander = itemId.substr(kShard.size());
  return IsCommander(commander) ? commander : std::string_view();
}

static std::optional<RedeemerObject> ShardCostAtRank(std::string_view commanderId, std::int32_t rank) {
  const CommanderRankConfig* row = RulesFacade::Instance().GetCommanderRankConfig(commanderId, rank);
  if (!row) return std::nullopt;
  const auto found =
      std::ranges::find_if(row->costData, [](const RedeemerObject& cost) { return cost.data != "sc"; });
  return found == row->costData.end() ? std::nullopt : std::optional(*found);
}

std::optional<RedeemerObject> CommanderUtils::GetShardCostForUnlock(std::string_view commanderId) {
  return LocalPlayerUtils::GetCommanderById(commanderId) ? std::nullopt : ShardCostAtRank(commanderId, 0);
}

std::optional<RedeemerObject> CommanderUtils::GetShardCostForUpgrade(std::string_view commanderId) {
  const auto commander = LocalPlayerUtils::GetCommanderById(commanderId);
  return commander ? ShardCostAtRank(commanderId, commander->rank) : std::nullopt;
}
