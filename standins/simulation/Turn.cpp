/*
 * Advances a battle by one frame: it runs the commands that are due, pays for and places cards,
 * creates entities, counts phases and energy, and decides who wins. Turn::Play fixes the order of
 * these steps, and they all change the same state, so moving a step changes results. Deployed
 * cards and timed spawns both end in Turn::Spawn, which appends to the entity list with rising
 * ids; State::Find relies on that order. The map holds the footprints of ground buildings and must
 * be kept in line with the entities. Once a victory is set, deploying and timed spawning stop, and
 * the next frame enters the summary.
 */
#include "standins/simulation/Turn.h"

#include <algorithm>
#include <limits>

#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/LevelGrowth.h"

namespace Simulation {

using namespace SimBridge;

// ---- The state

Entity* State::Find(std::uint64_t id) {
  // 0 stands for no entity; Spawn increases `lastId` before using it, so it does not hand out 0 in
  // a battle that counts up from 0.
  if (id == 0) return nullptr;
  // A binary search, which needs the entities sorted by id. The returned pointer is valid only
  // until the list grows or shrinks.
  const auto found = std::ranges::lower_bound(entities, id, {}, &Entity::id);
  return found != entities.end() && found->id == id ? &*found : nullptr;
}

std::int32_t State::CountUnitsIn(std::uint64_t cover) const {
  // Dead entities can still be in the list, and must not take up room in a cover.
  const auto isInCover = [cover](const Entity& entity) { return entity.cover == cover && entity.IsAlive(); };
  return static_cast<std::int32_t>(std::ranges::count_if(entities, isInCover));
}

// Each call advances the state, so machines stay equal only if they make the same calls in the
// same order.
std::uint32_t State::Random(std::uint32_t bound) {
  // PCG: a linear congruential generator, whose output is scrambled.
  random = random * 6364136223846793005u + 1442695040888963407u;
  const auto mixed = static_cast<std::uint32_t>((random >> 18 ^ random) >> 27);
  const auto rotation = static_cast<std::uint32_t>(random >> 59);
  // Rotates right. The mask is for a rotation of 0, where a shift by 32 would be undefined.
  const std::uint32_t number = mixed >> rotation | mixed << ((32 - rotation) & 31);
  // Scales the number to the range by taking the upper half of a 64-bit product. With a bound of
  // 6, the number 2^31 gives 3. A bound of 0 gives 0.
  return static_cast<std::uint32_t>(std::uint64_t{number} * bound >> 32);
}

bool State::AreEnemies(std::int32_t player, std::int32_t other) const {
  const std::int32_t side = players[player].side;
  const std::int32_t otherSide = players[other].side;
  // Players on a side from `Side_NUM` upwards are nobody's enemies, although AreFriends still
  // holds among those with the same side. Neither method checks its indices.
  return side != otherSide && side < Side_NUM && otherSide < Side_NUM;
}

bool State::AreFriends(std::int32_t player, std::int32_t other) const {
  return players[player].side == players[other].side;
}

// ---- Positions of cards

bool DeployRules::IsOpen(eCombatPhase phase) { return phase >= kCP_Combat1 && phase <= kCP_Overtime; }

std::optional<Point> DeployRules::FindPosition(const Map& map, const Kind& kind, int player, std::int32_t battleLine,
                                               Point wanted) {
  constexpr std::int32_t kAnywhere = 1000 * kMeter;
  const Point inside = map.Clamp(wanted);
  if (kind.isPower) return inside;
  // Players with even numbers may deploy at x up to the battle line, odd ones from the line
  // upwards. Powers have returned above, so the line does not restrict them.
  const bool isEven = player % 2 == 0;
  return map.NearestFreePosition(inside, kind.isAir, kAnywhere,
                                 isEven ? std::numeric_limits<std::int32_t>::min() : battleLine,
                                 isEven ? battleLine : std::numeric_limits<std::int32_t>::max());
}

// Returns where a member of a squad stands. Squads stand in rows of four, the first row in front. In each row, every
// second unit stands a step behind, so that all units are visible from the side.
Point DeployRules::PositionInSquad(const Map& map, const Rules& rules, const Kind& kind, int side, Point center,
                                   int member) {
  constexpr int kRowSize = 4;
  const int row = member / kRowSize;
  const int unitsInRow = std::min(kind.squadSize - row * kRowSize, kRowSize);
  const std::int32_t forward = ForwardOf(side), distance = rules.formationDistance;
  // With a distance of 100, a squad of six that attacks along positive x has its first row at z
  // offsets -150, -50, 50 and 150, with x offsets 0, -100, 0 and -100. The two units of the second
  // row stand at z -50 and 50, with x -200 and -300. Rows that are not full are centred too.
  const Point position = {center.x - forward * (2 * row + member % 2) * distance,
                          center.z + (2 * (member % kRowSize) - (unitsInRow - 1)) * (distance / 2)};
  // A member whose place is blocked stands at the centre instead, so several units can start on
  // the same point.
  return kind.isPower || map.CanStand(position, kind.isAir) ? position : center;
}

// ---- The order of a step

void Turn::Play(std::span<const Command> due) {
  ++state_.frame;
  // Comes before the commands, because Deploy depends on the phase. A victory from the previous
  // frame becomes the summary here.
  AdvanceClock();
  for (const Command& command : due) Execute(command);
  // Also tries the cards that were delayed a moment ago by the commands of this frame. It runs
  // before AddEnergy, so energy gained in this frame helps only from the next one.
  RetryDeploys();
  AddEnergy();
  PlayComputers();
  SpawnDueGroups();
  // The loop holds a reference into the vector, so Act must not add or remove entities.
  for (Entity& entity : state_.entities) Act(entity);
  SeparateUnits();
  ApplyHits();
  for (Entity& entity : state_.entities) ApplyEffects(entity);
  RemoveDead();
  DecideOutcome();
}

Player* Turn::PlayerAt(std::int32_t index) {
  return index >= 0 && index < std::ssize(state_.players) ? &state_.players[index] : nullptr;
}

void Turn::AddEvent(eSimEventTypes type, std::uint64_t entity0, std::uint64_t entity1, std::int32_t number,
                    float radius) {
  stepEvents_.events.push_back({entity0, entity1, type, number, 0, radius});
}

// ---- Commands

void Turn::Execute(const Command& command) {
  constexpr std::int32_t kMaxDelay = kFramesPerSecond;
  Player* player = PlayerAt(command.player);
  if (!player) return;
  const Point position = {command.x, command.z};
  const auto value = std::int64_t{command.value};
  switch (command.kind) {
    case Command::Kind::ReplacePlayer:
      player->type = command.value;
      if (command.value == static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN)) player->wasEverHuman = 1;
      break;
    case Command::Kind::Deploy:
      // Only a lack of energy or room is worth waiting for; a refused card is dropped.
      if (Deploy(command.player, command.slot, position) == DeployResult::NotYet) {
        state_.delayed.push_back({command, kMaxDelay});
      }
      break;
    case Command::Kind::DebugDeploy:
      // Costs no energy and ignores the phase and the hand. Unknown units and positions outside
      // the map do nothing.
      if (const std::int32_t kind = rules_.Find(command.unit); kind >= 0 && map_.IsInside(position)) {
        SpawnSquad(rules_.At(kind), command.value, command.player, position);
      }
      break;
    case Command::Kind::SetEnergy:
      // Energy is stored multiplied by the frame rate, because AddEnergy adds the amount per
      // second in every frame without dividing it. The value is scaled here to match.
      player->energy = std::clamp<std::int64_t>(value * kFramesPerSecond, 0, rules_.maxEnergy);
      break;
    case Command::Kind::SetEnergyRate: player->energyRate = command.value; break;
    case Command::Kind::PausePlayer: player->isPaused = command.value; break;
    case Command::Kind::ReplaceCard:
      if (const std::int32_t kind = rules_.Find(command.unit); kind >= 0 && command.slot < std::ssize(player->hand)) {
        // The card gets a new id, so it can be told apart from the one that was in the slot
        // before.
        player->hand[command.slot] = {kind, command.value, 0, ++player->cardsDealt};
      }
      break;
    case Command::Kind::KillBuilding: KillBuilding(command.player); break;
  }
}

