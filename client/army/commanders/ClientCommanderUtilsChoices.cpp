// Which commanders the player can send, and the order in which they are offered.

#include <algorithm>
#include <map>
#include <tuple>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/TargetInfo.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::ObjectData;
using WorldShared::RallyUtils;

namespace {

// Turns a march target, a map object or a hex into the name of an action, then finds the
// commanders whose class has that action among its valid ones. An empty action means that nothing
// can be done there. Lists of commander records start from those the player owns; a further step
// can drop the busy ones, and the sorts put the most useful first. All sorting goes through one
// helper that compares tuples of keys, which also picks the commander for the player's portrait.
constexpr std::string_view kAttack = CommanderClassConfig::CMDR_ACTION_Attack,
                           kReinforce = CommanderClassConfig::CMDR_ACTION_Reinforce,
                           kEncamp = CommanderClassConfig::CMDR_ACTION_Encamp;

// Returns the action for a harvestable, which is its type, such as "Mine"; empty for anything else.
std::string HarvestAction(std::string_view harvestableId) {
  const auto* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(harvestableId);
  return row ? HarvestUtils::GetHarvestableType(*row, LocalPlayerUtils::EntityFaction()) : std::string();
}

// The fallback covers both an id without a harvestable row and a row whose type comes back empty,
// so the result is empty only if the fallback is.
std::string HarvestActionOr(std::string_view harvestableId, std::string_view fallback) {
  std::string action = HarvestAction(harvestableId);
  return action.empty() ? std::string(fallback) : action;
}

// A null row counts as unable, so callers can pass the result of a lookup straight in.
bool CanDo(const CommanderClassConfig* row, std::string_view action) {
  return row && engine::Contains(row->validActions, action);
}

// The permission belongs to the class, not to the commander: the id leads to the commander's row,
// that to the class row, and that to the valid actions. If either row is missing, the answer is
// false.
bool CanDo(std::string_view commanderId, std::string_view action) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const CommanderConfig* commander = rules.GetCommanderConfig(commanderId);
  return commander && CanDo(rules.GetCommanderClassConfig(commander->classId), action);
}

// Sorts by `keyOf`, smallest first, and calls it only once per commander.
template <class KeyOf>
void SortBy(ClientCommanderUtils::Commanders& commanders, const KeyOf& keyOf) {
  // The call inside decltype is never evaluated, so taking front() of an empty list is harmless
  // here. The keys are stored up front because computing one can change the commander: IsDead may
  // end a recovery. Keys computed during the sort could differ between two comparisons and break
  // the ordering.
  std::vector<std::pair<decltype(keyOf(*commanders.front())), ClientCommanderUtils::Commander>> keyed;
  for (const auto& commander : commanders) keyed.emplace_back(keyOf(*commander), commander);
  // Stable, so commanders with equal keys keep the order in which they came in. The projection
  // returns a reference, which spares a copy of the tuple per comparison.
  std::ranges::stable_sort(
      keyed, {}, [](const auto& entry) -> auto& { return entry.first; });
  std::ranges::transform(keyed, commanders.begin(), [](const auto& entry) { return entry.second; });
}

}  // namespace

// ---- Actions of a march

std::string ClientCommanderUtils::GetActionForTarget(const ArmySelect::TargetInfo& target) {
  using enum ArmySelect::TargetType;
  switch (target.type) {
    case Harvest:
    case StartHarvestRally:
    // A harvest target without an object, or with an id that has no harvestable row, is treated as
    // an attack.
    case JoinHarvestRally: return HarvestActionOr(target.obj ? target.obj->configId : std::string(), kAttack);
    case Encamp: return std::string(kEncamp);
    default: return std::string(kAttack);
  }
}

std::string ClientCommanderUtils::GetActionForTargetId(std::string_view targetId) {
  // The name of the encamp action also serves as a target id. The harvestable lookup runs first;
  // any id that is neither a harvestable nor this name means an attack.
  return HarvestActionOr(targetId, targetId == kEncamp ? kEncamp : kAttack);
}

