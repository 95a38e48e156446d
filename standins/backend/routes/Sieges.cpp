/*
 * Runs the fights between two groups on the world map, from the attacker's arrival to the division
 * of loot. BeginSiege makes the groups each other's opponent and schedules BeginNextRound, which
 * either opens a battle that players can join or sets a timer for an automatic one. EndRound and
 * EndAutomaticRound bring the two kinds of result to ApplyOutcome, which schedules another round
 * or calls EndSiege. Between these steps, everything is kept in the world's entities and in event
 * data, so each step builds a new Siege from ids and checks it before it acts.
 */
#include "standins/backend/routes/Sieges.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/LootUtils.h"
#include "client/rules/world/RallyCommands.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/BaseDamage.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Events.h"
#include "standins/backend/routes/Harvests.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/SiegeLoot.h"
#include "standins/backend/routes/Sites.h"

namespace standins {
namespace {

using engine::Json;
using WorldShared::CombatUtils;
using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::EntityUtils;
using WorldShared::GroupState;
using WorldShared::HarvestUtils;
using WorldShared::LootUtils;
using WorldShared::ParticipantData;
using WorldShared::ParticipantState;
using WorldShared::RallyUtils;
using Goods = std::vector<RedeemerObject>;

// Seconds before each battle, and the length of a battle that nobody can join.
constexpr double kRoundPauseSeconds = 10, kAutomaticRoundSeconds = 10;
// Half an hour. It is also the time until the next attempt if the outpost's hex cannot be freed.
constexpr double kOutpostReturnDelaySeconds = 1'800;

// Two groups that fight each other, and the army or base that currently fights for each. A side without such a fighter
// has lost.
struct Siege {
  // Takes a snapshot of the world. The fighters stay null if the groups do not oppose each other,
  // so IsActive must be checked before a missing fighter is taken for a defeat. After changes to
  // the world, a new Siege is needed to see the next fighters.
  Siege(Call& call, std::string_view attackerEid, std::string_view defenderEid)
      : attacker(World::Of(call).FindEntity(attackerEid)), defender(World::Of(call).FindEntity(defenderEid)) {
    if (!IsActive()) return;
    attackingFighter = FindFighter(call, attacker);
    defendingFighter = FindFighter(call, defender);
  }
  // Both groups must name each other as opponent. If one of them has gone home or has turned to
  // another enemy, the siege is over, even if the other still waits for it.
  bool IsActive() const {
    return attacker && defender && RallyUtils::HasGroup(*attacker) && RallyUtils::HasGroup(*defender) &&
           attacker->groupData->opponentId == defender->eid && defender->groupData->opponentId == attacker->eid;
  }
  // Recognizes results that come too late: both fighters must still carry the id of that very
  // battle.
  bool IsInBattle(std::string_view battle) const {
    return attackingFighter && defendingFighter && attackingFighter->combatId == battle &&
           defendingFighter->combatId == battle;
  }
  // A base itself fights last, after all its defenders.
  static World::Entity FindFighter(Call& call, const World::Entity& group) {
    // The order of participants is the order of battle. The first one whose army still exists and
    // is not done fights, so a winner stays in front for the next round.
    for (const ParticipantData& participant : group->groupData->participants) {
      const World::Entity army = World::Of(call).FindEntity(participant.eid);
      if (army && !RallyUtils::IsParicipantDone(participant)) return army;
    }
    // A base is returned without a check of whether it has already lost. ApplyOutcome therefore
    // has to notice the fall of a base by itself.
    return group->type == EntityType::Base ? group : nullptr;
  }
  World::Entity attacker, defender, attackingFighter, defendingFighter;
};

// A fighter's state before or after a battle.
struct FighterState {
  ParticipantState state{};
  std::string combatId;
  double health = 1;
  double healthBeforeRecovery = 1;  // health right after the battle, before the commander got some of it back
  std::string healthBackId;
};

// A fighter's state is held in two places, its own entity and its entry among the group's
// participants, and this keeps them in step. Both ids must exist in the world. The default
// FighterState has an empty `combatId`, which marks the end of a battle.
void UpdateFighter(Call& call, const std::string& groupEid, const std::string& eid, const FighterState& newState) {
  World& world = World::Of(call);
  EntityData fighter = *world.FindEntity(eid);
  fighter.combatId = newState.combatId;
  // Only an army carries its commander's health on the map. For a base, nothing but `combatId`
  // changes in the entity.
  if (fighter.type == EntityType::Army) {
    EntityUtils::UpdateCommander(fighter, fighter.configId, fighter.level, static_cast<float>(newState.health),
                                 fighter.commanderTalents);
  }
  // The fighter is stored before the group is read, because an army that attacks alone is its own
  // group. With both read at the start, the second Put would overwrite the new health and
  // `combatId`.
  world.Put(call, fighter);
  EntityData group = *world.FindEntity(groupEid);
  ParticipantData* participant = RallyUtils::FindParticipant(group, eid);
  // A base that fights for itself usually has no entry in its own group, so there is nothing more
  // to update.
  if (!participant) return;
  RallyUtils::SetParticipantState(world.Context(), *participant, newState.state);
  participant->healthBackId = newState.healthBackId;  // empty if the last battle gave no health back
  if (!newState.healthBackId.empty()) {
    constexpr double kFullHealth = 1000;
    constexpr std::int32_t kTowerId = 100;  // id of a building that counts for the commander's health
    const auto points = [](double health) { return static_cast<std::int32_t>(health * kFullHealth); };
    // The commander's record still has the health from before the battle.
    const ActingFor owner(call, call.players.Find(fighter.uid));
    // ApplyOutcome calls SetHealthAfterFight only after it has updated both fighters. If that came
    // first, this would read the new health.
    const double before = FindCommander(call, fighter.configId)["health"].Number(1);
    participant->preHealthBackHealth = static_cast<float>(newState.healthBeforeRecovery);
    // The order is full health, health after the battle, health before it, and the id. A commander
    // who went in with 0.75 and came out with 0.25 gives 1000, 250, 750 and 100.
    participant->buildingHealthData = {{points(1), points(newState.healthBeforeRecovery), points(before), kTowerId}};
  }
  world.Put(call, group);
}

// Both sides must exist. CancelSiege, where one may be gone, therefore sends no message through
// this.
void NotifyBothSides(Call& call, const Siege& siege, std::string_view type, const Json& message) {
  for (const World::Entity& side : {siege.attacker, siege.defender}) {
    for (const std::int64_t uid : OwnerAndAllies(call, *side)) call.Notify(uid, type, message);
  }
}

// ---- Return of outposts

void ReturnOutpost(Call& call) {
  World& world = World::Of(call);
  // The first entity is the outpost itself, because RemoveOutpost puts it in front. Its position
  // decides whether the whole group can return.
  const auto entities = engine::ReadRecord<std::vector<EntityData>>(call.data["entities"]);
  if (!TryToFreeHex(call, entities.front().pos.next)) {
    // The same event data is used again, so the outpost and its armies wait unchanged until an
    // attempt succeeds.
    call.Later(kOutpostReturnDelaySeconds, ReturnOutpost, call.data);
    return;
  }
  for (const EntityData& entity : entities) world.Put(call, entity);
}

// Takes a beaten outpost and its armies off the map. Their copies are restored and renamed here
// and then exist only in the data of the scheduled event, until ReturnOutpost puts them back.
void RemoveOutpost(Call& call, const World::Entity& outpost) {
  World& world = World::Of(call);
  // Cutting at the tilde keeps the suffixes from piling up. At time 200, "camp~100" becomes
  // "camp~200", and its army "camp~100-2" becomes "camp~200-2". This needs army ids that begin
  // with the outpost's complete id.
  const std::string name = outpost->eid.substr(0, outpost->eid.find('~'));
  const std::string suffix = fmt::format("~{}", call.Now());
  const auto newEid = [&](std::string_view eid) {
    return name + suffix + std::string(eid.substr(outpost->eid.size()));
  };
  // The outpost must stay the first element: its group is reset through `front()` below, and
  // ReturnOutpost reads the position from there.
  std::vector<EntityData> entities{*outpost};
  for (const World::Entity& army : OtherArmiesOf(call, *outpost)) entities.push_back(*army);
  for (EntityData& entity : entities) {
    // The entity is looked up by its old id, so it has to be removed before it is renamed.
    world.Remove(call, world.FindEntity(entity.eid));
    entity.eid = newEid(entity.eid);
    entity.incomingRallies.clear();
    EntityUtils::FinishCommanderRecovery(entity);
  }
  for (ParticipantData& participant : entities.front().groupData->participants) {
    // The entries are built anew with the ids of the renamed armies. Otherwise FindFighter would
    // not find them after the return, and they would still count as beaten.
    participant = {newEid(participant.eid), participant.uid, 0, ParticipantState::Waiting};
  }
  entities.front().groupData->state = GroupState::Ready;
  entities.front().groupData->opponentId.clear();
  call.state["outposts"].Remove(outpost->eid);  // record of rewards got there; the next outpost gives new ones
  call.Later(kOutpostReturnDelaySeconds, ReturnOutpost, Json::Table({{"entities", engine::WriteRecord(entities)}}));
}

// ---- Rounds

// Prepares a surviving group for the next fight: its defeated armies go home, with what the group has gathered so far.
// Armies of the computer stay and are healed.
void PrepareForNextSiege(Call& call, const std::string& eid) {
  World& world = World::Of(call);
  // Callers pass only an id, because their snapshots are older than the changes made during the
  // siege.
  EntityData group = *world.FindEntity(eid);
  group.groupData->state = GroupState::Ready;
  group.groupData->opponentId.clear();
  // After an interrupted round, the armies are still marked as in battle.
  group.combatId.clear();
  for (const World::Entity& army : OtherArmiesOf(call, group)) {
    EntityData idleArmy = *army;
    // Armies that carry no battle id need no change and are not written again.
    if (idleArmy.combatId.empty()) continue;
    idleArmy.combatId.clear();
    world.Put(call, idleArmy);
  }
  std::vector<World::Entity> beatenArmies;
  for (ParticipantData& participant : group.groupData->participants) {
    // The beaten armies have to be collected before the next line, which sets everybody to waiting
    // and so erases the sign of their defeat.
    if (RallyUtils::IsParicipantDone(participant)) beatenArmies.push_back(world.FindEntity(participant.eid));
    participant.state = ParticipantState::Waiting;
    participant.healthBackId.clear();
  }
  // Without participants, for example after a base was defended by nobody but itself, the group is
  // dropped. BeginSiege creates a new one when the next attacker arrives.
  if (group.groupData->participants.empty()) group.groupData.reset();
  // Stored before the beaten armies leave, so that this copy cannot overwrite what their departure
  // changes in the group.
  world.Put(call, group);
  for (const World::Entity& army : beatenArmies) {
    // A participant's army may be gone by now, or may be the group's own entity, which must stay
    // where it is.
    if (!army || army->eid == eid) continue;
    if (!CombatUtils::IsNPC(*army)) {
      // Armies of a harvesting group leave through LeaveHarvest, which also gets the group. All
      // others are sent straight home.
      if (group.harvestData) {
        LeaveHarvest(call, group, *army);
      } else {
        SendHome(call, *army);
      }
      continue;
    }
    EntityData healed = *army;
    EntityUtils::FinishCommanderRecovery(healed);
    world.Put(call, healed);
  }
}

// Replaces the defenders of a conquered site or post by the winners.
void Conquer(Call& call, const EntityData& site, const EntityData& winner) {
  World& world = World::Of(call);
  // The old defenders leave first. The site is then read again, because `site` is a snapshot from
  // before their departure.
  for (const World::Entity& army : OtherArmiesOf(call, site)) SendHome(call, *army);
  EntityData empty = *world.FindEntity(site.eid);
  empty.groupData.reset();
  world.Put(call, empty);
  // The winner is read from the world, since EndSiege has stored its loot there and `winner` does
  // not show it.
  Occupy(call, *world.FindEntity(winner.eid));
}

// Used for a base that has won its siege, and by NotifyIfShielded for one that was never fought
// over.
void NotifyOfDefense(Call& call, const EntityData& base, const EntityData& attacker) {
  SendMail(call, base.uid,
           Json::Table({{"mtype", "combat_defended"},
                        {"isnpc", CombatUtils::IsNPC(attacker)},
                        {"attackername", attacker.playerName}}));
}

// At a site or post, tells both sides how the fight has ended. Elsewhere it tells the winner's alliance, and sends mail
// to a player whose base was defended.
void NotifyOfSiegeEnd(Call& call, const Siege& siege, bool isWon) {
  const EntityData &attacker = *siege.attacker, &defender = *siege.defender;
  const EntityData &winner = isWon ? attacker : defender, &loser = isWon ? defender : attacker;
  // A conquered sacred site returns without a message, while a conquered post still tells both
  // sides. A defended site or post does so in either case.
  if (EntityUtils::IsSite(defender)) {
    if (isWon && defender.type == EntityType::SacredSite) return;  // everybody is notified of the new owner anyway
    return NotifyBothSides(call, siege, isWon ? "sacredSiteRallyDestroyed" : "sacredSiteRallyDefended",
                           Json::Table({{"winnerAid", winner.aid}, {"loserAid", loser.aid}}));
  }
  const Json outcome =
      Json::Table({{"uid", std::to_string(winner.uid)}, {isWon ? "defeated" : "defended", loser.playerName}});
  for (const std::int64_t uid : OwnerAndAllies(call, winner)) call.Notify(uid, "allianceMessage", outcome);
  if (!isWon && CombatUtils::IsPlayerBase(defender)) NotifyOfDefense(call, defender, attacker);
}

// Decisions are based on the snapshot in `siege`, which keeps showing both groups as they were
// when the fight ended. Whatever is sent on or changed further is read from the world again. Both
// sides need to have a group. Messages, loot and logs come first, because the last part takes the
// groups apart.
void EndSiege(Call& call, const Siege& siege, bool isWon) {
  const EntityData &attacker = *siege.attacker, &defender = *siege.defender;
  NotifyOfSiegeEnd(call, siege, isWon);
  WorldShared::RallyEndedMessage message;
  message.winnerEid = isWon ? attacker.eid : defender.eid;
  // The records are written before any loot is handed out, so the clients get both groups as they
  // stood at the end of the fight.
  message.attackerEntityBlob = engine::WriteRecord(attacker).ToText();
  message.defenderEntityBlob = engine::WriteRecord(defender).ToText();
  NotifyBothSides(call, siege, message.msgType, engine::WriteRecord(message));

  std::vector<World::Entity> armies = OtherArmiesOf(call, attacker);
  // The attacking group's own entity goes in front, so its faction is the one that DivideLoot uses
  // for an outpost's shared loot. The order also links `armies` to `shares`.
  armies.insert(armies.begin(), siege.attacker);
  const std::vector<Goods> shares = isWon ? DivideLoot(call, defender, armies) : std::vector<Goods>();
  Goods totalLoss;  // what the defenders lose, as goods of their own side
  for (std::size_t i = 0; i < armies.size(); ++i) {
    Goods share = i < shares.size() ? shares[i] : Goods();
    // Has to come before the swap below, which turns the share into goods of the winner's faction.
    totalLoss.insert(totalLoss.end(), share.begin(), share.end());
    if (CombatUtils::IsPlayer(defender)) {
      // The swapped goods are the ones that are loaded, logged and counted for quests. Only loot
      // taken from players is swapped and counted.
      if (armies[i]->faction != defender.faction) share = LootUtils::FactionSwapLootRedeems(share);
      CountStolenGoodsForQuests(call, armies[i]->uid, share);
    }
    EntityData loadedArmy = *armies[i];
    AddLoot(loadedArmy, share);
    World::Of(call).Put(call, loadedArmy);
    LogRally(call, attacker, defender, loadedArmy.uid, loadedArmy.eid, isWon, share, {});
    // Also done after a lost attack, because the defenders beaten until then count towards the
    // rewards.
    if (CombatUtils::IsNPCBase(defender) && IsHumanPlayer(loadedArmy.uid))
      LogProgressRewards(call, defender, loadedArmy.uid, isWon);
  }
  if (defender.type == EntityType::Base) {
    // The owner of a base sees the complete loss in one entry. The helpers of a base get entries
    // with an empty loss, since `lossPerArmy` is only filled for harvesting groups.
    LogRally(call, defender, attacker, defender.uid, defender.eid, !isWon, {}, RedeemerObject::Flatten(totalLoss));
  }
  const std::vector<ParticipantData>& helpers = defender.groupData->participants;
  Goods lossPerArmy;  // empty unless the defenders were harvesting
  if (defender.harvestData) {
    // Every participant bears the same part. With 4 of them the factor is 1 / 4 = 0.25, which
    // matches the multiplication in DivideLoot.
    HarvestUtils::SplitRedeemers(RedeemerObject::Flatten(totalLoss), 1 / static_cast<float>(helpers.size()),
                                 lossPerArmy);
  }
  for (const ParticipantData& helper : helpers) {
    LogRally(call, defender, attacker, helper.uid, helper.eid, !isWon, {}, lossPerArmy);
  }

  // The winners stay at a conquered site, so this must return before the attackers are sent home.
  if (isWon && EntityUtils::IsSite(defender)) return Conquer(call, defender, attacker);
  // `attacker` is still the record without loot. The loop above has stored the loaded one, and
  // that is the one to send.
  SendHome(call, *World::Of(call).FindEntity(attacker.eid));
  const World::Entity currentDefender = World::Of(call).FindEntity(defender.eid);
  // A player's base stays on the map even after its fall and is made ready for the next attacker,
  // just like any defender who has held out.
  if (!isWon || CombatUtils::IsPlayerBase(defender)) return PrepareForNextSiege(call, currentDefender->eid);
  if (CombatUtils::IsNPCBase(defender)) return RemoveOutpost(call, currentDefender);
  // Only groups outside of bases and sites get here. The harvest has to end and the loss has to be
  // stored before the group is read again and sent home.
  if (currentDefender->harvestData) EndHarvestOfDefeatedRally(call, *currentDefender, lossPerArmy);
  SendHome(call, *World::Of(call).FindEntity(defender.eid));
}

// Ends a siege if one side is gone.
void CancelSiege(Call& call, const Siege& siege) {
  // A group is only released if it is still fighting and its opponent is this enemy, or if the
  // enemy no longer exists. One that has meanwhile turned to another enemy is left alone.
  const auto waitsFor = [](const World::Entity& side, const World::Entity& enemy) {
    return side && RallyUtils::HasGroup(*side) && side->groupData->state == GroupState::Fighting &&
           (!enemy || side->groupData->opponentId == enemy->eid);
  };
  // The two sides are treated differently: the attacker goes home, while the defender stays in
  // place and becomes ready again.
  if (waitsFor(siege.attacker, siege.defender)) SendHome(call, *siege.attacker);
  if (waitsFor(siege.defender, siege.attacker)) PrepareForNextSiege(call, siege.defender->eid);
}

// Only the ids are stored, so that the event sees the world as it is when it fires. BeginNextRound
// and EndAutomaticRound read these same keys.
Json SiegeEventData(const Siege& siege) {
  return Json::Table({{"attacker", siege.attacker->eid}, {"defender", siege.defender->eid}});
}

// The rounds form a circle: ScheduleRound leads to this function, which leads to
// EndAutomaticRound, ApplyOutcome and back to ScheduleRound.
void BeginNextRound(Call& call);

// Both groups must still exist. They are read from the world again, because `siege` may be older
// than the last UpdateFighter.
void ScheduleRound(Call& call, const Siege& siege) {
  for (const World::Entity& side : {siege.attacker, siege.defender}) {
    EntityData group = *World::Of(call).FindEntity(side->eid);
    // In milliseconds: a pause of 10 seconds sets the time 10,000 ahead, which is when the event
    // below is due.
    group.groupData->stateTS = call.NowMS() + static_cast<std::int64_t>(kRoundPauseSeconds * 1000);
    World::Of(call).Put(call, group);
  }
  call.Later(kRoundPauseSeconds, BeginNextRound, SiegeEventData(siege));
}

// Applies the result of a battle. After a draw, the attacker is out, so that the siege comes to an end.
void ApplyOutcome(Call& call, const Siege& siege, CombatOutcome outcome, FighterState attackerState,
                  FighterState defenderState) {
  const bool isWon = outcome == CombatOutcome::Victory;
  auto result = CombatResult::Tie;
  // These first values describe a draw: the attacker is exhausted and the defender ready. A defeat
  // only has to change the attacker, a victory changes both.
  attackerState.state = ParticipantState::Exhausted;
  defenderState.state = ParticipantState::Ready;
  if (isWon) {
    result = CombatResult::AttackerWon;
    attackerState.state = ParticipantState::Ready;
    defenderState.state = ParticipantState::Defeated;
  } else if (outcome == CombatOutcome::Defeat) {
    result = CombatResult::DefenderWon;
    attackerState.state = ParticipantState::Defeated;
  }
  // Neither state has a `combatId` unless the caller sets one, so both fighters are taken out of
  // the battle here. This has to happen before the next Siege is built below.
  UpdateFighter(call, siege.attacker->eid, siege.attackingFighter->eid, attackerState);
  UpdateFighter(call, siege.defender->eid, siege.defendingFighter->eid, defenderState);
  for (const auto& [army, newState] :
       {std::pair(siege.attackingFighter, &attackerState), std::pair(siege.defendingFighter, &defenderState)}) {
    const ActingFor owner(call, call.players.Find(army->uid));
    // A base has no commander's health to store, and fighters without a player record are skipped.
    if (army->type == EntityType::Army && !call.player.IsNull())
      SetHealthAfterFight(call, army->configId, newState->health);
  }
  // A draw is a victory of the defender.
  CountForEventsAndGoals(call, (isWon ? siege.attackingFighter : siege.defendingFighter)->uid, "fight");
  // Building this message also has an effect. After a clear defeat of the attacker,
  // StrengthenDefendedPost is called and its result is sent as points. After a draw it is not
  // called, and 0 is sent.
  NotifyBothSides(
      call, siege, "rallyCombatOutcome",
      Json::Table({{"rallyEid", siege.attacker->eid},
                   {"combatResult", static_cast<int>(result)},
                   {"attackerAid", siege.attackingFighter->aid},
                   {"attackerUid", siege.attackingFighter->uid},
                   {"attackerEid", siege.attackingFighter->eid},
                   {"attackerCommanderId", siege.attackingFighter->configId},
                   {"defenderAid", siege.defendingFighter->aid},
                   {"defenderUid", siege.defendingFighter->uid},
                   {"defenderEid", siege.defendingFighter->eid},
                   {"defenderCommanderId", siege.defendingFighter->configId},
                   {"sacredSiteVictoryPoints",
                    outcome == CombatOutcome::Defeat ? StrengthenDefendedPost(call, siege.defender->eid) : 0}}));
  // `siege` still shows the fighters of the finished battle. The new snapshot skips those who are
  // done and finds the next ones.
  const Siege updatedSiege(call, siege.attacker->eid, siege.defender->eid);
  // The base itself was the last defender, and FindFighter would return it again. Without this
  // check, a beaten base would have to fight on forever.
  const bool hasFallen =
      isWon && siege.defendingFighter->eid == siege.defender->eid && siege.defender->type == EntityType::Base;
  // The attacker wins if the base has fallen or if an attacking army is left while no defender is.
  // If neither side has a fighter, the defender wins.
  if (hasFallen || !updatedSiege.attackingFighter || !updatedSiege.defendingFighter)
    return EndSiege(call, updatedSiege, hasFallen || updatedSiege.attackingFighter);
  ScheduleRound(call, updatedSiege);
}

// Any target other than a base counts as gate level 0.
std::int32_t GateLevelOf(Call& call, EntityData defender) {
  return defender.type == EntityType::Base ? EntityUtils::GetBaseGateLevel(World::Of(call).Context(), defender) : 0;
}

// ActingFor makes the fighter the acting player while the goods are given, whoever caused this
// call. A fighter without a player record receives nothing, but the calculated rewards are
// returned all the same.
Goods RewardFighter(Call& call, std::int64_t uid, std::int32_t power, const EnemyInfo& enemy,
                    const BattleScore& score) {
  const Goods rewards = RewardsFor(power, enemy, score);
  const ActingFor fighter(call, call.players.Find(uid));
  if (!call.player.IsNull()) Give(call, rewards);
  return rewards;
}

// Returns the tag for the type of a siege's target, whichever army defends it.
const char* SiegeTagOf(const EntityData& defender) {
  // A player's base is checked first. Outposts and sites count as "rally" unless they have harvest
  // data.
  if (CombatUtils::IsPlayerBase(defender)) return "base";
  return defender.harvestData ? "harvest" : "rally";
}

// Returns the army that defends a base. It is led by the commander at the gate, otherwise by the strongest one who is
// at home, even if wounded; `configId` is empty if nobody at home can fight. Computer players are always defended by
// the guard that their base shows. If an old saved state shows a commander whom they don't have, their own one
// defends, wherever they are.
EntityData DefendingArmyOf(Call& call, const EntityData& base) {
  const ActingFor owner(call, FindOrCreatePlayer(call, base.uid));
  EntityData army = base;
  const Json gate = call.player["account"]["bases"][0];
  // An army, or a base whose owner has no saved base, is returned as it is.
  if (base.type != EntityType::Base || gate.IsNull()) return army;
  // From here on the result is an army. Callers that need the base's gate or turrets must use the
  // original entity or restore the type.
  army.type = EntityType::Army;
  army.armyId = gate["gateArmyId"].Text("0");
  if (!IsHumanPlayer(base.uid) && !FindCommander(call, base.configId).IsNull()) return army;
  // Cleared so that the commander shown on the map is not used by mistake. It stays empty if
  // nobody below qualifies.
  army.configId.clear();
  // Pairs are compared by their first value, then by the second. A gate commander with health 0.2
  // and level 5 has (true, 1), which beats (false, 10) for full health and level 10. The start
  // value of -1 lets even a strength of 0 win.
  std::pair best(false, -1.0);  // whether they are posted at the gate, and their strength
  for (const Json& commander : call.player["account"]["commanders"].Items()) {
    const std::string_view id = commander["commanderId"].Text();
    const double health = commander["health"].Number();
    const std::pair rank(gate["gateCommanderId"].Text() == id, health * commander["level"].Number(1));
    // For a human player, the commander must have health left, lead no army and not be on the
    // islands. For computer players, everybody qualifies.
    const bool canFight = !IsHumanPlayer(base.uid) || (health > 0 && !ArmyLedBy(call, id) && !IsOnIslands(call, id));
    // A rank equal to the best one is skipped, so the first of equally strong commanders leads.
    if (!canFight || rank <= best) continue;
    best = rank;
    army.configId = id;
    army.level = static_cast<std::int32_t>(commander["level"].Integer(1));
  }
  return army;
}

// Rewards and logs a battle that nobody could join, also for absent players. At sites, only the final owner is
// rewarded, and battles between computer players are not logged, because they fight there all the time.
void RewardAutomaticRound(Call& call, const Siege& siege, const EntityData& defender, std::int32_t power,
                          std::int32_t otherPower, bool isWon) {
  const bool isAtSite = EntityUtils::IsSite(*siege.defender);
  if (isAtSite && !IsHumanPlayer(siege.attackingFighter->uid) && !IsHumanPlayer(siege.defendingFighter->uid)) return;
  Spoils spoils{siege.attackingFighter->eid, {}, {}};
  // Only a victorious attacker is rewarded here. A successful defense is logged without rewards.
  if (isWon && !isAtSite) {
    spoils.rewards = RewardFighter(call, siege.attackingFighter->uid, power,
                                   {.power = otherPower,
                                    .level = defender.level,
                                    .gateLevel = GateLevelOf(call, defender),
                                    .isNPC = CombatUtils::IsNPC(defender),
                                    .isRally = true},
                                   {isWon});
  }
  LogAutomaticFight(call, *siege.attackingFighter, power, defender, otherPower, isWon, spoils,
                    isAtSite ? "" : SiegeTagOf(*siege.defender));
}

// Decides a battle that nobody could join: the stronger army wins, but loses some health.
void EndAutomaticRound(Call& call) {
  World& world = World::Of(call);
  const Siege siege(call, call.data["attacker"].Text(), call.data["defender"].Text());
  if (!siege.IsActive()) return CancelSiege(call, siege);
  // The battle named in the event is no longer the current one, so its result is dropped and a new
  // round is scheduled.
  if (!siege.IsInBattle(call.data["battle"].Text())) return ScheduleRound(call, siege);
  const double health[] = {EntityUtils::GetHealth(world.Context(), *siege.attackingFighter),
                           EntityUtils::GetHealth(world.Context(), *siege.defendingFighter)};
  EntityData defender = *siege.defendingFighter;
  if (IsHumanPlayer(defender.uid)) {  // the guard that a player's base shows may be away or wounded
    // Only the power and the log use this replacement. The changes to the world still go to the
    // fighter found by `siege`.
    defender = DefendingArmyOf(call, *siege.defendingFighter);
    defender.type = siege.defendingFighter->type;  // still a base, so that its gate counts
  }
  const std::int32_t attackerPower = PowerOf(call, *siege.attackingFighter);
  const std::int32_t defenderPower = PowerOf(call, defender);
  // Even a badly wounded army fights with at least half its power.
  const double power[] = {attackerPower * (1 + health[0]),
                          defenderPower * (1 + health[1]) * DefenseFactorOf(world, *siege.defender)};
  // Equal power is a victory of the attacker, so an automatic round has no draw. An attacker with
  // power 1000 and full health counts 2000. Against a defender at 1500 it wins and keeps 1 - 1500
  // / 2000 / 3 = 0.75 of its health.
  const bool isWon = power[0] >= power[1];
  // The winner loses up to a third of its health.
  const double healthLeft = 1 - std::min(power[0], power[1]) / std::max({power[0], power[1], 1.0}) / 3;
  // Only applies when the base itself was fighting, not one of its helpers. It comes before
  // ApplyOutcome, which may end the siege and prepare the base for the next one.
  if (isWon && CombatUtils::IsPlayerBase(*siege.defendingFighter))
    DamageBase(call, siege.defendingFighter, EstimateStars(power[0], power[1]));
  FighterState attackerState, defenderState;
  attackerState.health = isWon ? health[0] * healthLeft : 0;
  defenderState.health = isWon ? 0 : health[1] * healthLeft;
  ApplyOutcome(call, siege, isWon ? CombatOutcome::Victory : CombatOutcome::Defeat, attackerState, defenderState);
  // The siege may already be over by now. This still works because `siege` keeps the entities as
  // they were before the result was applied.
  RewardAutomaticRound(call, siege, defender, attackerPower, defenderPower, isWon);
}

// ---- A battle that players can join

void SetUpSiegeParticipant(Call& call, CombatInstanceData& battle, std::size_t side, const EntityData& fighter) {
  CombatInstanceData::Player& participant = battle.Players[side];
  const EntityData army = DefendingArmyOf(call, fighter);
  // An owner with a player record is set up from that record, even a computer player. Otherwise
  // the army's `sourceId` has to name a row of computer armies.
  if (const Json owner = call.players.Find(army.uid); !owner.IsNull()) {
    standins::SetUpParticipant(call, participant, owner, army.configId, army.armyId.empty() ? "0" : army.armyId);
    SetTowerHealth(call, participant);
  } else if (const auto* row = WorldRulesFacade::Instance().worldRules->WorldNPCs.Find(army.sourceId)) {
    standins::SetUpParticipant(participant, *row);
    if (!row->combatStateConfig.empty()) battle.CombatStateConfigId = row->combatStateConfig;
  }
  // Set after the calls above, which fill in the participant, so that the values from the map are
  // the ones that remain. EndRound finds the attacking army through this `ArmyId`, and RewardRound
  // looks up its power by it.
  participant.Uid = army.uid;
  participant.ArmyId = army.eid;
  participant.AllianceName = army.allianceTag;
  participant.AllianceBadge = army.allianceBadge;
  battle.WorldData->entitiesInvolved.push_back(army.eid);
  battle.WorldData->armyPowers[participant.ArmyId] = PowerOf(call, army);
  battle.WorldData->towerLevels[participant.ArmyId] = {0, participant.CommanderLevel, participant.CommanderLevel};
  // Checks `fighter` instead of `army`, because DefendingArmyOf has turned a base into an army.
  // Gate and turrets belong to the base.
  if (fighter.type != EntityType::Base) return;
  SetUpBaseDefense(battle, GateLevelOf(call, fighter));
  EntityData base = fighter;
  const Table<double> turrets =
      EntityAttributeUtils::GetValuesSourceLookup(World::Of(call).Context(), base, EntityAttribute::BASE_TURRET_HEALTH);
  for (const auto& [id, health] : turrets) participant.BuildingHealth[id] = static_cast<float>(health);
}

// The attacker is always side 0 and the defender side 1, and EndRound depends on that. It also
// finds the defending group through `matchmakerEntity`.
CombatInstanceData CreateSiegeBattle(Call& call, const Siege& siege) {
  CombatInstanceData battle = NewBattle(call);
  WorldCombatData& worldData = *battle.WorldData;
  worldData.pos = siege.defender->pos.next;
  // Emptied because SetUpSiegeParticipant appends to it, so that just the two fighters are listed.
  worldData.entitiesInvolved.clear();
  worldData.armyPowers = {};
  worldData.towerLevels = {};
  worldData.combatType = WorldCombatType::Rally;
  worldData.matchmakerEntity = siege.defender->eid;
  battle.MapName = SelectDuelMap(siege.defender->eid);  // SetUpSiegeParticipant changes it if a base is attacked
  SetUpSiegeParticipant(call, battle, 0, *siege.attackingFighter);
  SetUpSiegeParticipant(call, battle, 1, *siege.defendingFighter);
  // With these, the client counts a draw as a successful defense.
  battle.Players[0].ActionTags = {"attacking", SiegeTagOf(*siege.defender)};
  battle.Players[1].ActionTags = {"defending", SiegeTagOf(*siege.defender)};
  battle.AttackerUid = battle.Players[0].Uid;
  RunOnBackend(call, battle);
  return battle;
}

// Called by the timer of ScheduleRound. The world may have changed during the pause, so the siege
// is checked again before anything starts.
void BeginNextRound(Call& call) {
  const Siege siege(call, call.data["attacker"].Text(), call.data["defender"].Text());
  if (!siege.IsActive()) return CancelSiege(call, siege);
  // Armies can disappear between rounds. The attacker wins if it still has a fighter, and loses if
  // neither side has one.
  if (!siege.attackingFighter || !siege.defendingFighter)
    return EndSiege(call, siege, siege.attackingFighter != nullptr);
  if (!siege.attackingFighter->combatId.empty() && siege.attackingFighter->combatId == siege.defendingFighter->combatId)
    return;  // already fighting
  // Players can only join away from sites, if at least one of the two owners is connected and
  // somebody is able to lead the defense. All other rounds are decided by a timer.
  const bool isPlayable = !EntityUtils::IsSite(*siege.defender) &&
                          (call.backend.IsConnected(siege.attackingFighter->uid) ||
                           call.backend.IsConnected(siege.defendingFighter->uid)) &&
                          !DefendingArmyOf(call, *siege.defendingFighter).configId.empty();
  // The id is built from the attacker and the time: "a1" at 5000 gives "K-a1-5000". A battle that
  // players can join replaces it by its own id below.
  FighterState newState{.state = ParticipantState::Fighting,
                        .combatId = fmt::format("K-{}-{}", siege.attackingFighter->eid, call.NowMS()),
                        .healthBackId = {}};
  CombatInstanceData battle;
  if (isPlayable) {
    battle = CreateSiegeBattle(call, siege);
    newState.combatId = battle.BattleKnobId;
  }
  // Both fighters get the same `combatId`, which IsInBattle asks for when the result arrives. It
  // has to be stored before the battle or the timer starts.
  for (const auto& [group, army] :
       {std::pair(siege.attacker, siege.attackingFighter), std::pair(siege.defender, siege.defendingFighter)}) {
    // UpdateFighter writes the health it is given, so the current value is passed on. Without it,
    // the second fighter would get the health of the first.
    newState.health = EntityUtils::GetHealth(World::Of(call).Context(), *army);
    UpdateFighter(call, group->eid, army->eid, newState);
  }
  if (isPlayable) return BeginBattle(call, battle);
  Json round = SiegeEventData(siege);
  // Lets EndAutomaticRound tell whether its event still belongs to the current battle.
  round.Set("battle", newState.combatId);
  call.Later(kAutomaticRoundSeconds, EndAutomaticRound, round);
}

const Routes routes({{"EVENT siege-goes-on", BeginNextRound},
                     {"EVENT siege-round-ends", EndAutomaticRound},
                     {"EVENT outpost-returns", ReturnOutpost}});

}  // namespace

// Sends the mail only if an enemy meets a player's base that has a shield. `target` may be null,
// and then nothing happens.
void NotifyIfShielded(Call& call, const World::Entity& target, const EntityData& attacker) {
  const bool isShielded = target && CombatUtils::IsPlayerBase(*target) && CombatUtils::AreEnemies(attacker, *target) &&
                          CombatUtils::HasShield(World::Of(call).Context(), *target);
  if (isShielded) NotifyOfDefense(call, *target, attacker);
}

// Starts the siege when an attacker has reached its target, alone or as a group. `attacker` is a
// copy that is changed here and then stored, and the first round follows after the usual pause.
void BeginSiege(Call& call, EntityData attacker) {
  World& world = World::Of(call);
  const World::Entity firstDefender =
      WorldShared::HexRules::GetFirstDefendingEntity(world.Context(), attacker, attacker.pos.next);
  if (!firstDefender) return SendHome(call, attacker);
  // The siege is always fought against a whole group. If the entity found is only a member of a
  // rally, the rally's own entity becomes the defender. If there is no group at all, one is
  // created below.
  const EntityData* group = RallyUtils::HasGroup(*firstDefender)
                                ? firstDefender.get()
                                : RallyUtils::GetRallyEntity(world.Context(), *firstDefender);
  EntityData defender = group ? *group : *firstDefender;
  const auto oppose = [&](EntityData& side, const EntityData& enemy, std::int32_t maxParticipants) {
    // `maxParticipants` only matters for a new group. An existing one keeps its size and its
    // participants, and only its state and opponent change.
    if (!side.groupData) side.groupData.emplace(GroupState::Fighting, call.NowMS(), maxParticipants);
    side.groupData->state = GroupState::Fighting;
    side.groupData->opponentId = enemy.eid;
  };
  // Has to be determined before `oppose`, which gives the attacker a group in any case.
  const bool isAlone = !RallyUtils::HasGroup(attacker);
  oppose(attacker, defender, 1);
  // An army is only found by FindFighter if it is listed as a participant. Without this entry, a
  // lone attacker would lose before the first round.
  if (isAlone)
    attacker.groupData->participants.emplace_back(attacker.eid, attacker.uid, call.NowMS(), ParticipantState::Ready);
  // Against a lone attacker, a new defending group has room for 1. Against a rally, it gets the
  // garrison size for the level of the defender's alliance.
  oppose(defender, attacker, isAlone ? 1 : LevelConfigOf(FindAlliance(call, defender.aid)).garrisonSize);
  // Both sides must be stored before the Siege below is built, because it reads them from the
  // world by their ids.
  world.Put(call, attacker);
  world.Put(call, defender);
  ScheduleRound(call, Siege(call, attacker.eid, defender.eid));
}

// Rewards one player for a battle that could be joined. Without an opponent in the battle, the
// spoils name the army but contain no goods.
Spoils RewardRound(Call& call, const CombatInstanceData& battle, const CombatInstanceData::Player& player,
                   const BattleScore& score) {
  Spoils spoils{player.ArmyId, {}, {}};
  const CombatInstanceData::Player* enemy = battle.GetOpponent(player.Uid);
  if (!enemy) return spoils;
  const WorldCombatData& worldData = *battle.WorldData;
  // Uses the powers noted when the battle was created, so later changes to the armies do not
  // affect the reward. An army without an entry counts as 0.
  const auto power = [&](const std::string& army) {
    return worldData.armyPowers.Find(army) ? *worldData.armyPowers.Find(army) : 0;
  };
  spoils.rewards = RewardFighter(call, player.Uid, power(player.ArmyId),
                                 {.power = power(enemy->ArmyId),
                                  .level = enemy->CommanderLevel,
                                  .gateLevel = enemy->GateLevel,
                                  .isNPC = enemy->Uid == CombatInstanceData::UID_NPC,
                                  .isRally = true},
                                 score);
  return spoils;
}

// Brings the result of a battle that could be joined back into the siege. The battle only knows
// its armies and the defender's entity, so the attacking group has to be found first.
void EndRound(Call& call, const CombatInstanceData& battle, const BattleResults& results) {
  const World& world = World::Of(call);
  const World::Entity fighter = world.FindEntity(battle.Players[0].ArmyId);
  const World::Entity besiegedEntity = world.FindEntity(battle.WorldData->matchmakerEntity);
  const EntityData* group = fighter ? RallyUtils::GetRallyEntity(world.Context(), *fighter) : nullptr;
  std::string attacker = group ? group->eid : "";
  // The attackers' group cannot be found through its fighter if the fighter's owner has left the game during the
  // battle, or if the defender has joined the attackers' alliance. The defender's record still names its opponent.
  if (!group && besiegedEntity && RallyUtils::HasGroup(*besiegedEntity))
    attacker = besiegedEntity->groupData->opponentId;
  const Siege siege(call, attacker, battle.WorldData->matchmakerEntity);
  if (!siege.IsActive()) return CancelSiege(call, siege);
  // The fighters are no longer in this battle, so its result is ignored and the siege goes on with
  // a new round.
  if (!siege.IsInBattle(battle.BattleKnobId)) return ScheduleRound(call, siege);
  const CombatParticipantResultData* attackerResult = engine::FindByKey(results, siege.attackingFighter->uid);
  const CombatParticipantResultData* defenderResult = engine::FindByKey(results, siege.defendingFighter->uid);
  // The attacker's own result comes first, and the defender's is only used, in reverse, if that
  // one is missing. Without either, it stays a draw, which puts the attacker out.
  auto outcome = CombatOutcome::Tie;  // for the attacker
  if (attackerResult) {
    outcome = attackerResult->outcome;
  } else if (defenderResult && defenderResult->outcome == CombatOutcome::Victory) {
    outcome = CombatOutcome::Defeat;
  } else if (defenderResult && defenderResult->outcome == CombatOutcome::Defeat) {
    outcome = CombatOutcome::Victory;
  }
  if (outcome == CombatOutcome::Victory && CombatUtils::IsPlayerBase(*siege.defendingFighter)) {
    // A victory always counts for at least one star, so 0 reported stars become 1, as does a
    // missing result of the attacker.
    DamageBase(call, siege.defendingFighter, attackerResult ? std::max(attackerResult->stars, 1) : 1,
               defenderResult ? TurretHealthAfter(defenderResult->armyResult) : TurretHealth());
  }
  const auto stateOf = [&](const CombatParticipantResultData* result, const World::Entity& army, bool isWon) {
    FighterState newState;
    // The values used without a result: a winner keeps the health it has on the map, and a loser
    // has none.
    newState.health = isWon ? EntityUtils::GetHealth(World::Of(call).Context(), *army) : 0;
    if (!result) return newState;
    // The health after recovery is the one that stays. The lower one from right after the battle
    // is only kept so that UpdateFighter can show the recovery.
    newState.health = result->armyResult.healthBackHealth;
    newState.healthBeforeRecovery = result->armyResult.commanderHealth;
    newState.healthBackId = result->armyResult.healthBackId.value_or("");
    return newState;
  };
  // In a draw neither condition favors the attacker: without a result its health becomes 0, while
  // the defender keeps its own.
  ApplyOutcome(call, siege, outcome, stateOf(attackerResult, siege.attackingFighter, outcome == CombatOutcome::Victory),
               stateOf(defenderResult, siege.defendingFighter, outcome != CombatOutcome::Victory));
}

}  // namespace standins