// Changes nothing until all checks have passed, so a card that is refused or delayed costs
// nothing. `NotYet` means that the same call may succeed later.
Turn::DeployResult Turn::Deploy(int index, int slot, Point wanted) {
  Player& player = state_.players[index];
  if (!DeployRules::IsOpen(state_.phase) || state_.victory != kVS_None || slot < 0 || slot >= std::ssize(player.hand)) {
    return DeployResult::Refused;
  }
  Card& card = player.hand[slot];
  const Kind& kind = rules_.At(card.kind);
  const auto position = DeployRules::FindPosition(map_, kind, index, player.battleLine, wanted);
  if (!position) return DeployResult::Refused;
  const std::int64_t cost = state_.usesEnergy ? kind.cost : 0;
  // A squad of six fits if there are 164 entities, since 164 + 6 = 170, but not if there are 165.
  const bool hasRoom = state_.entities.size() + static_cast<std::size_t>(kind.squadSize) <= kMaxSpawned;
  if (player.energy < cost || !hasRoom) return DeployResult::NotYet;
  player.energy -= cost;
  SpawnSquad(kind, card.level, index, *position);
  // The played card joins the end of the queue before the front is taken. With B and C waiting,
  // playing A puts B in the hand and leaves C and A. If the queue was empty, the same card comes
  // back with a new id.
  player.queue.push_back(card);
  card = player.queue.front();
  card.id = ++player.cardsDealt;
  player.queue.erase(player.queue.begin());
  return DeployResult::Done;
}

