/*
 * Decides what happens when an army meets a camp or another army on the world map. BeginFight
 * marks the army with a `combatId`, then either opens a battle for the player or schedules
 * EndAutomaticFight, which compares the powers of both sides. A played battle comes back through
 * EndFight. Both ways lead to ApplyFightResult, which hands out rewards and loot, counts quests
 * and sends the army home. Many helpers work on `call.player`, so ActingFor switches it to the
 * owner of the army in question for the length of a scope.
 */
#include "standins/backend/routes/Fights.h"

#include <fmt/format.h>

#include <algorithm>
#include <string_view>
#include <tuple>

#include "client/rules/army/BattleBuffs.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CombatRewards.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/Factions.h"
#include "client/rules/region/BuildingRules.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/LootUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/Facts.h"
#include "standins/backend/routes/Harvests.h"
#include "standins/backend/routes/Logs.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Quests.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::ArmyPowerUtils;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using Goods = std::vector<RedeemerObject>;

constexpr double kFightSeconds = 10;  // duration of a fight that nobody can join

std::int32_t GateLevelOf(const WorldShared::ContinentContext& context, EntityData& entity) {
  using WorldShared::EntityAttribute;
  return WorldShared::EntityAttributeUtils::GetValueAsInt(context, entity, EntityAttribute::BASE_GATE_LEVEL);
}

// The enemy that the army has met: a camp or another army. `camp` and `entity` are null if the enemy has already left.
struct Enemy : EnemyInfo {
  // Looks at the hex that the army is heading for or standing on. A camp takes precedence over an
  // entity there, here as in the code that uses the result. `gateLevel` and `isRally` keep their
  // defaults, because fights in open country have neither.
  Enemy(Call& call, const EntityData& army) {
    const WorldShared::ContinentContext& context = World::Of(call).Context();
    camp = context.continent().GetObjectAt(army.pos.next);
    entity = WorldShared::HexRules::GetFirstDefendingEntity(context, army, army.pos.next);
    // Other objects on the hex do not fight. Dropping them here lets the rest of the code take a
    // non-null `camp` as an opponent.
    if (camp && !CombatUtils::IsNPC(*camp)) camp = nullptr;
    isNPC = camp != nullptr;
    if (camp) {
      power = camp->armyPower;
      level = camp->commanderLv;
    } else if (entity) {
      // Unlike a camp, whose power is stored with it, an entity is measured at this moment, so
      // changes to its owner's troops or commander since the march began count.
      power = PowerOf(call, *entity);
      level = entity->level;
    }
  }
  World::Object camp;
  World::Entity entity;
};

// Lowers the health of an army's commander after a fight, and shows it on the map.
void Wound(Call& call, EntityData& army, double health) {
  SetHealthAfterFight(call, army.configId, health);
  // Reads the stored value back instead of using `health`, so that the map agrees with the
  // commander's record. A record without a value counts as full health, 1. FindCommander searches
  // the player of the call, so callers must have switched to the army's owner.
  const double healthLeft = FindCommander(call, army.configId)["health"].Number(1);
  WorldShared::EntityUtils::UpdateCommander(army, army.configId, army.level, static_cast<float>(healthLeft),
                                            army.commanderTalents);
}

// Sends a defeated army home, with a wounded commander and its remaining goods. If its owner has no base, removes the
// army.
void SendHomeDefeated(Call& call, EntityData army, const Goods& kept) {
  World& world = World::Of(call);
  const ActingFor owner(call, call.players.Find(army.uid));
  if (army.harvestData) {
    // The harvest has already been divided into `kept` and the winner's loot. Restoring the load
    // from before StopHarvest and adding just `kept` prevents the army from carrying home goods
    // that it has lost.
    const auto load = army.lootData;
    StopHarvest(call, army);
    army.lootData = load;
    AddLoot(army, kept);
  }
  Wound(call, army, 0);
  // SendHome needs a destination. The army here is a copy, so the entity to remove is looked up by
  // its id.
  if (!WorldShared::EntityUtils::GetHomeBase(world.Context(), army.uid)) {
    return world.Remove(call, world.FindEntity(army.eid));
  }
  SendHome(call, army);
}

