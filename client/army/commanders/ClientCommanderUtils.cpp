/*
 * Answers questions about the player's commanders by combining the rules, the armies on the map
 * and the active buffs. A commander is tied to its army by the army's configId; from there,
 * location, group, movement and combat decide whether it is busy and which status is displayed.
 * The march limit is compared with the number of busy armies, so both parts share IsEntityBusy.
 * Further methods find the player's army in a reinforcement or rally, and a table at the end
 * offers some of these answers as named conditions.
 */
#include "client/army/commanders/ClientCommanderUtils.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "client/army/CommanderManager.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/rules/army/MarchRules.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

using WorldShared::EntityData;
using WorldShared::EntityEnteredHexOutcome;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::RallyUtils;

namespace {

constexpr std::string_view kRentedSlot1Buff = "max_marches_C1", kRentedSlot2Buff = "max_marches_C2";

WylCommon::WylLogger& MarchLog() { return WylCommon::WylLogger::GetLogger<ClientCommanderUtils>(); }

// Adds up the quantities of the active buffs, not their number: two buffs with quantities 1 and 2
// give 3. The sum is 64 bits wide so that it cannot overflow before it is narrowed.
std::int32_t CountMarches(std::initializer_list<std::string_view> buffIds) {
  std::int64_t count = 0;
  for (const std::string_view id : buffIds) {
    for (const auto& buff : BuffUtils::GetActiveBuff(id)) count += buff->quantity;
  }
  return engine::Saturate<std::int32_t>(static_cast<double>(count));
}

// Reads groupData without a test, so callers check HasOwnParticipant first. The result is null if
// the player has no participant there or the continent does not have the army.
ClientCommanderUtils::Entity OwnParticipantIn(const ClientContinentContext& context, const EntityData& group) {
  const auto* participant =
      engine::Find(group.groupData->participants, LocalPlayerUtils::uid(), &WorldShared::ParticipantData::uid);
  return participant ? context.continent().TryGetEntity(participant->eid) : nullptr;
}

bool HasOwnParticipant(const EntityData& group) {
  // The group test comes first, so that the participants are examined only on an entity that has a
  // group.
  return RallyUtils::HasGroup(group) && RallyUtils::IsUserInvolved(group, LocalPlayerUtils::uid());
}

ClientCommanderUtils::Entity FindLocalEntity(const ClientContinentContext& context, const auto& isWanted) {
  return engine::FindIf(context.LocalEntities(), [&](const auto& entity) { return isWanted(*entity); });
}

}  // namespace

// ---- Records and rules

ClientCommanderUtils::Commander ClientCommanderUtils::GetCommanderById(std::string_view instanceId) {
  // A hub without a CommanderManager is treated like an unknown commander: both give null.
  const auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>();
  return commanders ? commanders->GetCommander(instanceId) : nullptr;
}

const CommanderConfig* ClientCommanderUtils::GetCommanderConfig(std::string_view commanderId, const WorldRules& rules) {
  const CommanderConfig* config = rules.Commanders.Find(commanderId);
  if (!config) MarchLog().Error("Couldn't find Commander config for commanderId={}", commanderId);
  return config;
}

const CommanderLevelConfig* ClientCommanderUtils::GetCommanderLevelConfig(std::string_view commanderId,
                                                                          std::int32_t level, const WorldRules& rules) {
  const CommanderConfig* config = GetCommanderConfig(commanderId, rules);
  // Level rows belong to a class and rarity, not to a commander, so commanders that agree in both
  // share their rows.
  return config ? GetCommanderLevelConfig(config->classId, config->rarity, level, rules) : nullptr;
}

const CommanderLevelConfig* ClientCommanderUtils::GetCommanderLevelConfig(std::string_view classId, std::int32_t rarity,
                                                                          std::int32_t level, const WorldRules& rules) {
  return rules.CommanderLevels.FindFirst([&](const CommanderLevelConfig& row) {
    return row.classId == classId && row.rarity == rarity && row.level == level;
  });
}

bool ClientCommanderUtils::IsMaxLevel(std::string_view commanderId, std::int32_t level, const WorldRules* rules) {
  const WorldRules& usedRules = rules ? *rules : *WorldRulesFacade::Instance().worldRules;
  // The highest level is the one with no row after it. With rows for 1 to 30, level 29 gives false
  // and 30 gives true. A level without a row of its own, such as 35, and an unknown commander also
  // count as maximal.
  return !GetCommanderLevelConfig(commanderId, level, usedRules) ||
         !GetCommanderLevelConfig(commanderId, level + 1, usedRules);
}