void Turn::SpawnSquad(const Kind& kind, std::int32_t level, int player, Point center) {
  const int side = state_.players[player].side;
  const std::int32_t index = rules_.Find(kind.hash);
  for (int i = 0; i < kind.squadSize; ++i) {
    Spawn({.kind = index,
           .player = player,
           .level = level,
           .position = DeployRules::PositionInSquad(map_, rules_, kind, side, center, i),
           .deployDelay = kind.deployDelay});
  }
}

void Turn::RetryDeploys() {
  for (Delayed& delayed : state_.delayed) {
    const Command& command = delayed.command;
    const DeployResult result = Deploy(command.player, command.slot, {command.x, command.z});
    // Success and refusal both end the waiting; only `NotYet` uses up one of the remaining frames.
    delayed.framesLeft = result == DeployResult::NotYet ? delayed.framesLeft - 1 : 0;
  }
  std::erase_if(state_.delayed, [](const Delayed& delayed) { return delayed.framesLeft <= 0; });
}

// Destroys one of the player's buildings, the main one last.
void Turn::KillBuilding(int player) {
  Entity* victim = nullptr;
  for (const Building& building : state_.players[player].buildings) {
    Entity* entity = state_.Find(building.entity);
    // A later building replaces the choice only while the choice is a main building. For main,
    // tower, wall, the tower is chosen; the main one only if nothing else is alive.
    if (entity && entity->IsAlive() && (!victim || KindOf(*victim).isMain)) victim = entity;
  }
  if (victim) victim->Set(kEF_Kill, /*isOn=*/true);
}

// ---- Spawning

std::int32_t Turn::LevelWithBuffs(const Player& player, const Kind& kind, std::int32_t level) const {
  for (const LevelBuff& buff : player.buffs) {
    // Buffs add up: level 5 with matching buffs of 1 and 2 becomes 8.
    if (rules_.Passes(kind, buff.filter)) level += buff.levels;
  }
  return level;
}

// Returns 0 if the field is full or the kind is negative. Callers can pass the result to
// State::Find, which then returns null.
std::uint64_t Turn::Spawn(const SpawnRequest& request) {
  if (state_.entities.size() >= kMaxSpawned || request.kind < 0) return 0;
  const Kind& kind = rules_.At(request.kind);
  const bool isEnemyBase = request.isLayout && CombatStateConfig::HasEnemyBase(request.player);
  const auto grow = [&](float base, float factor) {
    // Growth counts from level 1, so an entity of level 1 has 0 steps of growth.
    return LevelGrowth::Health(base, request.level - 1, factor, rules_.levelMapping) * kHealthPoint;
  };
  Entity entity;
  entity.id = ++state_.lastId;
  entity.spawner = request.spawner;
  entity.kind = request.kind;
  entity.player = entity.owner = request.player;
  entity.level = request.level;
  entity.persistentId = request.persistentId;
  entity.position = entity.waypoint = request.position;
  entity.faceX = ForwardOf(state_.players[request.player].side) * kOne;
  entity.health = grow(isEnemyBase ? kind.health * settings_.enemyBaseHealth : kind.health, settings_.healthPerLevel);
  entity.maxHealth = entity.health;
  entity.shield = entity.maxShield = grow(kind.shield, settings_.shieldPerLevel);
  entity.damage = static_cast<std::int64_t>(
      LevelGrowth::Damage(kind.damage, request.level - 1, settings_.damagePerLevel, rules_.levelMapping) *
      kHealthPoint);
  // A positive damage in the request replaces the one calculated from the level.
  if (request.damage > 0) entity.damage = request.damage;
  entity.target = request.target;
  entity.deployFramesLeft = request.deployDelay;
  entity.lifeFramesLeft = kind.lifespan;
  entity.framesUntilSpawn = kind.spawnDelay;
  // Companions appear and cover is chosen when a unit finishes deploying. So units with a companion or cover count as
  // deploying even without a delay.
  entity.Set(kEF_Deploying, request.deployDelay > 0 || kind.companion >= 0 || !kind.coverAttributes.empty());
  entity.Set(kEF_Layout, request.isLayout);
  entity.Set(kEF_StarScorer, kind.scoresStar);
  const std::uint64_t id = entity.id;
  // May move all entities in memory, so references and pointers that callers hold into the list
  // are invalid after any call of Spawn.
  state_.entities.push_back(entity);
  // Remove takes away the footprint with the entity's position and the same radius, so the two
  // must stay equal.
  if (kind.isBuilding && !kind.isAir) map_.AddBuilding(request.position, kind.radius);
  for (std::size_t i = 0; i < kind.children.size(); ++i) {
    // A child copies the whole request except for the kind, including level, position and delay.
    // If the field is full, the child is left out and the parent stays.
    SpawnRequest child = request;
    child.kind = kind.children[i];
    const std::uint64_t childId = Spawn(child);
    if (Entity* childEntity = state_.Find(childId)) {
      childEntity->parent = id;
      childEntity->index = static_cast<std::int32_t>(i);
    }
  }
  return id;
}