// Counts the victory and the goods from the battle for the player's quests. Even a defeat brings coins for fallen
// towers.
void CountBattleForQuests(Call& call, const EntityData& army, const Enemy& enemy, const Spoils& spoils, bool isWon) {
  // Loot from another army is filled in after a victory only, so a defeat counts nothing here. The
  // same holds if the enemy has left.
  if (!enemy.camp) return CountStolenGoodsForQuests(call, army.uid, spoils.loot);
  const std::string& kind = enemy.camp->configId;
  if (isWon) {
    // One victory counts under three names. A camp of kind "x" at level 3 counts as "x", "xLvl3"
    // and "combat_any".
    CountForQuests(call, army.uid, "Kill", {kind, fmt::format("{}Lvl{}", kind, enemy.camp->commanderLv), "combat_any"});
  }
  const auto* leader = WorldRulesFacade::Instance().GetCommanderConfig(enemy.camp->commanderId);
  // A camp whose commander has no config falls to the other side, "tehlani_".
  const bool isKovant = leader && std::string_view(leader->faction).ends_with(Factions::Kovant);
  const std::string side = isKovant ? "kovant_" : "tehlani_";
  for (const Goods* goods : {&spoils.loot, &spoils.rewards}) {
    for (const RedeemerObject& good : *goods) {
      if (good.type != "inv") continue;  // experience is not taken from the camp
      // For example, "base_wood" from a camp that is not Kovant counts as "pve_base_wood",
      // "tehlani_pve_base_wood" and "HarvestAny", each with the full quantity.
      const std::string prize = "pve_" + good.data;
      CountForQuests(call, army.uid, "FightForRSS", {prize, side + prize, "HarvestAny"}, good.quantity);
    }
  }
}

// Removes a beaten camp for a while. The tutorial's first camp returns soon if the tutorial has not recorded the
// victory by then, because the player has to win again.
void ClearCamp(Call& call, const World::Object& camp) {
  constexpr double kFirstCampReturnSeconds = 20;
  constexpr std::string_view kFirstVictory = "10";  // module of the tutorial
  const bool isFirst = World::IsOnIsland(call.player) && !HasCompletedModule(call.player, kFirstVictory);
  if (isFirst) {
    RemoveTemporarily(call, camp, kFirstCampReturnSeconds, kFirstVictory);
  } else {
    RemoveTemporarily(call, camp, kCampReturnSeconds);
  }
}

// Gives the player of the call the rewards for the battle, and after a victory takes the loot from the enemy.
void CollectSpoils(Call& call, EntityData& army, const Enemy& enemy, const BattleScore& score, Spoils& spoils) {
  using WorldShared::LootUtils;
  const World& world = World::Of(call);
  if (!enemy.camp && !enemy.entity) return;
  spoils.rewards = RewardsFor(PowerOf(call, army), enemy, score);
  // An army's owner may have no player record. The rewards are then still returned to the caller,
  // but nobody receives them.
  if (!call.player.IsNull()) Give(call, spoils.rewards);
  if (!score.isWon) return;
  if (enemy.camp) {
    // Worked out before ClearCamp takes the camp off the map. A null result leaves the loot empty.
    const Goods* loot = LootUtils::CalcStolenLootRedeemsForNPC(world.Context(), *enemy.camp, army);
    if (loot) spoils.loot = *loot;
    ClearCamp(call, enemy.camp);
  } else {
    Goods keptGoods;
    // Divides what the beaten army has gathered: `keptGoods` goes home with it, and the rest
    // becomes the winner's loot. SendHomeDefeated acts for the loser in its own scope, so
    // afterwards the winner is the player of the call again.
    LootUtils::CalcStolenLootRedeemsForHarvester(world.Context(), *enemy.entity, army, keptGoods, spoils.loot);
    SendHomeDefeated(call, *enemy.entity, keptGoods);
  }
}

