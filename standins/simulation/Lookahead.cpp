// How the computer finds its next card: it simulates a few options in a copy of the battle, and takes the best one.

#include <algorithm>

#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

constexpr std::int32_t kMaxCandidates = 24;

// Continues to choose the player's next card, and plays it once all candidates have been simulated. To keep frames
// short, simulates only one candidate per frame, for all players together. All candidates are simulated up to the same
// frame, so that their results can be compared. The result of playing no card stays valid until somebody plays a card.
void Turn::PlayBestCard(int index) {
  constexpr std::int64_t kUsualCost = 7 * kEnergyUnit / 2;  // a cheaper card is followed by a shorter pause
  constexpr std::int32_t kMinPauseFrames = 20;              // frames until the next decision, if waiting was best
  Player& player = state_.players[index];
  Plan& plan = player.plan;
  if (plan.framesLeft > 0) {
    plan.framesLeft =
        static_cast<std::int32_t>(std::max<std::int64_t>(plan.framesLeft - 1 - SkippedPauseFrames(index), 0));
    return;
  }
  if (hasSimulatedCandidate_) return;
  hasSimulatedCandidate_ = true;
  if (plan.endFrame == 0) plan.endFrame = state_.frame + kMaxCandidates + FramesToLookAhead();
  if (plan.candidatesTried < kMaxCandidates && SimulateNextCandidate(index)) return;
  const auto slot = std::ranges::find(player.hand, plan.card, &Card::id) - player.hand.begin();
  const std::int64_t previousEnergy = player.energy;
  if (plan.card != 0) Deploy(index, static_cast<int>(slot), plan.position);
  const std::int64_t spent = previousEnergy - player.energy;
  plan = {};
  plan.framesLeft = std::max(static_cast<std::int32_t>(FramesToThink(player) * spent / kUsualCost), kMinPauseFrames);
}

// Returns by how many additional frames to shorten the pause between cards in this frame. Single attackers can wait,
// but a crowd near a base needs a quick response. In overtime there is no hurry: the first tower decides, and nobody
// wins by defending.
std::int64_t Turn::SkippedPauseFrames(int index) const {
  constexpr std::int64_t kHarmlessHealth = 200;  // points of health
  const std::optional<Threat> threat = state_.phase == kCP_Overtime ? std::nullopt : FindThreat(index);
  return threat ? SquareOf(threat->health / kHealthPoint) / SquareOf(kHarmlessHealth) : 0;
}

// Looks less far ahead if there are many entities, because they take longer to simulate.
std::int32_t Turn::FramesToLookAhead() const {
  constexpr std::size_t kMaxWork = 7000;  // frames times entities
  return std::min(settings_.lookaheadFrames, static_cast<std::int32_t>(kMaxWork / (state_.entities.size() + 1)));
}

// Simulates the next candidate. Returns false if there is none left.
bool Turn::SimulateNextCandidate(int index) {
  const Player& player = state_.players[index];
  Plan& plan = state_.players[index].plan;
  std::int32_t cardsDealt = 0;
  for (const Player& each : state_.players) cardsDealt += each.cardsDealt;
  if (plan.cardsDealt != cardsDealt) {
    plan.cardsDealt = cardsDealt;
    plan.resultOfWaiting = LookAhead(index, {}, plan.endFrame);
    return true;
  }
  const std::vector<Candidate> candidates = FindCandidates(index);
  if (plan.candidatesTried >= std::ssize(candidates)) return false;
  const Candidate& candidate = candidates[plan.candidatesTried++];
  const std::int64_t gain = LookAhead(index, candidate, plan.endFrame) - plan.resultOfWaiting;
  if (gain <= plan.gain) return true;
  plan.gain = gain;
  plan.card = player.hand[candidate.slot].id;
  plan.position = candidate.position;
  return true;
}