void Turn::Remove(std::uint64_t id) {
  // Takes the direct children along. The id must not be 0: entities without a parent have 0 there,
  // and all of them would be removed.
  const auto isRemoved = [id](const Entity& entity) { return entity.id == id || entity.parent == id; };
  for (const Entity& entity : state_.entities) {
    const Kind& kind = KindOf(entity);
    // Footprints are removed before the entities are erased, because their positions and kinds are
    // needed here.
    if (isRemoved(entity) && kind.isBuilding && !kind.isAir) map_.RemoveBuilding(entity.position, kind.radius);
  }
  std::erase_if(state_.entities, isRemoved);
}

// Builds the footprints anew from the entities alone, for when the map may no longer match them.
// Dead buildings do not block the ground.
void Turn::MapBuildings() {
  map_.ClearBuildings();
  for (const Entity& entity : state_.entities) {
    const Kind& kind = KindOf(entity);
    if (entity.IsAlive() && kind.isBuilding && !kind.isAir) map_.AddBuilding(entity.position, kind.radius);
  }
}

// Returns where entities spawned by `parent` appear.
Point Turn::SpawnOrigin(const Entity& parent) const {
  const Kind& kind = KindOf(parent);
  const std::int32_t ahead = parent.player % 2 == 0 ? 1 : -1;
  const Point origin = kind.isSpawnOffsetInWorld ? Point{} : parent.position;
  return {origin.x + ahead * kind.spawnOffsetX, origin.z + ahead * kind.spawnOffsetZ};
}

void Turn::SpawnDueGroups() {
  if (!DeployRules::IsOpen(state_.phase) || state_.victory != kVS_None) return;
  // Uses an index because Spawn can move the vector. The size is read again each time, so entities
  // spawned in this pass are visited too.
  for (std::size_t i = 0; i < state_.entities.size(); ++i) {
    Entity& entity = state_.entities[i];
    const Kind& kind = KindOf(entity);
    if (kind.spawnGroups.empty() || !entity.IsAlive() || entity.deployFramesLeft > 0) continue;
    // Without a delay, each group appears once, one per frame. With a delay, the groups repeat:
    // for three groups, a counter of 4 selects group 1.
    const bool isOver = kind.spawnDelay == 0 && entity.nextSpawnGroup >= std::ssize(kind.spawnGroups);
    if (isOver || --entity.framesUntilSpawn > 0) continue;
    const Kind::SpawnGroup& group =
        kind.spawnGroups[static_cast<std::size_t>(entity.nextSpawnGroup) % kind.spawnGroups.size()];
    const Kind& spawnedKind = rules_.At(group.kind);
    // The counters must change before the first Spawn, after which `entity` may refer to freed
    // memory.
    ++entity.nextSpawnGroup;
    entity.framesUntilSpawn = kind.spawnDelay;
    const Entity parent = entity;  // a copy, because spawning can move the original in memory
    if (spawnedKind.isPower) {
      const std::uint64_t power = Spawn({.kind = group.kind,
                                         .player = parent.player,
                                         .level = parent.level + group.levels,
                                         .position = SpawnOrigin(parent),
                                         .spawner = parent.id});
      // Spawn sets the waypoint to the starting position, so it is changed afterwards: the power
      // starts at the spawn origin and has the spawner's position as its waypoint.
      if (Entity* powerEntity = state_.Find(power)) powerEntity->waypoint = parent.position;
      continue;
    }
    const int side = state_.players[parent.player].side;
    // If no free position lies within 8 metres, the squad appears at the parent itself.
    const Point center =
        map_.NearestFreePosition(SpawnOrigin(parent), spawnedKind.isAir, 8 * kMeter).value_or(parent.position);
    for (int member = 0; member < group.count; ++member) {
      Spawn({.kind = group.kind,
             .player = parent.player,
             .level = parent.level + group.levels,
             .position = DeployRules::PositionInSquad(map_, rules_, spawnedKind, side, center, member),
             .spawner = parent.id,
             .deployDelay = spawnedKind.deployDelay});
    }
  }
}