std::string ClientCommanderUtils::GetValidCommanderActionForNode(const ObjectData* object) {
  using WorldShared::ObjectType;
  if (!object) return {};
  // There is no fallback to an attack here: a harvestable without a row gives an empty action, so
  // no commander is offered for it.
  if (object->type == ObjectType::Harvestable) return HarvestAction(object->configId);
  return object->type == ObjectType::Attackable ? std::string(kAttack) : std::string();
}

std::string ClientCommanderUtils::GetValidCommanderActionForHex(const Context& context, HexPos hex) {
  const auto object = context.continent().GetObjectAt(hex);
  const Entity owner = context.continent().GetOwnerAt(hex);
  // Without an owner, the object alone decides, and a hex with neither owner nor object is free to
  // encamp on. An object that is neither harvestable nor attackable gives an empty action.
  if (!owner) return object ? GetValidCommanderActionForNode(object.get()) : std::string(kEncamp);
  const bool isFriend = owner->uid == LocalPlayerUtils::uid() || AllianceUtils::IsAlly(owner->uid);
  // This comes before the rally lookup, so a hex held by someone else is attacked whatever lies on
  // it, including a harvestable.
  if (!isFriend) return std::string(kAttack);
  // Whoever joins a rally marches on its target, so the target sets the action, not the hex where
  // the rally gathers. A friend's base with a pending rally against a harvestable of type "Mine"
  // gives "Mine" instead of "Reinforce".
  if (const auto* pendingRally = RallyUtils::GetPendingRallyAt(context, hex, owner->aid)) {
    return HarvestActionOr(pendingRally->moveTargetId, kAttack);
  }
  return owner->type == EntityType::Base ? std::string(kReinforce) : std::string();
}

// ---- Commanders for an action

ClientCommanderUtils::Commanders ClientCommanderUtils::GetValidCommandersForAction(std::string_view action) {
  Commanders valid;
  for (const Commander& commander : LocalPlayerUtils::GetCommanders()) {
    if (CanDo(commander->commanderId, action)) valid.push_back(commander);
  }
  return valid;
}

ClientCommanderUtils::Commanders ClientCommanderUtils::GetValidCommandersForTarget(
    const ArmySelect::TargetInfo& target) {
  return GetValidCommandersForAction(GetActionForTarget(target));
}

ClientCommanderUtils::Commanders ClientCommanderUtils::GetValidCommandersForTargetId(std::string_view targetId) {
  return GetValidCommandersForAction(GetActionForTargetId(targetId));
}

ClientCommanderUtils::Commanders ClientCommanderUtils::GetValidCommandersForHex(const Context& context, HexPos hex) {
  const std::string action = GetValidCommanderActionForHex(context, hex);
  // Stops at an empty action, so that it is never compared with the valid actions of a class.
  return action.empty() ? Commanders() : GetValidCommandersForAction(action);
}

ClientCommanderUtils::Commanders ClientCommanderUtils::GetAvailableCommandersForAction(const Context& context,
                                                                                       std::string_view action) {
  Commanders valid = GetValidCommandersForAction(action);
  // Guarding a gate counts as busy here. This step tests no health, so callers that need fit
  // commanders must check that themselves.
  std::erase_if(
      valid, [&](const Commander& commander) { return IsBusy(context, *commander, /*countGateArmiesAsBusy=*/true); });
  return valid;
}

std::vector<std::string_view> ClientCommanderUtils::GetUnlockableCommanderForAction(std::string_view action) {
  std::vector<std::string_view> ids;
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->Commanders) {
    // The returned views point at ids held by the rules, so they must not outlive those rules;
    // copy them to keep them longer.
    if (CanDo(config.id, action) && CommanderUtils::CanUnlockCommander(config.id)) ids.push_back(config.id);
  }
  return ids;
}

const CommanderClassConfig* ClientCommanderUtils::GetCommanderClassConfigForAction(std::string_view action) {
  // If several classes of the player's faction can do the action, the first row in the table wins.
  return WorldRulesFacade::Instance().worldRules->CommanderClasses.FindFirst([&](const CommanderClassConfig& row) {
    return row.faction == LocalPlayerUtils::Faction() && CanDo(&row, action);
  });
}

