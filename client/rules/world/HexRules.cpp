#include "client/rules/world/HexRules.h"

#include <algorithm>

#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ContinentFacade.h"
#include "engine/core/Enum.h"

namespace WorldShared {

std::string HexRules::GetAction(const ContinentContext& context, HexPos targetPos, EntityFaction faction,
                                const EntityData* toIgnore) {
  const std::string attack(CommanderClassConfig::CMDR_ACTION_Attack);
  const auto owner = context.continent().GetOwnerAt(targetPos);
  if (owner && owner.get() != toIgnore) return attack;
  const auto object = context.continent().GetObjectAt(targetPos);
  if (!object) return std::string(CommanderClassConfig::CMDR_ACTION_Encamp);
  if (object->type != ObjectType::Harvestable) return attack;
  const auto* harvestable = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  return harvestable ? harvestable->factionData.At(engine::EnumName(faction)).type : attack;
}

bool HexRules::CanCommanderPerformAction(std::string_view commanderId, std::string_view action) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const CommanderConfig* commander = rules.GetCommanderConfig(commanderId);
  const CommanderClassConfig* commanderClass = commander ? rules.GetCommanderClassConfig(commander->classId) : nullptr;
  return commanderClass && std::ranges::find(commanderClass->validActions, action) != commanderClass->validActions.end();
}

}  // namespace WorldShared