// ---- Phases and energy

eCombatPhase Turn::NextPhase() const {
  // Skips phases whose length is 0 in the settings, and stops at the summary at the latest. Phases
  // before `kCP_WaitingStart` count as that one.
  int next = std::max<int>(state_.phase, kCP_WaitingStart) + 1;
  while (next < kCP_Summary && settings_.phaseFrames[next] == 0) ++next;
  return static_cast<eCombatPhase>(next);
}

void Turn::AdvanceClock() {
  if (state_.victory != kVS_None) {
    state_.phase = kCP_Summary;
    state_.phaseFramesLeft = 0;
  } else if (state_.phase == kCP_Uninitialized) {
    state_.phase = NextPhase();
    state_.phaseFramesLeft = settings_.phaseFrames[state_.phase];
  } else if (state_.phaseFramesLeft > 0) {
    --state_.phaseFramesLeft;
  }
}

void Turn::AddEnergy() {
  for (Player& player : state_.players) {
    // A rate of `kOne` leaves the amount unchanged and half of it halves the amount. Fractions are
    // cut off in every frame and not carried over.
    const std::int64_t added = std::int64_t{settings_.energyPerSecond[state_.phase]} * player.energyRate / kOne;
    player.energy = std::clamp<std::int64_t>(player.energy + added, 0, rules_.maxEnergy);
  }
}

// ---- Outcome

std::int32_t Turn::StarsOf(int side) const {
  std::int32_t stars = 0;
  for (const Player& player : state_.players) {
    // Players of a side share their best result, not the sum: 2 and 3 stars give 3.
    if (player.side == side) stars = std::max(stars, player.stars);
  }
  return stars;
}

bool Turn::IsBaseDown(int side) const {
  return std::ranges::any_of(state_.players, [&](const Player& player) {
    return player.side == side && std::ranges::any_of(player.buildings, [&](const Building& building) {
             const Entity* entity = state_.Find(building.entity);
             // A main building that is no longer in the list has been destroyed and removed. An id
             // of 0 means that it was already destroyed before the battle, which must not decide
             // this one.
             return rules_.At(building.kind).isMain && building.entity != 0 && (!entity || !entity->IsAlive());
           });
  });
}

void Turn::DecideOutcome() {
  if (state_.victory != kVS_None) return;
  const bool isDown0 = IsBaseDown(Side_0);
  const bool isDown1 = IsBaseDown(Side_1);
  // Tested first, so that two bases falling in the same frame give a tie and neither side gains
  // from the order of the checks.
  if (isDown0 && isDown1) return EndBattle(-1);
  if (isDown0) return EndBattle(Side_1);
  if (isDown1) return EndBattle(Side_0);
  const std::int32_t lead = StarsOf(Side_0) - StarsOf(Side_1);
  int leader = -1;  // the side with more stars; -1: none
  if (lead > 0) leader = Side_0;
  if (lead < 0) leader = Side_1;
  // In overtime, the first lead in stars ends the battle without waiting for the clock.
  if (state_.phase == kCP_Overtime && leader >= 0) return EndBattle(leader);
  if (state_.phaseFramesLeft > 0) return;
  const eCombatPhase next = NextPhase();
  // Overtime starts only if the stars are equal; a leader wins here instead. If the summary is
  // next and nobody leads, -1 makes it a tie.
  if (next >= kCP_Overtime && (leader >= 0 || next == kCP_Summary)) return EndBattle(leader);
  state_.phase = next;
  state_.phaseFramesLeft = settings_.phaseFrames[next];
}

void Turn::EndBattle(int winningSide) {
  const auto winner = std::ranges::find(state_.players, winningSide, &Player::side);
  state_.victory = winningSide < 0 ? kVS_PlayersTied : kVS_PlayerWon;
  // The winner is the index of the first player on the winning side, not the number of the side.
  // In a tie, the search result is not used.
  state_.winner = winningSide < 0 ? -1 : static_cast<std::int32_t>(winner - state_.players.begin());
  AddEvent(kSET_VictoryChanged, 0, 0, state_.victory);
}

}  // namespace Simulation
