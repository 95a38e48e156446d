#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "standins/simulation/Map.h"
#include "standins/simulation/Rules.h"
#include "standins/simulation/State.h"

namespace Simulation {

// What happened during steps, in addition to the new state.
struct StepEvents {
  std::vector<WylCombatSim::SimEvent> events;
  std::vector<std::uint64_t> destroyed;
};

// Where players can put their cards, and how squads stand. Previews and steps share these rules.
struct DeployRules {
  static bool IsOpen(SimBridge::eCombatPhase phase);  // whether players can play cards
  // Returns the nearest position to `wanted` where a card can be played. Empty if there is none at all.
  static std::optional<Point> FindPosition(const Map& map, const Kind& kind, int player, std::int32_t battleLine,
                                           Point wanted);
  static Point PositionInSquad(const Map& map, const Rules& rules, const Kind& kind, int side, Point center,
                               int member);
  // Whether a unit that lands at `position` would take this cover, provided that the cover is not full.
  static bool IsInReach(const Kind& kind, Point position, const Kind& cover, Point coverPosition);
};

// Takes a battle from one frame to the next.
class Turn {
 public:
  Turn(const Rules& rules, const BattleSettings& settings, Map& map, State& state, StepEvents& stepEvents)
      : rules_(rules), settings_(settings), map_(map), state_(state), stepEvents_(stepEvents) {}

  void Play(std::span<const Command> due);

  // An entity to create, at the start or during the battle. `Spawn` returns its id, or 0 if its kind is unknown or
  // there are too many entities.
  struct SpawnRequest {
    std::int32_t kind = 0;
    int player = 0;
    std::int32_t level = 1;
    Point position;
    std::int32_t persistentId = 0;
    bool isLayout = false;
    std::uint64_t spawner = 0;
    std::int32_t deployDelay = 0;
    std::uint64_t target = 0;  // target and damage of a missile
    std::int64_t damage = 0;
  };
  std::uint64_t Spawn(const SpawnRequest& request);
  void Remove(std::uint64_t entity);  // only before the battle: removes it without a death
  std::int32_t LevelWithBuffs(const Player& player, const Kind& kind, std::int32_t level) const;
  void MapBuildings();  // replaces the map's buildings with those in the state

 private:
  enum class DeployResult { Done, NotYet, Refused };  // NotYet: energy or room on the field is missing
  struct Hit {
    std::uint64_t attacker = 0, target = 0;
    std::int32_t kind = 0, player = 0;
    Point position;
    std::int64_t damage = 0;
  };

  const Kind& KindOf(const Entity& entity) const { return rules_.At(entity.kind); }
  Player* PlayerAt(std::int32_t index);
  void AddEvent(SimBridge::eSimEventTypes type, std::uint64_t entity0, std::uint64_t entity1, std::int32_t number,
                float radius = 0);

  // Turn.cpp: commands, phases, spawning and outcome
  void Execute(const Command& command);
  DeployResult Deploy(int player, int slot, Point wanted);
  void SpawnSquad(const Kind& kind, std::int32_t level, int player, Point center);
  void RetryDeploys();
  void KillBuilding(int player);
  void AdvanceClock();
  void AddEnergy();
  void SpawnDueGroups();
  Point SpawnOrigin(const Entity& parent) const;
  SimBridge::eCombatPhase NextPhase() const;
  void DecideOutcome();
  void EndBattle(int winningSide);  // -1: a tie
  std::int32_t StarsOf(int side) const;
  bool IsBaseDown(int side) const;

  // Fight.cpp
  void Act(Entity& entity);
  bool IsNoticed(const Entity& entity) const;
  void FinishDeploying(Entity& entity);
  void UpdatePower(Entity& power);
  bool Fly(Entity& entity) const;  // returns whether it has arrived
  bool CanAimAt(const Entity& entity, const Entity& other) const;
  Entity* ChooseTarget(Entity& entity);
  bool IsInRange(const Entity& entity, const Entity& target, std::int32_t slack = 0) const;
  void Attack(Entity& entity, const Entity* target);
  void EnterAttackState(Entity& entity, SimBridge::eEntityAttackStates state);
  void Strike(const Entity& entity, const Entity& target, std::int64_t damage);
  void ApplyHits();
  void ApplyHit(Entity& target, const Hit& hit);
  void DealDamage(Entity& target, std::int64_t damage, int player);
  void AddEffect(Entity& target, const Hit& hit) const;
  void ApplyEffects(Entity& entity);
  void RemoveDead();
  void Die(Entity& entity);
  void OnBuildingFell(const Entity& entity, const Kind& kind);

  // Cover.cpp
  void ChooseCover(Entity& entity);
  bool GoToCover(Entity& entity);  // returns whether it is still on the way
  void WaitInCover(Entity& entity, bool isFighting);
  void LeaveCover(Entity& entity);

  // Movement.cpp
  bool Face(Entity& entity, std::int64_t x, std::int64_t z) const;  // returns whether the direction is roughly ahead
  std::int64_t SpeedToward(Entity& entity, const Entity& target) const;  // distance per frame
  void MoveToward(Entity& entity, const Entity& target);
  void SeparateUnits();  // pushes overlapping units apart
  void MoveTo(Entity& entity, const Kind& kind, Point destination) const;

  // Computer.cpp
  void PlayComputers();
  std::int32_t FramesToThink(const Player& player);
  void PlayAnyCard(int player);
  struct Threat {  // the group of enemies closest to the player's base
    Point position;
    const Kind* kind = nullptr;
    std::int64_t health = 0;  // of the whole group
  };
  std::optional<Threat> FindThreat(int player) const;
  int ChooseCard(int player, const Threat* threat);

  // Lookahead.cpp
  struct Candidate {
    int slot = -1;  // -1: plays no card
    Point position;
  };
  void PlayBestCard(int player);
  std::int64_t SkippedPauseFrames(int player) const;
  std::int32_t FramesToLookAhead() const;
  bool SimulateNextCandidate(int player);
  std::vector<Candidate> FindCandidates(int player) const;
  std::int64_t LookAhead(int player, const Candidate& candidate, std::int32_t frame);
  std::int64_t AdvantageOf(int player) const;

  const Rules& rules_;
  const BattleSettings& settings_;
  Map& map_;
  State& state_;
  StepEvents& stepEvents_;
  std::vector<Hit> hits_;
  std::vector<SpawnRequest> spawnRequests_;  // carried out after dead entities are removed
  bool hasSimulatedCandidate_ = false;       // in this frame
};

}  // namespace Simulation
