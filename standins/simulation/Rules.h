#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/EntityRows.h"

namespace Simulation {

// Battles calculate with integers, so that all machines get the same results.
constexpr std::int32_t kFramesPerSecond = 30;
constexpr std::int32_t kMeter = 1 << 16;       // 1 meter in positions and lengths
constexpr std::int64_t kHealthPoint = 1 << 8;  // 1 point of health, shields and damage
constexpr std::int64_t kEnergyUnit = std::int64_t{kFramesPerSecond} * (1 << 16);  // 1 unit of energy
constexpr std::int32_t kOne = 1 << 16;                                            // a factor of 1

std::int32_t ToFixed(double value);     // in 1/65536
std::int32_t ToFrames(double seconds);  // at least 1 for anything above 0

// A lasting effect of a hit on a unit, such as fire, poison or a net.
struct StatusEffectKind {
  std::int32_t duration = 0;                      // frames; 0: no effect
  std::int32_t interval = 0;                      // frames between two losses of health
  std::int64_t damage = 0;                        // per interval
  std::int32_t flags = 0;                         // bits of eEntityFlags
  std::int32_t speed = kOne, weaponSpeed = kOne;  // factors
};

// A type of entity, with its values converted for battles.
struct Kind {
  std::string id;
  std::uint32_t hash = 0;
  std::vector<std::string> attributes, targets, ignored;  // names of attributes
  bool Has(std::string_view attribute) const;
  bool IsMissile() const { return flightSpeed > 0 && !isPower; }

  bool isAir = false, isBuilding = false, isPower = false;
  bool isMain = false, isTower = false, isGate = false;  // parts of a base
  bool isTarget = false;                                 // others may aim at it
  bool scoresStar = false;                               // enemies get a star for destroying it
  bool sneaks = false;                                   // hidden while all enemies are far away
  bool glides = false;                                   // faster over long distances
  bool aims = false;                                     // sets kEF_Aiming while it aims
  float health = 0, shield = 0, damage = 0;              // at level 1
  std::int64_t cost = 0;                                 // energy to play its card
  std::int64_t energyOnDeath = 0;
  std::int32_t squadSize = 1;
  std::int32_t radius = 0, speed = 0;  // speed per frame
  std::int32_t maxTurn = 0;            // tangent of its maximum turn per frame; 0: turns immediately
  std::int32_t flightSpeed = 0;        // speed per frame of missiles, and of powers that fly
  std::int32_t missile = -1;           // the kind of its missiles; -1: shots hit immediately
  std::int32_t hitMark = -1;           // the kind that its hits leave on the ground; -1: none
  StatusEffectKind effectKind;         // effect on targets that it hits
  std::int32_t range = 0, minRange = 0, sight = 0;
  std::int32_t areaLength = 0, areaWidth = 0;  // area of its hits; without a width, a circle with radius `areaLength`
  std::int32_t shots = 1;
  std::int32_t preFire = 0, preBurst = 0, postBurst = 0, postFire = 0, cooldown = 0;  // frames
  std::int32_t preCharge = 0;     // frames before the hit at the end of a charge
  std::int32_t postCharge = 0;    // frames after the hit at the end of a charge
  std::int32_t chargeFactor = 0;  // damage factor of a charge; 0: never charges
  std::int32_t lifespan = 0, deployDelay = 0, deathDuration = 0;
  std::vector<std::int32_t> children;
  std::int32_t companion = -1;  // kind of its companion; -1: none
  std::int32_t remains = -1;    // kind of what it leaves behind when it dies; -1: none

  std::int32_t capacity = 0;                 // how many units can take cover in it
  std::vector<std::string> coverAttributes;  // attributes of covers that it can use
  std::int32_t coverReach = 0;               // maximum distance to a cover

  struct SpawnGroup {
    std::int32_t kind = 0, count = 0, levels = 0;  // `levels`: added to the level of their spawner
  };
  std::vector<SpawnGroup> spawnGroups;  // spawned one after the other
  std::int32_t spawnDelay = 0;          // frames before each group; 0: spawns all of them once, right away
  // Offset of the entities that it spawns. Both parts are negated for players with odd indices.
  std::int32_t spawnOffsetX = 0, spawnOffsetZ = 0;
  bool isSpawnOffsetInWorld = false;  // relative to the map's origin, not to the entity
};

struct Modifier {
  std::string attacker, target;
  std::int32_t factor = kOne;
};

// The values of a row of CombatStateConfig.
struct BattleSettings {
  std::array<std::int32_t, SimBridge::kCP_Summary + 1> phaseFrames{};      // by phase
  std::array<std::int32_t, SimBridge::kCP_Summary + 1> energyPerSecond{};  // gain per second, in 1/65536
  float healthPerLevel = 0, shieldPerLevel = 0, damagePerLevel = 0, enemyBaseHealth = 1;
  std::int32_t thinkFrames = kFramesPerSecond;  // average pause between two cards of the computer
  std::int32_t lookaheadFrames = 0;             // frames that the computer looks ahead; 0: it plays random cards
};

struct LayoutObject {
  std::int32_t kind = 0, persistentId = 0, x = 0, z = 0;
};

// The rules of all battles. They never change after they have been read.
struct Rules {
  std::vector<Kind> kinds;
  std::unordered_map<std::uint32_t, std::int32_t> kindOfHash;
  std::unordered_map<std::uint32_t, BattleSettings> battleSettings;    // by the hashes of their keys
  std::unordered_map<std::string, std::vector<LayoutObject>> layouts;  // including objects of layouts that they extend
  std::unordered_map<std::string, ObjectFilterConfig> filters;
  std::vector<Modifier> modifiers;
  std::vector<int> levelMapping;
  std::int64_t maxEnergy = 0, initialEnergy = 0;
  std::int32_t formationDistance = 0;
  std::filesystem::path folder;

  std::int32_t Find(std::uint32_t hash) const;  // index of a kind; -1: unknown
  std::int32_t Find(std::string_view id) const;
  const Kind& At(std::int32_t kind) const { return kinds[kind]; }
  bool Passes(const Kind& kind, std::string_view filter) const;
  static bool CanEnter(const Kind& kind, const Kind& cover);
  bool CanHit(const Kind& attacker, const Kind& target) const {
    return canHit_[IndexOf(attacker) * kinds.size() + IndexOf(target)];
  }

  // Reads the rules files in a folder: either the client's copies of what the backend has sent, or content/rules.
  // Caches them until a file changes. If they can't be read, logs why, and returns null.
  static std::shared_ptr<const Rules> Read(const std::filesystem::path& folder);

 private:
  friend class RulesMaker;
  std::size_t IndexOf(const Kind& kind) const { return static_cast<std::size_t>(&kind - kinds.data()); }
  std::vector<bool> canHit_;  // a row for each attacker, with a value for each target
};

}  // namespace Simulation