Spoils ApplyFightResult(Call& call, EntityData army, const BattleScore& score, double health) {
  // The army is a copy, and this is the state that SendHome gets. With the id still set, the army
  // would look as if it were fighting on its way home.
  army.combatId.clear();
  // Looked up again instead of being remembered from BeginFight, because the enemy may have left
  // since then. In that case there are no rewards and no loot, but the army still goes home.
  const Enemy enemy(call, army);
  Spoils spoils{army.eid, {}, {}};
  {
    const ActingFor owner(call, call.players.Find(army.uid));
    CollectSpoils(call, army, enemy, score, spoils);
    if (score.isWon) CountForEventsAndGoals(call, army.uid, "fight");
    CountBattleForQuests(call, army, enemy, spoils, score.isWon);
    // On the island the loot is given directly and must not be added to the army as well, or the
    // player would get it twice. The commander is not wounded there either.
    if (World::IsOnIsland(call.player)) {
      Give(call, spoils.loot);                    // immediately, because the tutorial does not wait for the army
      if (!score.isWon) RefundMarch(call, army);  // new players may try as often as they like
    } else {
      AddLoot(army, spoils.loot);
      // Changes the local copy, as AddLoot does, so both must come before SendHome.
      Wound(call, army, health);
    }
  }
  SendHome(call, army);
  return spoils;
}

// A beaten commander has 0 health left. For a winner this reads the stored health, so the result
// of the fight must have been applied before.
double CommanderHealthAfter(Call& call, const EntityData& side, bool hasWon) {
  if (!hasWon) return 0;
  const ActingFor owner(call, call.players.Find(side.uid));
  return FindCommander(call, side.configId)["health"].Number(1);  // the commander may have been wounded before
}

// Writes the fight into the log of `own`, which may be either side. `isWon` tells whether the
// attacker won, whichever side `own` is, and goes into the entry unchanged.
void LogAttack(Call& call, const EntityData& own, std::int32_t ownPower, const EntityData& other,
               std::int32_t otherPower, bool isAttacker, bool isWon, const Spoils& spoils, std::string_view kind) {
  if (call.players.Find(own.uid).IsNull()) return;
  const bool isNPC = CombatUtils::IsNPC(other);
  const bool isBase = (isAttacker ? other : own).type == EntityType::Base;
  // `own` has won if both flags agree: a defender (false) wins when the attack fails (false), and
  // an attacker (true) when it succeeds (true).
  const double health = CommanderHealthAfter(call, own, isAttacker == isWon);
  // Nobody is hurt at their own base.
  const double healthAfterRecovery =
      own.type == EntityType::Base ? CommanderHealthAfter(call, own, /*hasWon=*/true) : health;
  const Json combat = Json::Table({{"myCommander", own.configId},
                                   {"myCommanderLevel", own.level},
                                   {"myCommanderHealth", health},
                                   {"myCommanderHBHealth", healthAfterRecovery},
                                   {"myArmyPower", ownPower},
                                   {"theirUid", isNPC ? 0 : other.uid},
                                   {"theirDisplayName", other.playerName},
                                   {"theirCommander", other.configId},
                                   {"theirLevel", other.level},
                                   {"theirCommanderHealth", CommanderHealthAfter(call, other, isAttacker != isWon)},
                                   {"enemyArmyPower", otherPower},
                                   {"isAttacker", isAttacker},
                                   {"baseDefender", isBase},
                                   {"combatWon", isWon},
                                   {"tags", LogTags(isNPC, kind, isAttacker)}});
  // Both logs show the same place, the attacker's target. The rewards appear in the attacker's
  // entry alone, the loot in both.
  AddToLog(call, own.uid,
           Json::Table({{"type", "combat"},
                        {"hexPos", engine::WriteRecord((isAttacker ? own : other).pos.next)},
                        {"rewards", engine::WriteRecord(isAttacker ? spoils.rewards : Goods())},
                        {"lost", engine::WriteRecord(spoils.loot)},
                        {"combatData", combat}}));
}

// Returns the defender. If it is a player's base, the commander who guards its gate leads it.
EntityData WithGateCommander(Call& call, EntityData defender) {
  // Armies and computer players keep the commander they have. The result is a copy, so the map
  // does not change here.
  if (defender.type != EntityType::Base || !IsHumanPlayer(defender.uid)) return defender;
  const ActingFor owner(call, call.players.Find(defender.uid));
  const Json guard = FindCommander(call, call.player["account"]["bases"][0]["gateCommanderId"].Text());
  defender.configId = guard["commanderId"].Text();
  defender.level = static_cast<std::int32_t>(guard["level"].Integer(defender.level));
  return defender;
}

