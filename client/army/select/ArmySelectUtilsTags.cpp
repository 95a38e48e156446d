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

// Only bases can get more than one tag here. The player's own base gets both "base" and "myBase",
// so buffs for bases in general apply to it as well.
void ArmySelectUtils::AddEntityTypeTags(Tags& tags, const EntityData& entity) {
  if (entity.type == EntityType::ControlPoint) tags.emplace_back("cp");
  if (entity.type == EntityType::SacredSite) tags.emplace_back("ss");
  if (entity.type != EntityType::Base) return;
  tags.emplace_back("base");
  if (entity.uid == LocalPlayerUtils::uid()) tags.emplace_back("myBase");
}

void ArmySelectUtils::AddObjectTypeTags(Tags& tags, const ObjectData* object) {
  // A null object is fine and adds nothing, so callers can pass the target's object unchecked.
  if (!object || !CombatUtils::IsNPC(*object)) return;
  tags.emplace_back("npc");
  const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(object->commanderId);
  // The faction is that of the NPC's commander. If the rules do not know the commander, "npc"
  // stands alone.
  if (commander) tags.emplace_back(commander->faction);
}

void ArmySelectUtils::AddHarvestableTags(Tags& tags, const ObjectData* object) {
  if (!object || object->type != WorldShared::ObjectType::Harvestable) return;
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  // Passes an empty commander id, so the tags depend on the player's faction and the harvestable,
  // not on who is sent.
  if (config)
    std::ranges::move(HarvestUtils::GetHarvestTags({}, LocalPlayerUtils::EntityFaction(), *config),
                      std::back_inserter(tags));
}

// Collects the tags in a list of its own first, so that a tag shared by several harvestables is
// added once. Tags that were already in `tags` are not compared and can appear a second time.
void ArmySelectUtils::AddAllSoloHarvestableTags(Tags& tags) {
  Tags all;
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->WorldHarvestables) {
    if (config.activity != WorldHarvestableActivity::SoloOnly) continue;
    for (auto& tag : HarvestUtils::GetHarvestTags({}, LocalPlayerUtils::EntityFaction(), config)) {
      if (!engine::Contains(all, tag)) all.push_back(std::move(tag));
    }
  }
  std::ranges::move(all, std::back_inserter(tags));
}

// The entity takes precedence: its faction and whether it is an NPC come from there, and the
// object is asked about an NPC only when there is no entity. Harvestable tags come from the object
// in both cases.
static void AddOpponentTags(ArmySelectUtils::Tags& tags, const TargetInfo& target) {
  if (target.entity) {
    ArmySelectUtils::AddEntityTypeTags(tags, *target.entity);
    tags.emplace_back(engine::EnumName(target.entity->faction));
    tags.emplace_back(CombatUtils::IsNPC(*target.entity) ? "npc" : "player");
  } else {
    ArmySelectUtils::AddObjectTypeTags(tags, target.obj.get());
  }
  ArmySelectUtils::AddHarvestableTags(tags, target.obj.get());
}

ArmySelectUtils::Tags ArmySelectUtils::GetActionTagsForTargetType(const TargetInfo& target) {
  // Every result starts with "combatBuff", except for Invalid, which returns an empty list.
  Tags tags{"combatBuff"};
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
    // An army that gathers counts as defending, so buffs for attackers do not apply to it.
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
    // Looking at a rally adds nothing to the common tag.
    case ViewHarvestRally:
    case ViewAttackRally: return tags;
    case ReinforceBase:
    case ClaimControlPoint:
    case ReinforceControlPoint:
    case ClaimSacredSite:
    case ReinforceSacredSite:
      add({"defending", "player", "rally"});
      // The entity is optional. For the player's own base the result is combatBuff, defending,
      // player, rally, base, myBase.
      if (target.entity) AddEntityTypeTags(tags, *target.entity);
      return tags;
    // Needs no entity, because the target can only be the player's own base. Unlike ReinforceBase,
    // it has no "rally" tag.
    case SetBaseDefense: add({"defending", "base", "player", "myBase"}); return tags;
    case Vivu:
    case Campaign:
    case AvE:
      add({"attacking"});
      // Only the object describes the opponent here; an entity in the target is ignored.
      AddObjectTypeTags(tags, target.obj.get());
      return tags;
    case ViewOnly:
      add({"view"});
      AddAllSoloHarvestableTags(tags);
      return tags;
    default: break;
  }
  // Reached by any type without a case above, so a new TargetType needs its own case before it is
  // used here.
  throw std::out_of_range(fmt::format("targetType: {}", static_cast<std::int32_t>(target.type)));
}

// For callers without a TargetInfo. Only type, entity and object are filled in, and the other
// overload reads nothing else.
ArmySelectUtils::Tags ArmySelectUtils::GetActionTagsForTargetType(ArmySelect::TargetType type,
                                                                  const std::shared_ptr<EntityData>& entity,
                                                                  const std::shared_ptr<ObjectData>& obj) {
  TargetInfo target;
  target.type = type;
  target.entity = entity;
  target.obj = obj;
  return GetActionTagsForTargetType(target);
}
