// How the computer plays.

#include <algorithm>

#include "client/rules/data/CombatInstanceData.h"
#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

// Returns the pause between two cards, with some variation to be less predictable. It is shorter while energy comes
// faster. Without lookahead, it is also limited if the computer stands in for a human.
std::int32_t Turn::FramesToThink(const Player& player) {
  constexpr std::int32_t kMaxStandInThinkFrames = 2 * kFramesPerSecond;
  const std::int64_t usualGain = settings_.energyPerSecond[kCP_Combat1];  // energy per second
  const std::int64_t currentGain = settings_.energyPerSecond[state_.phase];
  const bool isStandIn = player.wasEverHuman && settings_.lookaheadFrames == 0;
  std::int64_t frames = isStandIn ? std::min(settings_.thinkFrames, kMaxStandInThinkFrames) : settings_.thinkFrames;
  if (currentGain > usualGain) frames = std::max<std::int64_t>(frames * usualGain / currentGain, 1);
  return static_cast<std::int32_t>(frames * 3 / 4 + state_.Random(static_cast<std::uint32_t>(frames / 2 + 1)));
}

void Turn::PlayComputers() {
  if (!DeployRules::IsOpen(state_.phase) || state_.victory != kVS_None) return;
  const int count = static_cast<int>(state_.players.size());
  for (int i = 0; i < count; ++i) {
    const int index = (state_.frame + i) % count;  // another player goes first in each frame
    Player& player = state_.players[index];
    if (player.type != static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI) || player.isPaused) continue;
    if (settings_.lookaheadFrames > 0) {
      PlayBestCard(index);
    } else if (--player.plan.framesLeft <= 0) {
      if (player.plan.framesLeft == 0) PlayAnyCard(index);  // negative at first, so the computer starts with a pause
      player.plan.framesLeft = FramesToThink(player);
    }
  }
}

void Turn::PlayAnyCard(int index) {
  constexpr std::int64_t kNearlyFull = 8;  // tenths of the maximum energy, at which the computer attacks
  const Player& player = state_.players[index];
  const std::int32_t forward = ForwardOf(player.side);
  const std::optional<Threat> threat = FindThreat(index);
  const bool isRich = player.energy * 10 >= rules_.maxEnergy * kNearlyFull;
  const bool attacksAnyway = state_.Random(8) == 0;  // to be less predictable
  if (!threat && !isRich && !attacksAnyway) return;
  const int slot = ChooseCard(index, threat ? &*threat : nullptr);
  if (slot < 0) return;
  const Card& card = player.hand[slot];
  if (threat && rules_.At(card.kind).isPower) {
    Deploy(index, slot, threat->position);
    return;
  }

  const auto randomOffset = [this](std::int32_t meters) {
    return static_cast<std::int32_t>(state_.Random(static_cast<std::uint32_t>(2 * meters * kMeter))) - meters * kMeter;
  };
  Point position;
  if (threat) {  // between the enemies and the base
    position = {threat->position.x - forward * 4 * kMeter + randomOffset(1), threat->position.z + randomOffset(2)};
  } else {  // near the opponent's weakest building
    const Entity* weakestBuilding = nullptr;
    for (const Entity& entity : state_.entities) {
      const bool isEnemyBuilding =
          entity.persistentId != 0 && entity.IsAlive() && state_.AreEnemies(index, entity.player);
      if (isEnemyBuilding && (!weakestBuilding || entity.health < weakestBuilding->health)) weakestBuilding = &entity;
    }
    const bool feints = state_.Random(4) == 0;
    const std::int32_t lane = weakestBuilding && !feints ? weakestBuilding->position.z : randomOffset(10);
    position = {player.battleLine - forward * (3 * kMeter + randomOffset(2)), lane + randomOffset(2)};
  }
  if (forward > 0) position.x = std::min(position.x, player.battleLine);
  if (forward < 0) position.x = std::max(position.x, player.battleLine);
  Deploy(index, slot, map_.Clamp(position));
}

std::optional<Turn::Threat> Turn::FindThreat(int player) const {
  constexpr std::int32_t kThreatDistance = 13 * kMeter, kGroupRadius = 6 * kMeter;
  const auto sideOf = [this](int who) { return state_.players[who].side; };
  const Entity* closestEnemy = nullptr;
  std::int64_t shortest = SquareOf(kThreatDistance);
  for (const Entity& building : state_.entities) {
    if (sideOf(building.player) != sideOf(player) || building.persistentId == 0 || !building.IsAlive()) continue;
    for (const Entity& enemy : state_.entities) {
      if (KindOf(enemy).speed == 0 || !CanAimAt(building, enemy)) continue;
      const std::int64_t distance = DistanceSquared(building.position, enemy.position);
      if (distance >= shortest) continue;
      shortest = distance;
      closestEnemy = &enemy;
    }
  }
  if (!closestEnemy) return {};
  Threat threat{closestEnemy->position, &KindOf(*closestEnemy), 0};
  std::int64_t defenderHealth = 0;
  for (const Entity& entity : state_.entities) {
    if (!entity.IsAlive() || KindOf(entity).speed == 0) continue;
    if (DistanceSquared(entity.position, closestEnemy->position) > SquareOf(kGroupRadius)) continue;
    (state_.AreEnemies(player, entity.player) ? threat.health : defenderHealth) += entity.health;
  }
  // If the player's troops nearby are stronger, the enemies are no threat.
  return threat.health > defenderHealth ? std::optional(threat) : std::nullopt;
}

// Returns the slot of a random card that the player can afford, or -1. Against a threat, only cards that can hit it
// count.
int Turn::ChooseCard(int index, const Threat* threat) {
  const Player& player = state_.players[index];
  std::vector<int> slots;
  for (std::size_t i = 0; i < player.hand.size(); ++i) {
    const Kind& kind = rules_.At(player.hand[i].kind);
    const bool isAffordable = !state_.usesEnergy || kind.cost <= player.energy;
    if (isAffordable && (threat ? rules_.CanHit(kind, *threat->kind) : !kind.isPower))
      slots.push_back(static_cast<int>(i));
  }
  return slots.empty() ? -1 : slots[state_.Random(static_cast<std::uint32_t>(slots.size()))];
}

}  // namespace Simulation