// Ends a fight that nobody could join: the stronger side wins. If the enemy has left, refunds the attack.
void EndAutomaticFight(Call& call) {
  World& world = World::Of(call);
  const World::Entity army = world.FindEntity(call.data["eid"].Text());
  // Much can happen while the fight lasts, so the event carries just the army's id and looks the
  // army up again. A missing army or an empty `combatId` means that there is no fight left to end.
  if (!army || army->combatId.empty()) return;
  const Enemy enemy(call, *army);
  if (!enemy.camp && !enemy.entity) {
    EntityData idleArmy = *army;
    idleArmy.combatId.clear();
    RefundMarch(call, idleArmy);
    return SendHome(call, idleArmy);
  }
  // Both powers are measured before the result is applied and used again for the log, so that the
  // log shows the numbers that decided the fight.
  const std::int32_t power = PowerOf(call, *army);
  // A tie goes to the attacker: 500 against 500 is a victory.
  const bool isWon = power >= enemy.power;
  // The numbers of fallen towers stay 0, which does not matter after a victory because RewardsFor
  // then counts all towers. After a defeat no tower counts as fallen.
  const Spoils spoils = ApplyFightResult(call, *army, {isWon}, isWon ? 1 : 0);
  if (!enemy.entity) return;
  // ApplyFightResult counts a victory of the attacker, so a successful defence has to be counted
  // here.
  if (!isWon) CountForEventsAndGoals(call, enemy.entity->uid, "fight");
  LogAutomaticFight(call, *army, power, *enemy.entity, enemy.power, isWon, spoils,
                    enemy.entity->harvestData ? "harvest" : "");
}

// Sets up the battle of a player's army against the camp at its position.
CombatInstanceData CreateCampBattle(Call& call, const EntityData& army, const WorldShared::ObjectData& camp) {
  CombatInstanceData battle = NewBattle(call);
  CombatInstanceData::Player &own = battle.Players[0], &enemy = battle.Players[1];
  SetUpParticipant(call, own, call.players.Find(army.uid), army.configId, army.armyId);
  SetTowerHealth(call, own);
  if (const WorldNPCConfig* row = WorldRulesFacade::Instance().worldRules->WorldNPCs.Find(camp.configId)) {
    SetUpParticipant(enemy, *row);
    if (!row->combatStateConfig.empty()) battle.CombatStateConfigId = row->combatStateConfig;
  }
  const Biomes::Info& biomes = BalanceDataFacade::Instance().Section(&BalanceData::biomes);
  // The sum of the coordinates selects the map, so the same hex always asks for the same one: a
  // camp at (28, 28) passes 56. This needs the commander from the camp's row, so it must follow
  // SetUpParticipant.
  if (biomes.BiomeMapping.Find(enemy.CommanderId)) {
    battle.MapName = biomes.GetMap(enemy.CommanderId, army.pos.next.q + army.pos.next.r);
  }
  battle.AttackerUid = own.Uid;
  // These ids are also the keys of `armyPowers` and `towerLevels` below, so they must be set
  // first.
  own.ArmyId = army.eid;
  enemy.ArmyId = camp.oid;
  // Camps of one kind can differ in level, so the level of this camp replaces the one from the
  // setup.
  enemy.CommanderLevel = camp.commanderLv;
  WorldCombatData& worldData = *battle.WorldData;
  worldData.pos = army.pos.next;
  worldData.tier = camp.tier;
  worldData.enemyNpcId = camp.configId;
  worldData.entitiesInvolved = {army.eid, camp.oid};
  worldData.armyPowers = {};
  worldData.armyPowers[own.ArmyId] = PowerOf(call, army);
  worldData.armyPowers[enemy.ArmyId] = camp.armyPower;
  worldData.towerLevels = {};
  worldData.towerLevels[enemy.ArmyId] = {0, camp.commanderLv, camp.commanderLv};
  return battle;
}

const Routes routes({{"EVENT army-has-fought", EndAutomaticFight}});

}  // namespace

