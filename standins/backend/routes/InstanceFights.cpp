/*
 * Starts fights against the enemies on islands and applies their outcome to the squad's map. A
 * request passes its checks and pays action points, then a battle is built from the member, the
 * island and the enemy, and the enemy is marked with the battle's id and its attacker. That mark
 * keeps the two halves together: EndIslandFight finds squad, member and island through the data
 * stored in the battle, and the enemy through the id. It then stores health, rewards and a log
 * entry, and clears the island once its last enemy is beaten.
 */
#include "standins/backend/routes/InstanceFights.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/BaseDamage.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/InstanceRewards.h"
#include "standins/backend/routes/Quests.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using Player = CombatInstanceData::Player;

// Stores the health of a commander and their towers after a battle, which never heals anybody. If the results list no
// towers, all towers get the commander's health.
template <class Army>
void StoreHealth(Army& army, const ArmyCombatResultData& result) {
  // Example: a stored health of 0.6 and a result of 0.8 give 0.6. The inner max keeps the upper
  // limit from falling below the lower one, which std::clamp does not allow.
  army.commanderHealth = std::clamp(result.commanderHealth, 0.0f, std::max(army.commanderHealth, 0.0f));
  // Starts from an empty table, so that towers missing from the result don't keep values from an
  // earlier battle.
  army.buildingHealth = {};
  for (const auto& [id, health] : TurretHealthAfter(result)) army.buildingHealth[std::to_string(id)] = health;
  if (army.buildingHealth.empty()) SetTowerHealth(army.buildingHealth, army.commanderHealth);
}

// ---- Starting a fight

// Returns the commander's deck, with the levels that the player's troops have from home and from the islands.
std::string LoadoutOf(const Json& player, const AvE::InstanceParticipantData& participant,
                      std::string_view commanderId) {
  // The deck chosen for the run comes first. Without one, the commander's first deck from home is
  // used. If that is missing too, the loadout is an empty string.
  std::vector<std::string> deck = participant.commanders.At(commanderId).deck;
  if (deck.empty()) {
    const auto& all = player["account"]["commanders"].Items();
    const Json* commander = engine::Find(all, commanderId, [](const Json& it) { return it["commanderId"].Text(); });
    if (commander) deck = Dot::StringList("decks.0", *commander);
  }
  const auto levelIn = [](const Table<std::int32_t>& levels, std::string_view id) {
    const std::int32_t* level = levels.Find(id);
    return level ? *level : 0;
  };
  std::string loadout;
  for (const std::string& unit : deck) {
    // A unit without an entry in the player's data counts as level 1.
    const auto homeLevel =
        static_cast<std::int32_t>(player["account"]["playerData"]["ud"][unit]["upgradeLevel"].Integer(1));
    // An unlock from the islands replaces the home level if it is higher, while buffs are added on
    // top. Example: home level 4, unlock 6, a buff of 2 for the unit and 1 for all units give
    // max(4, 6) + 2 + 1 = 9.
    const std::int32_t level = std::max(homeLevel, levelIn(participant.unlocks, unit)) +
                               levelIn(participant.buffs, unit) + levelIn(participant.buffs, kAllUnits);
    // Builds a list such as "a|9,b|4", with a comma before each unit but the first.
    loadout += fmt::format("{}{}|{}", loadout.empty() ? "" : ",", unit, level);
  }
  return loadout;
}

// Players[0] is the squad's member and Players[1] the enemy. EndIslandFight relies on this order
// when it reads the member's commander.
CombatInstanceData CreateIslandBattle(Call& call, const SquadMember& member, const AvE::NodeData& node,
                                      const AvE::NPCData& enemy, std::string_view commanderId) {
  CombatInstanceData battle = NewBattle(call);
  Player &own = battle.Players[0], &other = battle.Players[1];
  const Json player = FindOrCreatePlayer(call, member.Uid());
  // Has to come before the lines below, which replace the loadout and add the squad's buff to the
  // level that is set here.
  SetUpParticipant(call, own, player, commanderId);
  own.Loadout = LoadoutOf(player, member.participant, commanderId);
  own.CommanderLevel += member.squad.map.commanderBuffLevel;
  own.BuildingHealth = member.participant.commanders.At(commanderId).buildingHealth;
  // Without a row for the enemy, the opponent keeps the values from NewBattle, except for the
  // tower health and, at a boss, the energy.
  if (const AvENPCConfig* row = WorldRulesFacade::Instance().worldRules->AvENPCs.Find(enemy.npcId)) {
    SetUpParticipant(other, *row);
    if (!row->combatStateConfig.empty()) battle.CombatStateConfigId = row->combatStateConfig;
    if (!row->mapOverride.empty()) battle.MapName = row->mapOverride;
  }
  other.BuildingHealth = enemy.buildingHealth;
  if (node.type == AvE::NodeType::Boss) other.EnergyMultiplier = member.squad.Difficulty().bossPowerScaler;
  battle.AttackerUid = own.Uid;
  battle.CombatType = CombatType::AvE;
  // The way back from a finished battle: EndIslandFight reads the player, instance and node from
  // this record.
  battle.HostedCombatData =
      engine::WriteRecord(AvE::HostedCombatData{own.Uid, member.squad.map.aid, member.squad.map._id, node.nodeId});
  WorldCombatData& worldData = *battle.WorldData;
  worldData.combatType = WorldCombatType::LocalPVE;
  worldData.tier = node.tier;
  worldData.enemyNpcId = enemy.npcId;
  // The powers are computed here, after loadout, levels and multiplier are in place. The tables
  // use the army ids as keys.
  worldData.armyPowers = {};
  worldData.armyPowers[own.ArmyId] = PowerOf(own);
  worldData.armyPowers[other.ArmyId] = PowerOf(other);
  worldData.towerLevels = {};
  worldData.towerLevels[other.ArmyId] = {0, other.CommanderLevel, other.CommanderLevel};
  return battle;
}

