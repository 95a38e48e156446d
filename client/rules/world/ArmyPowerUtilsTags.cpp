// Describes the situation of an army by tags.
#include <fmt/ranges.h>

#include <algorithm>

#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Enum.h"

namespace WorldShared {
namespace {

// Collects the tags of the situation that an entity is in, or marches into.
class TagCollector {
 public:
  // Keeps references to both arguments, so they must outlive the collector. Use a new collector
  // for each query, because the tags pile up and are not cleared.
  TagCollector(const ContinentContext& context, EntityData& entity) : context_(context), entity_(entity) {}

  std::string GetTagsFromMoveIntent();
  std::string GetTagsFromHex(std::optional<EntityFaction> opponentFaction);

 private:
  // Repeats and order do no harm: `GetArmyPower` drops duplicates and compares the tags as a set.
  void Add(std::string_view tag) { tags_.emplace_back(tag); }
  void AddAttacking() {
    Add("combatBuff");
    Add("attacking");
  }
  void AddDefending() {
    Add("combatBuff");
    Add("defending");
    Add("player");
  }
  // Adds nothing for types other than base, sacred site and control point.
  void AddKind(const EntityData& target);
  void AddAttackOn(const EntityData& owner);
  void AddDefenseOf(const EntityData& owner, std::optional<EntityFaction> opponentFaction);
  void AddCommanderFaction(const ObjectData& target);
  // The commander and the faction are passed separately because, on the way to a joined rally, the
  // commander is the joining army's and the faction is the leader's.
  void AddHarvest(std::string_view harvestableId, std::string_view commanderId, EntityFaction faction);
  void AddHarvestMarch(const EntityData& leader, std::string_view commanderId);
  void AddAttackMarch(EntityData& leader);
  bool AddJoinedRally();  // false if there is none