std::string ClientCommanderUtils::GetCommanderClassNameForAction(std::string_view action) {
  const CommanderClassConfig* row = GetCommanderClassConfigForAction(action);
  return row ? LocalizerFacade::GetString("ID_CMDR_CLASS_" + row->id) : std::string();
}

// ---- Sorting

void ClientCommanderUtils::SortCommandersForCombat(const Context& context, Commanders& commanders) {
  SortBy(commanders, [&](CommanderData& commander) {
    const bool isBusy = IsBusy(context, commander, /*countGateArmiesAsBusy=*/true);
    const bool isInjured = IsDead(commander);
    const bool isAtGate = IsDefendingGate(commander.commanderId);
    // False sorts before true and levels are negated, so fit and free commanders come first,
    // highest level on top. A free one of level 10 has the key (0, 0, 0, 0, -10), a busy one of
    // level 30 (0, 1, 0, 1, -30) and a dead one of level 20 (0, 1, 1, 0, -20), which is also their
    // final order. Those at a gate come last of all.
    return std::tuple(isAtGate, isBusy || isInjured || isAtGate, isInjured, isBusy, -commander.level);
  });
}

void ClientCommanderUtils::SortCommandersForHarvestable(const Context& context, Commanders& commanders,
                                                        const WorldHarvestableConfig& harvestable) {
  const auto faction = LocalPlayerUtils::EntityFaction();
  const std::string stat =
      CommanderStatID::GetHarvestableSkillID(HarvestUtils::GetHarvestableType(harvestable, faction));
  SortBy(commanders, [&](CommanderData& commander) {
    const bool isBusy = IsBusy(context, commander, /*countGateArmiesAsBusy=*/true);
    const bool isInjured = IsDead(commander);
    const auto tags = HarvestUtils::GetHarvestTags(commander.commanderId, faction, harvestable);
    // Compared as a whole number, so two skills that differ only by a fraction can tie and leave
    // the choice to the level.
    const auto skill =
        engine::Saturate<std::int32_t>(double{GetBuffedCommanderStat(commander, stat, tags).BuffedValue});
    // Skill outranks level: with skill 40 at level 5 the key ends in (-40, -5), which sorts before
    // (-30, -20) for skill 30 at level 20. Busy or dead commanders follow the others however
    // skilled they are.
    return std::tuple(isBusy || isInjured, isInjured, isBusy, -skill, -commander.level);
  });
}

std::int32_t ClientCommanderUtils::getTalentLevel(const CommanderData& commander) {
  std::int32_t highestLevel = 0;
  for (const auto& [id, rank] : commander.talentRanks) highestLevel = std::max(highestLevel, rank);
  return highestLevel;
}

std::string ClientCommanderUtils::GetStrongestCommanderSprite(std::int64_t uid) {
  std::string sprite;
  // Only the player's own commanders are looked up. Any other uid leaves the list empty and ends
  // up with the default portrait.
  Commanders commanders = uid == LocalPlayerUtils::uid() ? LocalPlayerUtils::GetCommanders() : Commanders();
  if (!commanders.empty()) {
    // Level decides first, then the higher of training level and rank, then the best talent. At
    // equal level, training 3 with rank 5 counts as 5 and beats 4 with 4. Health plays no part, so
    // an injury does not change the portrait.
    SortBy(commanders, [](const CommanderData& commander) {
      return std::tuple(-commander.level, -std::max(commander.trainingLevel, commander.rank),
                        -getTalentLevel(commander));
    });
    const auto* strongestConfig = WorldRulesFacade::Instance().GetCommanderConfig(commanders.front()->commanderId);
    if (strongestConfig) sprite = strongestConfig->radialSpriteName;
  }
  // Reached with an empty sprite if there are no commanders, if the strongest has no row in the
  // rules, or if that row names no sprite.
  if (sprite.empty()) {
    const auto& portraits = BalanceDataFacade::Instance().global_values().DefaultPlayerPortraits;
    if (const auto* portrait = portraits.Find(LocalPlayerUtils::Faction())) sprite = *portrait;
  }
  return PlayerFaction::IconTexturePathForCurrentFaction(sprite);
}
