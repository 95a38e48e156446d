// Tags that describe what an army does at a target. Some buffs apply only to certain tags.

#include <algorithm>
#include <stdexcept>

#include "client/army/select/ArmySelectUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

using ArmySelect::TargetInfo;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::ObjectData;

namespace {

using ActionTags = ArmySelectUtils::Tags;

void AddEntityTypeTags(ActionTags& tags, const EntityData& entity) {
  if (entity.type == EntityType::ControlPoint) tags.emplace_back("cp");
  if (entity.type == EntityType::SacredSite) tags.emplace_back("ss");
  if (entity.type != EntityType::Base) return;
  tags.emplace_back("base");
  if (entity.uid == LocalPlayerUtils::uid()) tags.emplace_back("myBase");
}

void AddObjectTypeTags(ActionTags& tags, const ObjectData* object) {
  if (!object || !CombatUtils::IsNPC(*object)) return;
  tags.emplace_back("npc");
  const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(object->commanderId);
  if (commander) tags.emplace_back(commander->faction);
}

void AddHarvestableTags(ActionTags& tags, const ObjectData* object) {
  if (!object || object->type != WorldShared::ObjectType::Harvestable) return;
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  if (config)
    std::ranges::move(HarvestUtils::GetHarvestTags({}, LocalPlayerUtils::EntityFaction(), *config),
                      std::back_inserter(tags));
}

void AddAllSoloHarvestableTags(ActionTags& tags) {
  ActionTags all;
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->WorldHarvestables) {
    if (config.activity != WorldHarvestableActivity::SoloOnly) continue;
    for (auto& tag : HarvestUtils::GetHarvestTags({}, LocalPlayerUtils::EntityFaction(), config)) {
      if (!engine::Contains(all, tag)) all.push_back(std::move(tag));
    }
  }
  std::ranges::move(all, std::back_inserter(tags));
}

void AddOpponentTags(ActionTags& tags, const TargetInfo& target) {
  if (target.entity) {
    AddEntityTypeTags(tags, *target.entity);
    tags.emplace_back(engine::EnumName(target.entity->faction));
    tags.emplace_back(CombatUtils::IsNPC(*target.entity) ? "npc" : "player");
  } else {
    AddObjectTypeTags(tags, target.obj.get());
  }
  AddHarvestableTags(tags, target.obj.get());
}

}  // namespace

ActionTags ArmySelectUtils::GetActionTagsForTargetType(const TargetInfo& target) {
  ActionTags tags{"combatBuff"};
  const auto add = [&](std::initializer_list<const char*> more) { tags.insert(tags.end(), more.begin(), more.end()); };
  using enum ArmySelect::TargetType;
  switch (target.type) {
    case Invalid: return {};
    case Attack:
      add({"attacking"});
      AddOpponentTags(tags, target);
      return tags;
    case StartAttackRally:
    case JoinAttackRally:
      add({"attacking", "rally"});
      AddOpponentTags(tags, target);
      return tags;
    case Harvest:
      add({"defending", "player"});
      AddHarvestableTags(tags, target.obj.get());
      return tags;
    case StartHarvestRally:
    case JoinHarvestRally:
      add({"defending", "rally", "player"});
      AddHarvestableTags(tags, target.obj.get());
      return tags;
    case Encamp: add({"defending", "player"}); return tags;
    case ViewHarvestRally:
    case ViewAttackRally: return tags;
    case ReinforceBase:
    case ClaimControlPoint:
    case ReinforceControlPoint:
    case ClaimSacredSite:
    case ReinforceSacredSite:
      add({"defending", "player", "rally"});
      if (target.entity) AddEntityTypeTags(tags, *target.entity);
      return tags;
    case SetBaseDefense: add({"defending", "base", "player", "myBase"}); return tags;
    case Vivu:
    case Campaign:
    case AvE:
      add({"attacking"});
      AddObjectTypeTags(tags, target.obj.get());
      return tags;
    case ViewOnly:
      add({"view"});
      AddAllSoloHarvestableTags(tags);
      return tags;
    default: break;
  }
  throw std::out_of_range(fmt::format("targetType: {}", static_cast<std::int32_t>(target.type)));
}