std::vector<RedeemerObject> StealableGoods(Call& call, std::int64_t uid) {
  const ActingFor owner(call, call.players.Find(uid));
  const Json owned = call.player["account"]["inventory"];
  Goods goods;
  const auto add = [&](const char* item, std::int64_t safe) {
    // A human player loses a quarter of what is not protected: of 1000 with 200 safe, (1000 - 200)
    // / 4 = 200. If less is owned than is safe, the result is not positive and the item is
    // skipped. Computer players offer 400 of each item, whatever they own.
    const std::int64_t amount = IsHumanPlayer(uid) ? (owned[item].Integer() - safe) / 4 : 400;
    if (amount > 0) goods.push_back({.type = "inv", .data = item, .quantity = amount});
  };
  // Facts reads the player of the call, so this relies on the switch to the owner above.
  add("sc", BuildingRules::ProtectedCoins(Facts(call), call.NowMS()));
  add(Factions::IsKovant(FactionOf(call, uid)) ? "base_kovant_a" : "base_wood", 0);
  return goods;
}

std::int32_t PowerOf(const CombatInstanceData::Player& side, std::int32_t gateLevel) {
  constexpr std::int32_t kUnits = 8;
  std::vector<std::string> units;
  std::vector<std::int32_t> levels;
  // Without a loadout both lists stay empty, and the power comes from the commander's level, the
  // buffs and the gate.
  if (!side.Loadout.empty()) ArmyPowerUtils::GetTroops(side.Loadout, kUnits, units, levels);
  return BattleBuffs::ArmyPower(BattleBuffs::Read(side.Buffs), units, levels, side.CommanderLevel, gateLevel);
}

// Entities that come with the map have no troops: their power is stored with them.
std::int32_t PowerOf(Call& call, EntityData entity) {
  const WorldShared::ContinentContext& context = World::Of(call).Context();
  const Json owner = call.players.Find(entity.uid);
  const Json base = owner["account"]["bases"][0];
  const std::int32_t storedPower = ArmyPowerUtils::GetHighestArmyPower(context, entity);
  // The stored power is used without a player record, and for computer players that have one above
  // 0. For human players it is always calculated anew, because the stored number may be out of
  // date.
  if (owner.IsNull() || (!IsHumanPlayer(entity.uid) && storedPower > 0)) return storedPower;
  const bool isBase = entity.type == EntityType::Base;
  CombatInstanceData::Player side;
  // Without a commander, as at a base that nobody guards, `side` stays empty and in effect the
  // gate is left to count.
  if (!entity.configId.empty()) {
    SetUpParticipant(call, side, owner, entity.configId, isBase ? base["gateArmyId"].Text() : entity.armyId);
  }
  return PowerOf(side, isBase ? GateLevelOf(context, entity) : 0);
}

Goods RewardsFor(std::int32_t power, const EnemyInfo& enemy, const BattleScore& score) {
  // Always reads the rewards for a victory: they include those for fallen towers, which also count after a defeat.
  const auto tags = CombatUtils::GetCombatActionTags(CombatOutcome::Victory, enemy.isNPC, enemy.isRally, nullptr,
                                                     /*isReinforcement=*/false);
  const auto rewards = BalanceDataFacade::Instance().Section(&BalanceData::combatRewards).GetRewardSet(tags);
  // Clients that fight alone report the number of fallen towers themselves, so it is limited to the existing towers.
  const auto countFallen = [&score](std::int32_t reported, std::int32_t existing) {
    // A victory gives the full number. After a defeat with two existing towers, a report of 5
    // counts as 2 and one of -1 as 0.
    return score.isWon ? existing : std::clamp(reported, 0, existing);
  };
  Goods earnedGoods;
  if (score.isWon) rewards.AddRedeemers(earnedGoods, power, enemy.power);
  // Camps have no gate towers, so a report of any is ignored for them.
  for (int i = enemy.isNPC ? 0 : countFallen(score.gateTowers, 2); i > 0; --i) {
    rewards.AddRedeemersForDestroyedGateTower(earnedGoods, enemy.gateLevel);
  }
  for (int i = countFallen(score.sentryTowers, 2); i > 0; --i) {
    rewards.AddRedeemersForDestroyedSentryTower(earnedGoods, enemy.level);
  }
  if (countFallen(score.mainTowers, 1) > 0) rewards.AddRedeemersForDestroyedCommanderTower(earnedGoods, enemy.level);
  // The limit applies to the whole sum, so it must come after the rewards for all towers. Fights
  // against camps are not limited.
  if (!enemy.isNPC) earnedGoods = CombatRewards::RewardSet::GetClampedRewards(earnedGoods, power, enemy.power);
  return CombatRewards::RewardSet::Flatten(earnedGoods);
}