// Starts a battle against the next enemy on an island. If other members were quicker and no enemy is left, only replies
// with the current map.
void StartCombat(Call& call, const SquadMember& member) {
  // The refusals for an injured commander and a running fight come before any action points are
  // spent, so they cost nothing.
  const std::string commanderId = Dot::String("commanderId", call.data);
  AvE::InstanceData& map = member.squad.map;
  // A request without a nodeId looks for node -1. If no node is found, no enemy is either, and the
  // reply is just the map.
  AvE::NodeData* node = map.FindNode(Dot::Integer("nodeId", call.data, -1));
  AvE::NPCData* enemy = node ? FindAvailableEnemy(*node) : nullptr;
  const AvE::CommanderData* commander = member.participant.commanders.Find(commanderId);
  if (!commander || commander->commanderHealth <= 0) return call.Refuse("ID_AVE_COMMANDER_INJURED");
  if (IsFighting(map, member.Uid())) return call.Refuse("ID_AVE_ALREADY_IN_COMBAT");
  if (enemy) {
    const bool isNear = AvERules::IsInRange(map, &member.squad.Difficulty(), member.participant.pos, node->pos);
    // This call does the paying as well as the checking, so it may run only once per attack. The
    // price depends on whether the island is in range of the member's position.
    if (!AvERules::SpendActions(BalanceDataFacade::Instance().ave(), member.squad.run, member.standing,
                                AvERules::ActionsToAttack(isNear), static_cast<std::int32_t>(call.Now()))) {
      return call.Refuse("ID_AVE_NO_ACTION_POINTS");
    }
    const auto battle = BeginIslandFight(call, member, *node, *enemy, commanderId, BattleMode::OnClient);
    // Set only if a fight has started, which is how the reply differs from one where no enemy was
    // left.
    call.result.Set("battleKnobId", battle.BattleKnobId);
  }
  call.result.Set("instanceData", VisibleMapData(map));
}

const Routes routes({{"GET /ave/startCombat/", InSquad<StartCombat>}});

}  // namespace

// Takes the first available enemy in the order of the list, so several enemies on one island are
// handed out one after the other.
AvE::NPCData* FindAvailableEnemy(AvE::NodeData& node) {
  if (node.status != AvE::NodeStatus::Actionable) return nullptr;
  return engine::FindIf(node.npcData, &AvE::NPCData::IsAvailable);
}

bool IsFighting(const AvE::InstanceData& map, std::int64_t uid) {
  return std::ranges::any_of(map.nodes, [&](const AvE::NodeData& node) {
    return std::ranges::any_of(
        node.npcData, [&](const AvE::NPCData& enemy) { return !enemy.combatId.empty() && enemy.attacker == uid; });
  });
}

CombatInstanceData BeginIslandFight(Call& call, const SquadMember& member, const AvE::NodeData& node,
                                    AvE::NPCData& enemy, std::string_view commanderId, BattleMode mode) {
  // From here on, the mode decides three things: whether the battle is prepared for the server,
  // whether others may see it as not private, and whether it is begun at all.
  CombatInstanceData battle = CreateIslandBattle(call, member, node, enemy, commanderId);
  // An override for this instance may replace the combat state. Without one, the state from the
  // enemy's row stays. This has to happen before BeginBattle gets the battle.
  if (mode == BattleMode::OnServer) {
    const Json overrides = ConfigOverridesOf(call, member.squad.map._id);
    battle.CombatStateConfigId = overrides["state"].Text(battle.CombatStateConfigId);
    battle.WorldData->combatType = WorldCombatType::PVE;
    RunOnBackend(call, battle);
  }
  // Reserves the enemy. EndIslandFight searches for exactly this id, and IsFighting uses the pair
  // of id and attacker to limit a member to one fight.
  enemy.combatId = battle.BattleKnobId;
  enemy.attacker = member.Uid();
  enemy.isPrivate = mode != BattleMode::OnServer;
  if (mode != BattleMode::ResultOnly) BeginBattle(call, battle);
  if (node.type != AvE::NodeType::Boss) return battle;
  // Taken after the enemy was marked, so that the other connected members see the boss as engaged.
  // Each push gets its own copy of the map.
  const Json map = VisibleMapData(member.squad.map);
  for (const auto& [uid, other] : member.squad.map.participants) {
    if (uid != member.Uid() && call.backend.IsConnected(uid))
      call.Push(uid, "AvEManager", "EliteEngaged", map.DeepCopy());
  }
  return battle;
}