  const ContinentContext& context_;
  EntityData& entity_;
  std::vector<std::string> tags_;
};

void TagCollector::AddKind(const EntityData& target) {
  switch (target.type) {
    case EntityType::Base: return Add("base");
    case EntityType::SacredSite: return Add("ss");
    case EntityType::ControlPoint: return Add("cp");
    default: return;
  }
}

void TagCollector::AddAttackOn(const EntityData& owner) {
  Add(engine::EnumName(owner.faction));
  // A computer opponent gets no kind, so its tags end with "npc". A player's base gives the
  // faction, "player" and "base".
  if (CombatUtils::IsNPC(owner)) return Add("npc");
  Add("player");
  AddKind(owner);
}

void TagCollector::AddDefenseOf(const EntityData& owner, std::optional<EntityFaction> opponentFaction) {
  // This is the attacker's faction, not the owner's, and it is left out while no attacker is
  // known.
  if (opponentFaction) Add(engine::EnumName(*opponentFaction));
  AddKind(owner);
  // A base carries both "base" and "myBase", so a stored power can tell defending one from
  // attacking one.
  if (owner.type == EntityType::Base) Add("myBase");
}

void TagCollector::AddCommanderFaction(const ObjectData& target) {
  // An unknown commander adds no tag, which leaves the more general tags to decide.
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(target.commanderId);
  if (commander) Add(commander->faction);
}

void TagCollector::AddHarvest(std::string_view harvestableId, std::string_view commanderId, EntityFaction faction) {
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(harvestableId);
  if (!config) return;
  std::ranges::move(HarvestUtils::GetHarvestTags(commanderId, faction, *config), std::back_inserter(tags_));
}

void TagCollector::AddHarvestMarch(const EntityData& leader, std::string_view commanderId) {
  AddDefending();
  // A target of another type still leaves the defending tags in place.
  if (leader.moveTargetType == MoveTargetType::Harvestable) {
    AddHarvest(leader.moveTargetId, commanderId, leader.faction);
  }
}

void TagCollector::AddAttackMarch(EntityData& leader) {
  AddAttacking();
  const ContinentFacade& continent = context_.continent();
  const EntityData* rally = RallyUtils::GetRallyEntity(context_, leader);
  // For a rally the target comes from its group, because the leader's own next position need not
  // be the hex under attack.
  const HexPos target = rally ? rally->groupData->targetPos : leader.pos.next;
  if (leader.moveTargetType == MoveTargetType::Harvestable) {
    AddHarvest(leader.moveTargetId, leader.configId, leader.faction);
    // A harvestable that somebody holds adds the holder's tags to those of the harvest.
    if (const auto owner = continent.GetOwnerAt(target)) AddAttackOn(*owner);
  } else if (leader.moveTargetType == MoveTargetType::NPC) {
    Add("npc");
    if (const auto object = continent.TryGetObjectData(leader.moveTargetId)) AddCommanderFaction(*object);
  } else if (leader.moveTargetType == MoveTargetType::Entity) {
    if (const auto entity = continent.TryGetEntity(leader.moveTargetId)) AddAttackOn(*entity);
    // The entity attacked may be on a harvestable, so the harvest tags of the target hex are added
    // too.
    const auto object = continent.GetObjectAt(target);
    if (object && object->type == ObjectType::Harvestable) {
      AddHarvest(object->configId, leader.configId, leader.faction);
    }
  }
}

bool TagCollector::AddJoinedRally() {
  // Looks for a waiting rally of the army's own alliance on the hex it marches to. The army then
  // takes on the rally's purpose, since joining is only a step on the way.
  EntityData* rally = RallyUtils::GetPendingRallyAt(context_, entity_.pos.next, entity_.aid);
  // Returns before adding a tag, so the caller can fall back to the default key.
  if (!rally) return false;
  Add("rally");
  const EntityEnteredHexOutcome intent = rally->moveIntent;
  if (intent == EntityEnteredHexOutcome::StartHarvest || intent == EntityEnteredHexOutcome::StartGroupHarvest) {
    AddHarvestMarch(*rally, entity_.configId);
  }
  // Passes the rally's leader, so the target and the harvest tags are the leader's, not those of
  // the joining army.
  if (intent == EntityEnteredHexOutcome::StartGroupCombat) AddAttackMarch(*rally);
  // With another intent the only tag is "rally", and the result is still true.
  return true;
}

std::string TagCollector::GetTagsFromMoveIntent() {
  // An intent without a case here, or a rally that is no longer found, yields "default", which
  // `GetArmyPower` matches to the default attribute.
  switch (entity_.moveIntent) {
    case EntityEnteredHexOutcome::StartHarvest: AddHarvestMarch(entity_, entity_.configId); break;
    case EntityEnteredHexOutcome::StartPVPCombat:
    case EntityEnteredHexOutcome::StartPVECombat: AddAttackMarch(entity_); break;
    case EntityEnteredHexOutcome::StartGroupCombat:
      Add("rally");
      AddAttackMarch(entity_);
      break;
    case EntityEnteredHexOutcome::StartGroupHarvest:
      Add("rally");
      AddHarvestMarch(entity_, entity_.configId);
      break;
    case EntityEnteredHexOutcome::JoinGroup:
      if (AddJoinedRally()) break;
      return std::string(ArmyPowerUtils::DEFAULT_POWER_KEY);
    case EntityEnteredHexOutcome::ReinforceBase:
    case EntityEnteredHexOutcome::ReinforceControlPoint: {
      AddDefending();
      // The target id is looked up only if it names an entity. Otherwise the general defending
      // tags are all that remain.
      const auto target = entity_.moveTargetType == MoveTargetType::Entity
                              ? context_.continent().TryGetEntity(entity_.moveTargetId)
                              : nullptr;
      // The attacker is not known during the march, so no faction is passed.
      if (target) AddDefenseOf(*target, {});
      break;
    }
    default: return std::string(ArmyPowerUtils::DEFAULT_POWER_KEY);
  }
  return fmt::format("{}", fmt::join(tags_, ","));
}

std::string TagCollector::GetTagsFromHex(std::optional<EntityFaction> opponentFaction) {
  const HexPos pos = entity_.pos.next;
  const auto object = context_.continent().GetObjectAt(pos);
  const auto owner = context_.continent().GetOwnerAt(pos);
  // An attackable object settles the situation by itself: owner, harvest and rally are not
  // considered.
  if (object && object->type == ObjectType::Attackable) {
    Add("attacking");
    Add("npc");
    AddCommanderFaction(*object);
  } else {
    if (object) AddHarvest(object->configId, entity_.configId, entity_.faction);
    // Searches the groups on this hex by the army's id, so members count as well as the leader.
    if (RallyUtils::FindGroupWithParticipant(context_, pos, entity_.eid)) Add("rally");
    if (owner && CombatUtils::AreEnemies(*owner, entity_)) {
      AddAttacking();
      AddAttackOn(*owner);
    } else {
      // An unowned hex also counts as defending, without tags for an owner. On a friendly base,
      // with an opponent given, the tags are "combatBuff,defending,player", the opponent's
      // faction, "base" and "myBase", after any harvest or rally tags.
      AddDefending();
      if (owner) AddDefenseOf(*owner, opponentFaction);
    }
  }
  return fmt::format("{}", fmt::join(tags_, ","));
}

}  // namespace

std::string ArmyPowerUtils::GetTagsFromEntity(const ContinentContext& context, EntityData& entity,
                                              std::optional<EntityFaction> opponentFaction) {
  // A gathering rally stands still, yet its power should reflect the planned attack or harvest. It
  // is therefore treated like a marching army. `HasGroup` must come first, since the state is read
  // from the group.
  const bool isGathering = RallyUtils::HasGroup(entity) && entity.groupData->state == GroupState::Waiting;
  TagCollector collector(context, entity);
  // `opponentFaction` matters only for an entity that has arrived; the tags of a march ignore it.
  return isGathering || MovementUtils::IsMoving(entity) ? collector.GetTagsFromMoveIntent()
                                                        : collector.GetTagsFromHex(opponentFaction);
}

}  // namespace WorldShared