// Returns where the player could play each affordable card: in the way of attackers, behind the player's own troops,
// and toward each enemy building. Powers are aimed at enemies.
std::vector<Turn::Candidate> Turn::FindCandidates(int index) const {
  constexpr std::int32_t kMinSpacing = 5 * kMeter, kDefendedDistance = 8 * kMeter, kDistanceInFront = 5 * kMeter,
                         kDistanceBehind = 3 * kMeter;
  const Player& player = state_.players[index];
  const std::int32_t forward = ForwardOf(player.side);
  std::vector<Point> positions, targets;
  const auto add = [](std::vector<Point>& to, Point point) {
    const auto isNear = [point](Point other) { return DistanceSquared(point, other) < SquareOf(kMinSpacing); };
    if (std::ranges::none_of(to, isNear)) to.push_back(point);
  };
  const auto addInFront = [&](Point point, std::int32_t distance) {
    const std::int32_t x = point.x - forward * distance;
    add(positions, {forward > 0 ? std::min(x, player.battleLine) : std::max(x, player.battleLine), point.z});
  };
  for (const Entity& entity : state_.entities) {
    if (!entity.IsAlive() || KindOf(entity).speed == 0 || !state_.AreEnemies(index, entity.player)) continue;
    add(targets, entity.position);
    if ((entity.position.x - player.battleLine) * forward < kDefendedDistance)
      addInFront(entity.position, kDistanceInFront);
  }
  for (const Entity& entity : state_.entities) {
    if (!entity.IsAlive() || entity.persistentId == 0 || !state_.AreEnemies(index, entity.player)) continue;
    add(targets, entity.position);
    add(positions, {player.battleLine - forward * kDistanceBehind, entity.position.z});
  }
  for (const Entity& entity : state_.entities) {
    const bool isOwn = entity.IsAlive() && KindOf(entity).speed > 0 && state_.AreFriends(index, entity.player);
    if (isOwn) addInFront(entity.position, kDistanceBehind);
  }

  std::vector<Candidate> candidates;
  for (std::size_t i = 0; i < std::max(positions.size(), targets.size()); ++i) {
    for (std::size_t slot = 0; slot < player.hand.size(); ++slot) {
      const KindIndex card = player.hand[slot].kind;
      const Kind& kind = rules_.At(card);
      const bool isDuplicate = std::ranges::find(player.hand, card.value, [](const Card& each) {
                                 return each.kind.value;
                               }) < player.hand.begin() + static_cast<std::ptrdiff_t>(slot);
      const std::vector<Point>& candidatePositions = kind.isPower ? targets : positions;
      if (isDuplicate || i >= candidatePositions.size() || (state_.usesEnergy && kind.cost > player.energy)) continue;
      candidates.push_back({static_cast<int>(slot), map_.Clamp(candidatePositions[i])});
    }
  }
  return candidates;
}

// Returns the player's advantage in `frame` if this candidate is played, and nobody plays another card.
std::int64_t Turn::LookAhead(int index, const Candidate& candidate, std::int32_t frame) {
  const std::uint64_t layoutHash = map_.LayoutHash();
  State next = state_;
  for (Player& player : next.players) player.isPaused = 1;
  StepEvents stepEvents;
  Turn turn(rules_, settings_, map_, next, stepEvents);
  if (candidate.slot >= 0) turn.Deploy(index, candidate.slot, candidate.position);
  while (next.frame < frame && next.victory == kVS_None) {
    turn.hits_.clear();
    turn.spawnRequests_.clear();
    stepEvents.events.clear();
    stepEvents.destroyed.clear();
    turn.Play({});
  }
  if (map_.LayoutHash() != layoutHash) MapBuildings();
  return turn.AdvantageOf(index);
}

// Returns the value of everything that the player's side has, minus the enemies' value, in 1/100 energy.
std::int64_t Turn::AdvantageOf(int index) const {
  constexpr std::int64_t kUnspentEnergy = 90, kTower = 1000, kMain = 2000, kStar = 1000, kVictory = 100'000;
  std::int64_t advantage = 0;
  const auto count = [&](int player, std::int64_t worth) {
    if (state_.AreEnemies(index, player)) {
      advantage -= worth;
    } else if (state_.AreFriends(index, player)) {
      advantage += worth;
    }
  };
  for (const Entity& entity : state_.entities) {
    if (!entity.IsAlive() || entity.maxHealth == 0 || entity.parent != 0) continue;
    const Kind& kind = KindOf(entity);
    const bool isOfBase = entity.persistentId != 0;
    std::int64_t fullWorth = kind.isMain ? kMain : kTower;
    if (!isOfBase) fullWorth = kind.cost * 100 / kEnergyUnit / kind.squadSize;
    count(entity.player, fullWorth * entity.health / entity.maxHealth + (isOfBase ? kStar : 0));
  }
  for (int player = 0; player < std::ssize(state_.players); ++player) {
    count(player, state_.players[player].energy * kUnspentEnergy / kEnergyUnit);
  }
  if (state_.victory == kVS_PlayerWon) count(state_.winner, kVictory);
  return advantage;
}

}  // namespace Simulation
