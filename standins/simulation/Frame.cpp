// Fills in the frame record, from which the client reads the state of a battle.

#include <algorithm>
#include <cmath>

#include "standins/simulation/Impl.h"

namespace Simulation {
namespace {

using namespace SimBridge;
using namespace WylCombatSim;

// Converts the battle's integer state into the floats, ids and counters of the client's record.
// Battle::Impl::Write drives everything: it resets the record, writes time, phase and victory, and
// goes on to entities, players, timers, pending cards and events only if rules are loaded. The
// helpers look up each kind in the rules and append to fixed-size arrays through counters kept in
// the record, so the reset has to come first. The battle itself is only read.
float ToHealthPoints(std::int64_t health) { return static_cast<float>(health) / kHealthPoint; }
float ToFloat(std::int32_t length) { return static_cast<float>(length) / kOne; }

// Builds a rotation about the vertical axis from the facing vector, whose length doesn't matter
// because atan2 uses only the ratio and signs. Facing (0, 1) gives angle 0 and the identity (0, 0,
// 0, 1); facing (1, 0) gives 90 degrees, so about (0, 0.707, 0, 0.707).
Quat RotationOf(const Entity& entity) {
  const float halfAngle = std::atan2(static_cast<float>(entity.faceX), static_cast<float>(entity.faceZ)) / 2;
  return {0, std::sin(halfAngle), 0, std::cos(halfAngle)};
}

EntityInfo MakeEntityInfo(const Entity& entity, const Kind& kind) {
  EntityInfo info;
  info.id = entity.id;
  info.parentId = entity.parent;
  info.spawnerId = entity.spawner;
  // An entity can have a cover without being sheltered by it, and then coverId keeps its default.
  // Write counts occupants by the same test, so both sides agree.
  if (entity.IsSheltered()) info.coverId = entity.cover;
  info.index = entity.index;
  info.attackState = entity.attackState;
  info.position = {ToFloat(entity.position.x), 0, ToFloat(entity.position.z)};
  info.rotation = RotationOf(entity);
  info.moveSpeedMult = ToFloat(entity.moveSpeed);
  info.wpnSpeedMult = ToFloat(entity.weaponSpeed);
  info.scale = 1;
  info.playerIdx = entity.player;
  info.level = entity.level;
  info.health = ToHealthPoints(entity.health);
  info.shieldAmount = ToHealthPoints(entity.shield);
  info.entityIDHash = kind.hash;
  info.targetId = entity.target;
  info.flags = entity.flags;
  info.persistentId = entity.persistentId;
  return info;
}

// Returns a card's entry in the hand, with the part of its cost that the player can't pay yet.
DeploySlotInfo MakeDeploySlotInfo(const Card& card, const Kind& kind, std::int64_t energy, bool usesEnergy) {
  DeploySlotInfo slot;
  slot.m_unitID = kind.hash;
  slot.m_id = card.id;
  // With a cost of 4 and energy of 1, the fraction is (4 - 1) / 4 = 0.75. Affordable cards, and
  // battles without energy, keep the default.
  if (usesEnergy && kind.cost > energy) {
    slot.m_prepFraction = static_cast<float>(kind.cost - energy) / static_cast<float>(kind.cost);
  }
  return slot;
}

// Fills parallel arrays with one entry per building, standing or not, plus a compact list of those
// that are down. The "Destroyed" counters include every building that is down, the "Killed" ones
// only those that had an entity in this battle.
void WriteBuildings(const Player& player, const State& state, const Rules& rules, PlayerInfo& info) {
  std::int64_t health = 0, maxHealth = 0;
  std::int32_t* const lists[] = {info.PersistentBuildingsDestroyed, info.PersistentBuildingIds, info.BuildingMaxHealth};
  for (std::int32_t* list : lists) std::fill_n(list, PlayerInfo::NUM_PERSISTENT_BUILDINGS, 0);
  std::size_t index = 0;
  for (const Building& building : player.buildings) {
    const Kind& kind = rules.At(building.kind);
    const Entity* entity = state.Find(building.entity);
    // A fallen building may still have an entity that isn't alive, or none at all; both count as
    // down.
    const bool isDown = !entity || !entity->IsAlive();
    const bool hasFallen = isDown && building.entity != 0;  // during this battle
    info.PersistentBuildingIds[index] = building.persistentId;
    info.PersistentBuildingHealth[index] = entity ? ToHealthPoints(entity->health) : 0;
    info.PersistentBuildingPosX[index] = ToFloat(building.position.x);
    info.PersistentBuildingPosZ[index] = ToFloat(building.position.z);
    // The id is in the upper 8 bits, the points of health in the others.
    info.BuildingMaxHealth[index] =
        building.persistentId << 24 | static_cast<std::int32_t>(building.maxHealth / kHealthPoint & 0xffffff);
    ++index;
    if (!kind.isGate) {  // a gate's turrets are repaired separately, and their damage does not wound the commander
      // A missing entity adds no health, but its maximum still counts below, so a lost building
      // lowers the commander's share.
      health += entity ? entity->health : 0;
      maxHealth += building.maxHealth;
    }
    if (!isDown) continue;
    info.PersistentBuildingsDestroyed[info.NumPersistentBuildingsDestroyed++] = building.persistentId;
    // The gate test comes first, so a kind marked as both gate and main counts as a gate tower.
    if (kind.isGate) {
      ++info.GateTowersDestroyed;
      info.GateTowersKilled += hasFallen;
    } else if (kind.isMain) {
      ++info.MainBuildingsDestroyed;
      info.MainBuildingsKilled += hasFallen;
    } else {
      ++info.DefensiveTowersDestroyed;
      info.DefensiveTowersKilled += hasFallen;
    }
  }
  info.NumBuildingMaxHealths = static_cast<std::int32_t>(index);
  // For example, two buildings with a maximum of 100 each, one lost and one at 50, give 50 / 200 =
  // 0.25. Without any counted building the result is 0, which avoids a division by zero.
  info.CommanderHealth = maxHealth > 0 ? static_cast<float>(health) / static_cast<float>(maxHealth) : 0;
}

void WriteHand(const Player& player, const Rules& rules, std::int64_t energy, bool usesEnergy, LoadoutInfo& hand,
               PlayerUnitUpgradeInfo& upgrades) {
  const auto kindOf = [&rules](const Card& card) -> const Kind& { return rules.At(card.kind); };
  hand.m_numDeploySlotInfos = static_cast<std::int32_t>(player.hand.size());
  for (std::size_t i = 0; i < player.hand.size(); ++i) {
    hand.m_deploySlotInfos[i] = MakeDeploySlotInfo(player.hand[i], kindOf(player.hand[i]), energy, usesEnergy);
  }
  // The preview is the front of the queue, or the front of the hand if nothing is queued; if both
  // are empty, the hash is 0.
  const std::vector<Card>& next = player.queue.empty() ? player.hand : player.queue;
  hand.m_deployPreview = next.empty() ? 0 : kindOf(next.front()).hash;

  // Lists each kind once. The hand is read first, so if copies of a card differ, the level and
  // buffs of the first copy found are kept.
  for (const std::vector<Card>* cards : {&player.hand, &player.queue}) {
    for (const Card& card : *cards) {
      const std::uint32_t hash = kindOf(card).hash;
      // Rebuilt for each card, because numIds grows as units are added.
      const std::span knownUnits(upgrades.levels, static_cast<std::size_t>(upgrades.numIds));
      if (std::ranges::any_of(knownUnits, [hash](const auto& unit) { return unit.id == hash; }) ||
          upgrades.numIds == PlayerUnitUpgradeInfo::MAX_UNITS)
        continue;
      upgrades.levels[upgrades.numIds++] = {hash, card.level, card.buffs};
    }
  }
}

// Writes the timers of base buildings that spawn troops. The timers end a second early, because clients then flash an
// icon until the troops appear.
void WriteTimedDeploys(const State& state, const Rules& rules, PlayerFrameDataInfo& players) {
  constexpr std::int32_t kEarlyFrames = kFramesPerSecond;
  // Once the battle is decided, no timers are listed.
  if (state.victory != kVS_None) return;
  for (const Entity& entity : state.entities) {
    const Kind& kind = rules.At(entity.kind);
    // Skipping kinds without spawn groups also protects the modulo below from a zero divisor.
    if (!entity.Is(kEF_Layout) || !entity.IsAlive() || kind.spawnGroups.empty() || kind.spawnDelay == 0) continue;
    if (players.m_numTimedDeploys == PlayerFrameDataInfo::NUM_TIMED_DEPLOYS) return;
    // The group number wraps around: with 3 groups, number 4 selects group 1.
    const Kind::SpawnGroup& next =
        kind.spawnGroups[static_cast<std::size_t>(entity.nextSpawnGroup) % kind.spawnGroups.size()];
    const auto index = players.m_numTimedDeploys++;
    players.m_timedDeploySlots[index] = static_cast<std::int32_t>(entity.id);
    // With 30 frames per second, a delay of 300 frames is shown as 270. Delays of a second or less
    // still give a total of 1.
    players.m_timedDeployTotalFrames[index] = std::max(kind.spawnDelay - kEarlyFrames, 1);
    // Stays at 0 during the last second before the spawn; -1 marks phases in which deploying isn't
    // open.
    players.m_timedDeployRemainingFrames[index] =
        DeployRules::IsOpen(state.phase) ? std::max(entity.framesUntilSpawn - kEarlyFrames, 0) : -1;
    players.m_timedDeployIds[index] = rules.At(next.kind).hash;
  }
}

}  // namespace

// Reads members that belong to the stepping thread, so it must be called there.
void Battle::Impl::Write(SimLogicStruct& frame) const {
  frame.Resetenizer();
  frame.headerInfo.sizeSimLogicStruct = sizeof(SimLogicStruct);
  constexpr float kSecondsPerFrame = 0.033333335f;
  // The time is computed from the frame number, not accumulated, so rounding errors don't add up:
  // frame 90 is about 3 seconds.
  frame.tickInfo = {state.frame, static_cast<float>(state.frame) * kSecondsPerFrame};
  frame.simCombatState = {state.phase, static_cast<float>(state.phaseFramesLeft) / kFramesPerSecond};
  frame.victoryFrameInfo = {state.victory, state.winner};
  // Must happen before the early return, so that a record without rules lists no deploys.
  // addDeploy later appends at these counters.
  for (DeployInfo& deploys : frame.entityDeployInfo.deploys) deploys.numDeploys = 0;
  if (!rules) return;

  EntitiesSnapshot& entities = frame.entitiesSnapshot;
  for (const Entity& entity : state.entities) {
    const Kind& kind = rules->At(entity.kind);
    EntityInfo& info = entities.m_entityInfos[entities.m_numEntityInfos++] = MakeEntityInfo(entity, kind);
    // Spares entities that can't hold anyone a scan over all entities.
    if (kind.capacity == 0) continue;
    info.occupants = static_cast<std::int32_t>(std::ranges::count_if(
        state.entities, [&](const Entity& each) { return each.cover == entity.id && each.IsSheltered(); }));
  }
  // If there are too many ids, the first ones are kept, unlike the events at the end.
  for (const std::uint64_t id : stepEvents.destroyed) {
    if (entities.m_numEntitiesDestroyed == EntitiesSnapshot::MAX_ENTITIES) break;
    entities.m_entitiesDestroyed[entities.m_numEntitiesDestroyed++] = id;
  }

  PlayerFrameDataInfo& players = frame.playerFrameDataInfo;
  players.m_numPlayers = players.m_numLoadouts = static_cast<std::int32_t>(state.players.size());
  for (std::size_t i = 0; i < state.players.size(); ++i) {
    const Player& player = state.players[i];
    PlayerInfo& info = players.m_players[i];
    info.NumStars = static_cast<std::uint32_t>(player.stars);
    // Cards that were played but haven't appeared are already paid for here. The hand gets the
    // same value, so its missing fractions match the energy shown.
    const std::int64_t energy = EnergyLeft(i);
    info.Energy = static_cast<float>(static_cast<double>(energy) / kEnergyUnit);
    info.SkillPercent = -1;
    info.PlayerType = player.type;
    WriteBuildings(player, state, *rules, info);
    WriteHand(player, *rules, energy, state.usesEnergy, players.m_loadouts[i], players.m_playerUnitUpgrades[i]);
    if (i < std::size(frame.battlefieldInfo.m_battleLineX)) {
      frame.battlefieldInfo.m_battleLineX[i] = ToFloat(player.battleLine);
    }
  }

  WriteTimedDeploys(state, *rules, players);

  // Appends a card that is still on its way to its player's list. Other kinds of commands, unknown
  // player numbers and cards beyond the last slot are dropped.
  const auto addDeploy = [&](const Command& command) {
    if (command.kind != Command::Kind::Deploy || command.player >= std::ssize(state.players)) return;
    DeployInfo& deploys = frame.entityDeployInfo.deploys[command.player];
    if (deploys.numDeploys == DeployInfo::NUM_SLOTS) return;
    deploys.percents[deploys.numDeploys] = 0;
    deploys.deployBarIndices[deploys.numDeploys++] = command.slot;
  };
  // Executed commands stay in this list for a while, so isDone has to be checked. These commands
  // come before the delayed ones, which are therefore the first to be dropped when the slots run
  // out.
  for (const ScheduledCommand& scheduled : scheduledCommands) {
    if (!scheduled.isDone) addDeploy(scheduled.command);
  }
  for (const Delayed& delayed : state.delayed) addDeploy(delayed.command);

  SimEventInfo& events = frame.simEventInfo;
  // After a fast-forward there may be too many events. The last ones are kept, because they include the outcome.
  const std::size_t first =
      stepEvents.events.size() - std::min<std::size_t>(stepEvents.events.size(), SimEventInfo::MAX_NUM_EVENTS);
  // With room for 100 events and 130 present, this starts at 30. With fewer events than room, the
  // minimum above makes it start at 0 instead of wrapping below zero.
  for (std::size_t i = first; i < stepEvents.events.size(); ++i) {
    events.m_simEvents[events.m_numSimEvents++] = stepEvents.events[i];
  }
}

}  // namespace Simulation