void LogAutomaticFight(Call& call, const EntityData& attacker, std::int32_t power, const EntityData& defender,
                       std::int32_t otherPower, bool isWon, const Spoils& spoils, std::string_view kind) {
  LogAttack(call, attacker, power, defender, otherPower, /*isAttacker=*/true, isWon, spoils, kind);
  // Sides and powers change places, but `isWon` stays as it is, because it describes the attack in
  // both entries.
  LogAttack(call, defender, otherPower, attacker, power, /*isAttacker=*/false, isWon, spoils, kind);
}

std::string LogTags(bool isNPC, std::string_view kind, bool isAttacker) {
  // For example, an attack on a harvesting army gives "harvest,attacking", and a defence against
  // an NPC without a kind gives "npc,defending".
  return fmt::format("{}{}{}{}", isNPC ? "npc," : "", kind, kind.empty() ? "" : ",",
                     isAttacker ? "attacking" : "defending");
}

void TakeGoodsFrom(Call& call, std::int64_t uid, const Goods& goods) {
  const ActingFor owner(call, call.players.Find(uid));
  if (!call.player.IsNull()) Pay(call, goods);
}

void CountStolenGoodsForQuests(Call& call, std::int64_t uid, const Goods& goods) {
  for (const RedeemerObject& good : goods) {
    CountForQuests(call, uid, "WMHarvestPVP", {"pvp_" + good.data, "HarvestAny"}, good.quantity);
  }
}

void UpdatePower(Call& call, EntityData& entity) {
  // The guard must be filled in first, because PowerOf takes the commander from the entity's
  // `configId`.
  entity = WithGateCommander(call, std::move(entity));
  ArmyPowerUtils::WriteArmyPower(entity, PowerOf(call, entity));
}

void UpdateGuardOnMap(Call& call) {
  const World::Entity home = OwnBase(call);
  if (!home) return;
  const World& world = World::Of(call);
  const auto whatOthersSee = [&](EntityData& base) {
    return std::tuple(base.configId, base.level, ArmyPowerUtils::GetHighestArmyPower(world.Context(), base));
  };
  EntityData updatedBase = *home;
  UpdatePower(call, updatedBase);
  // Puts the base on the map again only if one of the three visible values has changed, which
  // spares needless updates.
  if (whatOthersSee(updatedBase) != whatOthersSee(*home)) World::Of(call).Put(call, updatedBase);
}

void BeginFight(Call& call, EntityData army) {
  World& world = World::Of(call);
  const Enemy enemy(call, army);
  // The armies of computer players fight camps automatically, since nobody would play the battle.
  if (enemy.camp && IsHumanPlayer(army.uid)) {
    const CombatInstanceData battle = CreateCampBattle(call, army, *enemy.camp);
    // EndFight finds the army by this id, so it must be on the map before the battle begins.
    army.combatId = battle.BattleKnobId;
    world.Put(call, army);
    return BeginBattle(call, battle);
  }
  // The time keeps ids of successive fights of one army apart. An army that finds no enemy also
  // takes this way, and EndAutomaticFight then refunds it.
  army.combatId = fmt::format("K-{}-{}", army.eid, call.NowMS());
  world.Put(call, army);
  call.Later(kFightSeconds, EndAutomaticFight, Json::Table({{"eid", army.eid}}));
}

Spoils EndFight(Call& call, std::int64_t uid, std::string_view battleId, const BattleScore& score, double health) {
  const ActingFor owner(call, call.players.Find(uid));  // the player of the call may be in another world
  World& world = World::Of(call);
  const auto& armies = world.Context().continent().GetEntitiesByUID(uid);
  const World::Entity army = engine::Find(armies, battleId, [](const World::Entity& it) { return it->combatId; });
  // Without an army in that battle, nothing changes and the returned `eid` is empty.
  // ApplyFightResult clears the army's id, so a repeated report ends up here too.
  return army ? ApplyFightResult(call, *army, score, health) : Spoils();
}

}  // namespace standins