// Tells how many items are still needed to unlock the commander. Throws if there is no rank row
// for level 0, so callers that go through all commanders must check for the row first.
std::int32_t ClientCommanderUtils::GetUnlockDeficit(std::string_view commanderId) {
  const CommanderRankConfig* firstRank = WorldRulesFacade::Instance().GetCommanderRankConfig(commanderId, 0);
  if (!firstRank) {
    throw std::invalid_argument(fmt::format("no CommanderRankConfig for commanderId={} level=0", commanderId));
  }
  for (const RedeemerObject& cost : firstRank->costData) {
    if (cost.data == RedeemerUtil::SOFT_CURRENCY_ID) continue;
    // The first cost that is not soft currency decides alone, and the loop ends here. A cost of 10
    // with 4 owned gives 6; with 12 owned the difference of -2 is raised to 0.
    const std::int64_t deficit = cost.quantity - LocalItemUtils::GetItemCount(cost.data);
    return engine::Saturate<std::int32_t>(static_cast<double>(std::max<std::int64_t>(deficit, 0)));
  }
  // Without such a cost the deficit is as large as possible, so a test for 0 does not take the
  // commander for unlockable.
  return std::numeric_limits<std::int32_t>::max();
}

// ---- Location and status

bool ClientCommanderUtils::IsBusy(const Context& context, const CommanderData& commander, bool countGateArmiesAsBusy) {
  if (countGateArmiesAsBusy && IsDefendingGate(commander.commanderId)) return true;
  // An army on the map settles the question by itself; the events are asked only about a commander
  // without one.
  if (const Entity army = GetEntityWithCommander(context, commander)) return IsEntityBusy(context, *army);
  const auto* events = Hux::Zentro::Hub::Find<AvEManager>();
  return events && events->IsCommanderInAnyAvE(commander.commanderId);
}

ClientCommanderUtils::Entity ClientCommanderUtils::GetEntityWithCommander(const Context& context,
                                                                          const CommanderData& commander) {
  return FindLocalEntity(context, [&](const EntityData& entity) {
    return entity.type == EntityType::Army && entity.configId == commander.commanderId;
  });
}

bool ClientCommanderUtils::IsEntityBusy(const Context& context, const EntityData& entity) {
  // An army at home is still busy while it has a group, for example as the leader of a rally that
  // has not set out.
  return !IsEntityAtHome(context, entity) || RallyUtils::HasGroup(entity);
}

bool ClientCommanderUtils::IsEntityAtHome(const Context& context, const EntityData& entity) {
  // An entity without a commander counts as being at home, wherever it stands.
  if (entity.configId.empty()) return true;
  const Entity home = context.GetHomeBaseEntity();
  // Without a home base nothing else is at home, so IsEntityBusy then reports each army that has a
  // commander.
  return home && MovementUtils::IsAtPos(entity, home->pos.next);
}

bool ClientCommanderUtils::IsDefendingGate(std::string_view commanderId) {
  // The test for an empty id is needed because the gate may have no commander; two empty ids would
  // otherwise match.
  return LocalPlayerUtils::HasBase() && !commanderId.empty() && LocalPlayerUtils::GateCommanderId() == commanderId;
}

CmdrDisplayStatus ClientCommanderUtils::GetDisplayStatus(const Context& context, std::string_view commanderId) {
  // Guarding the gate takes precedence over whatever the commander's army is doing.
  if (IsDefendingGate(commanderId)) return CmdrDisplayStatus::DefendingGate;
  const Entity army = context.continent().GetEntityByCommanderId(LocalPlayerUtils::uid(), commanderId);
  return GetDisplayStatus(context, commanderId, army.get());
}

