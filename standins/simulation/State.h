#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "standins/simulation/Command.h"
#include "standins/simulation/Map.h"

// The complete state of a battle in one frame. Each record lists its fields in `Describe`, for writing, reading and
// hashing. Fields missing from `Describe` are lost in snapshots, so they must not affect the battle.

namespace Simulation {

constexpr std::size_t kMaxEntities = 175, kMaxSpawned = 170, kMaxPlayers = 8;

// Returns the direction along x in which a side attacks: 1 or -1.
constexpr std::int32_t ForwardOf(std::int32_t side) { return side == SimBridge::Side_1 ? -1 : 1; }

// The index of a kind in the rules. Snapshots contain the kind's hash instead, because the index may change with the
// rules.
struct KindIndex {
  std::int32_t value = -1;
  constexpr KindIndex(std::int32_t index = -1) : value(index) {}
  constexpr operator std::int32_t() const { return value; }
};

// A lasting effect of a hit on an entity.
struct StatusEffect {
  KindIndex source;
  std::int32_t player = 0;  // player whose hit caused it
  std::int32_t framesLeft = 0;
  Point push{};  // displacement per frame

  void Describe(auto& archive) { archive(source, player, framesLeft, push.x, push.z); }
};

struct Entity {
  std::uint64_t id = 0, parent = 0, spawner = 0, target = 0;
  KindIndex kind;
  std::int32_t index = 0;  // index among the parent's children
  std::int32_t player = 0, level = 0, persistentId = 0;
  std::int32_t owner = 0;  // the original player; `player` differs while it is converted
  Point position, waypoint;
  std::int32_t faceX = 1 << 16, faceZ = 0;  // unit vector of the direction in which it looks
  std::int64_t health = 0, maxHealth = 0, shield = 0, maxShield = 0, damage = 0;
  std::int32_t flags = 0;  // bits of eEntityFlags
  SimBridge::eEntityAttackStates attackState = SimBridge::kEAS_None;
  std::int32_t attackFramesLeft = 0;  // remaining frames of `attackState`
  std::int32_t shotsLeft = 0;         // remaining shots of the burst
  std::int32_t deployFramesLeft = 0, lifeFramesLeft = 0, deathFramesLeft = 0;
  std::int32_t framesUntilSpawn = 0, nextSpawnGroup = 0;
  std::uint64_t cover = 0;             // the cover that it is in, or on the way to
  std::int32_t shelterFramesLeft = 0;  // frames until it leaves the cover if no enemy comes; 0: not in cover
  std::int32_t moveSpeed = 1 << 16, weaponSpeed = 1 << 16;  // factors
  std::vector<StatusEffect> effects;

  bool Is(SimBridge::eEntityFlags flag) const { return SimBridge::HasFlag(flags, flag); }
  void Set(SimBridge::eEntityFlags flag, bool isOn) {
    const auto bit = std::int32_t{1} << flag;
    flags = isOn ? flags | bit : flags & ~bit;
  }
  bool IsAlive() const { return !Is(SimBridge::kEF_Dead); }
  bool IsSheltered() const { return shelterFramesLeft > 0; }

  void Describe(auto& archive) {
    archive(id, parent, spawner, target, kind, index, player, owner, level, persistentId, position.x, position.z,
            waypoint.x, waypoint.z, faceX, faceZ, health, maxHealth, shield, maxShield, damage, flags, attackState,
            attackFramesLeft, shotsLeft, deployFramesLeft, lifeFramesLeft, deathFramesLeft, framesUntilSpawn,
            nextSpawnGroup, cover, shelterFramesLeft, moveSpeed, weaponSpeed, effects);
  }
};

struct Card {
  KindIndex kind;
  std::int32_t level = 0;  // includes `buffs`
  std::int32_t buffs = 0;
  std::int32_t id = 0;  // new each time the card is dealt

  void Describe(auto& archive) { archive(kind, level, buffs, id); }
};

// A building of a base, whose damage lasts beyond the battle.
struct Building {
  std::uint64_t entity = 0;  // 0: destroyed before the battle
  KindIndex kind;
  std::int32_t persistentId = 0;
  Point position;
  std::int64_t maxHealth = 0;

  void Describe(auto& archive) { archive(entity, kind, persistentId, position.x, position.z, maxHealth); }
};

struct LevelBuff {
  std::int32_t levels = 0;
  std::string filter;

  void Describe(auto& archive) { archive(levels, filter); }
};

// The computer's progress in choosing the next card for a player.
struct Plan {
  std::int32_t framesLeft = 0;       // frames until the computer starts to choose
  std::int32_t candidatesTried = 0;  // number of candidates simulated so far
  std::int32_t endFrame = 0;         // last frame to simulate; 0: not started
  std::int32_t card = 0;             // id of the best card so far; 0: none
  Point position;
  std::int64_t gain = 0;             // the card's advantage over waiting
  std::int64_t resultOfWaiting = 0;  // advantage if no card is played
  std::int32_t cardsDealt = 0;       // total of all players when `resultOfWaiting` was calculated

  void Describe(auto& archive) {
    archive(framesLeft, candidatesTried, endFrame, card, position.x, position.z, gain, resultOfWaiting, cardsDealt);
  }
};

struct Player {
  std::int32_t type = 0, side = 0;
  std::int64_t energy = 0;
  std::int32_t energyRate = 1 << 16;  // factor for the energy gained per second
  std::int32_t isPaused = 0, isImmortal = 0;
  std::int32_t wasEverHuman = 0;  // 1 if a human has ever controlled it
  std::int32_t stars = 0;
  std::int32_t battleLine = 0;  // farthest x coordinate at which it can deploy troops
  std::int32_t cardsDealt = 0;
  std::vector<Card> hand, queue;
  std::vector<LevelBuff> buffs;
  std::vector<Building> buildings;
  Plan plan;

  void Describe(auto& archive) {
    archive(type, side, energy, energyRate, isPaused, isImmortal, wasEverHuman, stars, battleLine, cardsDealt, hand,
            queue, buffs, buildings, plan);
  }
};

// A card that could not be played in its frame, because energy or room on the field was missing. It is tried again for
// a second: clients round energy, and may play cards a little early.
struct Delayed {
  Command command;
  std::int32_t framesLeft = 0;

  void Describe(auto& archive) { archive(command, framesLeft); }
};

struct State {
  std::int32_t frame = 0;
  SimBridge::eCombatPhase phase = SimBridge::kCP_Uninitialized;
  std::int32_t phaseFramesLeft = 0;
  SimBridge::eVictoryState victory = SimBridge::kVS_None;
  std::int32_t winner = -1;
  std::int32_t usesEnergy = 1;
  std::uint64_t random = 0;
  std::uint64_t lastId = 0;
  std::vector<Player> players;
  std::vector<Entity> entities;  // sorted by id
  std::vector<Delayed> delayed;

  void Describe(auto& archive) {
    archive(frame, phase, phaseFramesLeft, victory, winner, usesEnergy, random, lastId, players, entities, delayed);
  }

  Entity* Find(std::uint64_t id);  // null if it no longer exists
  const Entity* Find(std::uint64_t id) const { return const_cast<State*>(this)->Find(id); }
  std::int32_t CountUnitsIn(std::uint64_t cover) const;  // counts units in the cover or on their way to it
  std::uint32_t Random(std::uint32_t bound);             // from 0 to `bound` - 1
  bool AreEnemies(std::int32_t player, std::int32_t other) const;
  bool AreFriends(std::int32_t player, std::int32_t other) const;
};

}  // namespace Simulation