Spoils EndIslandFight(Call& call, const IslandFight& fight) {
  const auto hostedData = engine::ReadRecord<AvE::HostedCombatData>(fight.battle.HostedCombatData);
  auto squad = FindSquad(call, hostedData.instanceId);  // empty if the run has ended
  const auto member = squad ? FindSquadMember(*squad, hostedData.uid) : std::nullopt;
  AvE::NodeData* node = member ? squad->map.FindNode(hostedData.nodeId) : nullptr;
  if (!node) return {};
  AvE::NPCData* enemy = engine::Find(node->npcData, fight.battle.BattleKnobId, &AvE::NPCData::combatId);
  // Happens if the fight was cancelled, or if its result has been handled before, because the id
  // is cleared below. A repeated result thus gives no second reward.
  if (!enemy) return {};
  const Player& player = fight.battle.Players[0];
  const bool isWon = fight.ownResult.outcome == CombatOutcome::Victory;
  // Read before anything changes, because both the limit below and the log entry need the old
  // value.
  const float previousHealth = enemy->commanderHealth;
  enemy->combatId.clear();
  enemy->attacker = 0;
  AvE::CommanderData* commander = member->participant.commanders.Find(player.CommanderId);
  // Commanders of computer players keep their health, whatever the result says.
  if (commander && IsHumanPlayer(hostedData.uid)) StoreHealth(*commander, fight.ownResult.armyResult);
  Spoils spoils;
  if (isWon) {
    enemy->commanderHealth = 0;
    // Holds the uid of the winner. Any value but 0 marks the enemy as beaten, which the check for
    // a cleared island uses.
    enemy->cleared = hostedData.uid;
    const AvENPCConfig* row = WorldRulesFacade::Instance().worldRules->AvENPCs.Find(enemy->npcId);
    // The rewards depend on the winner's side and go to the acting player, so the call acts for
    // the winner until the end of this block.
    const ActingFor winner(call, call.players.Find(hostedData.uid));
    if (row) spoils.rewards = GoodsForSide(call, row->combatRewards);
    Give(call, spoils.rewards);
    CountForQuests(call, hostedData.uid, "Kill", {"combat_any"});
    for (const RedeemerObject& good : spoils.rewards) {
      if (good.type == "inv") CountForQuests(call, hostedData.uid, "FightForRSS", {"pve_" + good.data}, good.quantity);
    }
  } else if (fight.enemyResult) {
    // Example: an enemy at 0.5 that comes out at 0 is kept at 0.01, so it can be fought again.
    // Without an enemy result, its health stays unchanged.
    StoreHealth(*enemy, fight.enemyResult->armyResult);
    // The enemy survives, but is not healthier than before.
    enemy->commanderHealth = std::clamp(enemy->commanderHealth, 0.01f, previousHealth);
  }
  enemy->log.push_back({hostedData.uid, PowerOf(player), static_cast<std::int32_t>(call.Now()), fight.ownResult.outcome,
                        fight.battle.BattleKnobId, previousHealth, enemy->commanderHealth, player.CommanderId,
                        player.CommanderLevel});
  // On an island with several enemies, beating one is not enough: ClearIsland runs only after the
  // last of them.
  const bool isCleared = std::ranges::all_of(node->npcData, [](const AvE::NPCData& each) { return each.cleared != 0; });
  AvE::CombatRewardOptionData choice{hostedData.instanceId, hostedData.nodeId, fight.battle.BattleKnobId, {}};
  if (isWon && isCleared) ClearIsland(call, *member, *node);
  if (isWon && node->IsNormalCombat() && IsHumanPlayer(hostedData.uid))
    choice.rewardOptions = OfferTroops(call, *member, *node);
  // Saves before the troop options are pushed, so that the stored map is up to date when the
  // player answers.
  SaveSquad(call, *squad, SendTime::Now);
  if (!choice.rewardOptions.empty()) {
    call.Push(hostedData.uid, "AvEManager", "CombatRewardOptions", engine::WriteRecord(choice));
  }
  return spoils;
}

}  // namespace standins