// The first condition that holds decides, so the order of the tests is part of the result: an army
// that moves is not reported as fighting or harvesting, and Idle is considered only after these. A
// null entity means that the commander has no army and gives Locked.
CmdrDisplayStatus ClientCommanderUtils::GetDisplayStatus(const Context& context, std::string_view commanderId,
                                                         EntityData* entity) {
  using enum CmdrDisplayStatus;
  if (!entity) return Locked;
  if (RallyUtils::HasGroup(*entity) && IsEntityAtHome(context, *entity)) return RallyWaiting;
  const HexPos hex = entity->pos.next;
  // Looked up here but used only after the tests for movement, combat and harvesting, which take
  // precedence over membership in a group.
  const EntityData* rally = RallyUtils::FindGroupWithParticipant(context, hex, entity->eid);
  if (MovementUtils::IsMoving(*entity)) {
    const Entity home = context.GetHomeBaseEntity();
    // A moving army is Returning if its next position is that of the home base; without a home
    // base it is Moving.
    return home && hex == home->pos.next ? Returning : Moving;
  }
  if (context.IsInCombat(*entity)) {
    const auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
    // Combat needs both a battle found for the commander and its place in the list; if either is
    // lacking, the status is PotentionalCombat.
    const auto combat = combats ? combats->GetCombatByCommanderId(commanderId) : nullptr;
    // A battle at a camp begins only when the player enters it, so it can be joined as long as it is listed.
    return combat && combats->GetCombatIndex(combat->BattleKnobId) >= 0 ? Combat : PotentionalCombat;
  }
  if (HarvestUtils::IsHarvesting(context, *entity)) return Harvesting;
  if (rally) return GetGroupDisplayStatus(*rally);
  if (IsEntityAtHome(context, *entity)) return Idle;

  const Entity owner = context.continent().GetOwnerAt(hex);
  const std::int64_t alliance = AllianceUtils::LocalAID();
  // 0 stands for no alliance and has to be excluded, or a player without one would match a base
  // owner whose aid is also 0.
  if (!owner || alliance == 0 || owner->type != EntityType::Base || owner->aid != alliance) return Encamping;
  // At an ally's base, the group may belong to another entity of that owner, so all of the owner's
  // entities are searched for one that includes this army. If none does, the army is merely
  // encamped there.
  for (const Entity& host : context.continent().GetEntitiesByUID(owner->uid)) {
    if (RallyUtils::HasGroup(*host) && RallyUtils::IsParticipating(*host, entity->eid)) {
      return GetGroupDisplayStatus(*host);
    }
  }
  return Encamping;
}

CmdrDisplayStatus ClientCommanderUtils::GetGroupDisplayStatus(const EntityData& groupEntity) {
  using enum CmdrDisplayStatus;
  switch (groupEntity.type) {
    case EntityType::Base: return DefendingBase;
    case EntityType::SacredSite: return DefendingSacredSite;
    case EntityType::ControlPoint: return DefendingControlPoint;
    // For a group led by an army, the leader's state stands for all participants. Movement is
    // tested before gathering, and harvestData only matters once the group does neither.
    case EntityType::Army:
      if (MovementUtils::IsMoving(groupEntity)) return Moving;
      if (RallyUtils::IsGathering(groupEntity)) return RallyWaiting;
      return groupEntity.harvestData ? Harvesting : Idle;
    default: return Idle;
  }
}

// ---- March limit

std::int32_t ClientCommanderUtils::GetNumMaxMarchBuffs() {
  // Leaves out the one march that needs no buff: a limit of 3 gives 2.
  return MarchRules::MaxMarches(LocalPlayer(), Hux::Time::NowMS()) - 1;
}

// Starts from one march that each player has. Quantities of 1 and 2 make 4; the rented slots have
// buff ids of their own and are not counted here.
std::int32_t ClientCommanderUtils::GetNumUnlockedMarches() { return 1 + CountMarches({"max_marches", "max_armies"}); }

std::vector<ClientCommanderUtils::Entity> ClientCommanderUtils::GetAwayArmyEntities(const Context& context) {
  std::vector<Entity> away;
  for (const Entity& army : context.GetEntitiesOfType(EntityType::Army)) {
    // IsEntityBusy decides, so an army waiting at home with a group takes up a march too.
    if (IsEntityBusy(context, *army)) away.push_back(army);
  }
  return away;
}

std::int32_t ClientCommanderUtils::GetNumAvailableArmyEntities(const Context& context) {
  // May be negative when more armies are busy than the limit allows: a limit of 2 with 3 busy
  // gives -1. Callers should therefore test for more than 0, as HasFreeMarch does.
  return GetMaxMarches() - static_cast<std::int32_t>(GetAwayArmyEntities(context).size());
}

bool ClientCommanderUtils::HasFreeMarch() {
  const auto context = WorldManager::PrimaryContinentContext();
  // Before there is a primary continent, no march counts as free.
  return context && GetNumAvailableArmyEntities(*context) > 0;
}

bool ClientCommanderUtils::HasActiveRentalSlot1() { return BuffUtils::HasBuff(kRentedSlot1Buff); }
bool ClientCommanderUtils::HasActiveRentalSlot2() { return BuffUtils::HasBuff(kRentedSlot2Buff); }
Hux::Zentro::BuffList ClientCommanderUtils::GetRentedSlot1() { return BuffUtils::GetActiveBuff(kRentedSlot1Buff); }
Hux::Zentro::BuffList ClientCommanderUtils::GetRentedSlot2() { return BuffUtils::GetActiveBuff(kRentedSlot2Buff); }

Hux::Zentro::BuffList ClientCommanderUtils::GetArmySlotRentals() {
  // Starts with the rentals of slot 1 and appends those of slot 2, so the result keeps that order.
  Hux::Zentro::BuffList rentals = GetRentedSlot1();
  BuffUtils::AppendActiveBuffs(kRentedSlot2Buff, rentals);
  return rentals;
}

// ---- Taking part in reinforcements and rallies

ClientCommanderUtils::Entity ClientCommanderUtils::GetLocalInvolvedEntityForReinforce(const Context& context,
                                                                                      const Entity& target) {
  if (!target) {
    MarchLog().Error("no entity");
    return nullptr;
  }
  // A base can be reinforced even if it has no group yet; other targets need one.
  if (target->type != EntityType::Base && !RallyUtils::HasGroup(*target)) return nullptr;
  if (context.IsLocalEntity(*target)) return target;
  // A participant's answer is final: it may be null, and armies on the march are then not
  // searched.
  if (HasOwnParticipant(*target)) return OwnParticipantIn(context, *target);
  // Otherwise an army counts if it is on its way to the target with the intent to reinforce. The
  // intent matters because an army may head for the same hex for another reason.
  return FindLocalEntity(context, [&](const EntityData& entity) {
    return MovementUtils::IsMovingTo(entity, target->pos.next) &&
           (entity.moveIntent == EntityEnteredHexOutcome::ReinforceBase ||
            entity.moveIntent == EntityEnteredHexOutcome::ReinforceControlPoint);
  });
}

ClientCommanderUtils::Entity ClientCommanderUtils::GetLocalInvolvedEntityForPendingRally(const Context& context,
                                                                                         const Entity& rally) {
  if (!rally) {
    MarchLog().Error("no entity");
    return nullptr;
  }
  if (!RallyUtils::HasGroup(*rally)) {
    MarchLog().Error("no group");
    return nullptr;
  }
  // Only a rally that is still gathering is pending. Calling this for a later stage is logged as
  // an error, as are a null entity and one without a group.
  if (!RallyUtils::IsGathering(*rally)) {
    MarchLog().Error("bad state");
    return nullptr;
  }
  if (context.IsLocalEntity(*rally)) return rally;
  if (HasOwnParticipant(*rally)) return OwnParticipantIn(context, *rally);
  return FindLocalEntity(context, [&](const EntityData& entity) {
    // An army that names no leader is accepted for whichever rally is asked about; one that names
    // a leader must name this rally's.
    return MovementUtils::IsMoving(entity) && entity.moveIntent == EntityEnteredHexOutcome::JoinGroup &&
           (entity.rallyLeaderEid.empty() || entity.rallyLeaderEid == rally->eid);
  });
}

bool ClientCommanderUtils::CanAffordMoveOrder(const Context& context, HexPos hex, std::optional<RedeemerObject>& cost) {
  // The cost is overwritten on each call and left empty if the move needs none, in which case the
  // order is affordable.
  cost = MovementUtils::GetMoveRedeemer(context, hex, LocalPlayerUtils::uid(), AllianceUtils::LocalAID());
  return !cost || LocalPlayerUtils::CanAffordCost(*cost);
}

// ---- Conditions for the tutorial and quests

static std::string GateCommander() {
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::GateCommanderId() : std::string();
}
static bool IsGateDefenderAlive() { return ClientCommanderUtils::GetHealth(GateCommander()) > 0; }

// Health of exactly 0.5 already counts as wounded, and so does a destroyed building at higher
// health. Without commanders the result is false.
static bool HasWoundedCommander() {
  return std::ranges::any_of(LocalPlayerUtils::GetCommanders(), [](const auto& commander) {
    return ClientCommanderUtils::HasAtleastOneBuildingDestroy(*commander) ||
           ClientCommanderUtils::GetHealth(*commander) <= 0.5f;
  });
}

// Pairs names with functions rather than values, so a condition reflects the state at the time it
// is called. A missing gate commander counts as a dead defender. The first two conditions are
// constant, and RentalSlot1Available holds while slot 1 is not rented.
static const NUEStatus commanderStatus[] = {
    {"DeadCommander", [] { return false; }},
    {"CommanderNotDead", [] { return true; }},
    {"GateDefenderDead", [] { return GateCommander().empty() || !IsGateDefenderAlive(); }},
    {"GateDefenderNotDead", &IsGateDefenderAlive},
    {"WoundedCommander", &HasWoundedCommander},
    {"FreeMarchSlot", &ClientCommanderUtils::HasFreeMarch},
    {"RentalSlot1Available", [] { return !ClientCommanderUtils::HasActiveRentalSlot1(); }},
    {"RecoveryBuildingRequiresAttention", &ClientCommanderUtils::RecoveryBuildingRequiresAttention}};
