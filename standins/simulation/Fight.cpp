// How entities choose targets, attack and die.

#include <algorithm>

#include "standins/simulation/Turn.h"

namespace Simulation {

using namespace SimBridge;

constexpr std::int32_t kFramesBetweenSearches = 5;
constexpr std::int32_t kNoticeDistance = 6 * kMeter;  // distance at which sneaky units are noticed

template <class... Flags>
constexpr std::int32_t Bits(Flags... flags) {
  // Flags are bit numbers, not masks: Bits(0, 3) gives 1 | 8 = 9.
  return ((std::int32_t{1} << flags) | ...);
}
// Cleared at the start of each frame, and set again where they still hold.
constexpr std::int32_t kPerFrameFlags = Bits(kEF_Moving, kEF_Damaged, kEF_UnderAttack, kEF_HasTarget, kEF_Aiming,
                                             kEF_Hidden, kEF_Gliding, kEF_TurningLeft, kEF_TurningRight);
constexpr std::int32_t kEffectFlags =
    Bits(kEF_Burning, kEF_Poisoned, kEF_Slowed, kEF_Stun, kEF_Marked, kEF_ForcedMove, kEF_Converted);

// Runs one frame of an entity. The order matters: each early return marks a condition that keeps
// the entity from all that follows, from death and the end of the battle through deploying, flight
// and stun to walking into cover.
void Turn::Act(Entity& entity) {
  entity.flags &= ~kPerFrameFlags;
  if (!entity.IsAlive()) return;
  const Kind& kind = KindOf(entity);
  entity.Set(kEF_HasVacancy, kind.capacity > 0 && state_.CountUnitsIn(entity.id) < kind.capacity);
  if (state_.victory != kVS_None) {  // the battle is over
    entity.flags &= ~Bits(kEF_Firing, kEF_Attacking, kEF_Charging);
    entity.attackState = kEAS_None;
    // A negative winner means that nobody won, so nobody cheers.
    entity.Set(kEF_Cheering,
               !kind.isBuilding && state_.winner >= 0 && !state_.AreEnemies(entity.player, state_.winner));
    return;
  }
  // The frame in which the count reaches 0 goes on: with 3 frames left, two frames end here and
  // the third finishes deploying and may already act.
  if (entity.deployFramesLeft > 0 && --entity.deployFramesLeft > 0) return;
  if (entity.Is(kEF_Deploying)) FinishDeploying(entity);
  if (kind.flightSpeed > 0 && !Fly(entity)) return;
  if (kind.isPower) return UpdatePower(entity);
  if (kind.IsMissile()) {
    // The damage was fixed when the missile was launched, so it does not depend on whether the
    // shooter is still alive. The missile itself is recorded as the attacker.
    hits_.push_back({.attacker = entity.id,
                     .target = entity.target,
                     .kind = entity.kind,
                     .player = entity.player,
                     .position = entity.position,
                     .damage = entity.damage});
    return entity.Set(kEF_Kill, /*isOn=*/true);
  }
  // Returning here also freezes the lifetime and the attack timer below until the effect is over.
  if (entity.Is(kEF_Stun) || entity.Is(kEF_ForcedMove)) return;
  // A lifetime of 0 at the start means unlimited, since only positive counts run down.
  if (entity.lifeFramesLeft > 0 && --entity.lifeFramesLeft == 0) entity.Set(kEF_Kill, /*isOn=*/true);
  if (entity.cover != 0 && GoToCover(entity)) return;

  const Entity* target = ChooseTarget(entity);
  entity.target = target ? target->id : 0;
  entity.Set(kEF_HasTarget, target != nullptr);
  // Measured before attacking and moving, so the decisions below share one answer for this frame.
  const bool isInRange = target && IsInRange(entity, *target);
  // An unsheltered unit skips this. The call can end the stay in cover, which is why IsSheltered
  // is asked again before moving.
  if (entity.IsSheltered()) WaitInCover(entity, isInRange);
  Attack(entity, target);
  // Read after Attack, so a unit that has just begun an attack stands still, while one that is
  // cooling down may follow its target.
  const bool isFree = entity.attackState == kEAS_None || entity.attackState == kEAS_Cooldown;
  if (target && isFree && kind.speed > 0 && !isInRange && !entity.IsSheltered()) MoveToward(entity, *target);
  entity.Set(kEF_Attacking, entity.attackState != kEAS_None && !entity.Is(kEF_Moving));
  const bool isReady = isFree || entity.attackState == kEAS_PreFire;
  entity.Set(kEF_Aiming, isInRange && isReady && kind.aims);
  // CanAimAt reads this flag, so a sneaky unit can't be chosen as a target while it stays
  // unnoticed and does not attack.
  entity.Set(kEF_Hidden, kind.sneaks && entity.attackState == kEAS_None && !IsNoticed(entity));
}

// Whether an enemy that can fight is near enough to see a sneaky unit.
bool Turn::IsNoticed(const Entity& entity) const {
  return std::ranges::any_of(state_.entities, [&](const Entity& other) {
    const Kind& kind = KindOf(other);
    return DistanceSquared(entity.position, other.position) <= SquareOf(kNoticeDistance) && other.IsAlive() &&
           kind.range > 0 && !kind.isPower && kind.flightSpeed == 0 && state_.AreEnemies(entity.player, other.player);
  });
}

void Turn::FinishDeploying(Entity& entity) {
  const Kind& kind = KindOf(entity);
  entity.Set(kEF_Deploying, /*isOn=*/false);
  ChooseCover(entity);
  // A negative kind means that there is no companion.
  if (kind.companion < 0) return;
  // Queued, because the list of entities must not grow while they are being visited. RemoveDead
  // spawns all requests at the end.
  spawnRequests_.push_back({.kind = kind.companion,
                            .player = entity.player,
                            .level = entity.level,
                            .position = entity.position,
                            .spawner = entity.id});
}

// Powers hit an area around them, once or repeatedly, and can't be attacked. A power without damage only marks the
// position that another power will hit.
void Turn::UpdatePower(Entity& power) {
  const Kind& kind = KindOf(power);
  // There is no return here, so a power can still strike in its last frame.
  if (--power.lifeFramesLeft <= 0) power.Set(kEF_Kill, /*isOn=*/true);
  if (power.damage == 0) return;
  // A power strikes at once in its first frame; after that its state stays at kEAS_PostBurst and
  // only the timer decides.
  const bool isNew = power.attackState == kEAS_None;
  if (isNew) AddEvent(kSET_ScaleEntity, power.id, 0, 0, static_cast<float>(kind.areaLength) / kOne);
  power.Set(kEF_Firing, /*isOn=*/false);
  if (isNew || --power.attackFramesLeft <= 0) {
    // The power is its own target, so the area is centred on it.
    Strike(power, power, power.damage);
    power.attackState = kEAS_PostBurst;
    // One full attack cycle of the kind. With 2 frames before firing, 4 shots of 3 + 1 frames, 2
    // after firing and a cooldown of 10, it strikes every 2 + 16 + 2 + 10 = 30 frames.
    power.attackFramesLeft =
        kind.preFire + (kind.preBurst + kind.postBurst) * kind.shots + kind.postFire + kind.cooldown;
    power.Set(kEF_Firing, /*isOn=*/true);
  }
}

// ---- Targets

bool Turn::IsInRange(const Entity& entity, const Entity& target, std::int32_t slack) const {
  const Kind& kind = KindOf(entity);
  const std::int64_t distance = DistanceSquared(entity.position, target.position);
  // The far limit runs from edge to edge, the near one from centre to centre. A range of 5 m with
  // radii of 1 m and 2 m reaches centres up to 8 m apart. The slack widens only the far limit.
  return distance <= SquareOf(std::int64_t{kind.range} + kind.radius + KindOf(target).radius + slack) &&
         distance >= SquareOf(kind.minRange);
}

// Whether `other` is an enemy that can be attacked, unlike hidden units, units in cover, and empty covers.
bool Turn::CanAimAt(const Entity& entity, const Entity& other) const {
  const Kind& kind = KindOf(other);
  return state_.AreEnemies(entity.player, other.player) && other.IsAlive() && other.parent == 0 && kind.isTarget &&
         !other.IsSheltered() && !other.Is(kEF_Hidden) && (kind.capacity == 0 || state_.CountUnitsIn(other.id) > 0);
}

// Returns the previous target if possible; otherwise the nearest enemy in sight; if there is none, the nearest enemy
// building to march to.
Entity* Turn::ChooseTarget(Entity& entity) {
  const Kind& kind = KindOf(entity);
  const bool isStationary = kind.speed == 0 || entity.IsSheltered();
  Entity* previous = state_.Find(entity.target);
  // A unit that can't walk drops a target that leaves its range, while a walking unit keeps it and
  // follows.
  if (previous && (!CanAimAt(entity, *previous) || (isStationary && !IsInRange(entity, *previous)))) previous = nullptr;
  const bool isBusy = entity.attackState != kEAS_None && entity.attackState != kEAS_Cooldown;
  // Spreads the searches over five frames by id. Id 7 has remainder 2 and searches in frames 3, 8
  // and 13, because 2 + 3 is divisible by 5.
  const bool isTimeToSearch =
      (static_cast<std::int32_t>(entity.id % kFramesBetweenSearches) + state_.frame) % kFramesBetweenSearches == 0;
  // So a target is given up for a nearer one only by a unit that walks toward it, is not
  // attacking, and has its turn to search.
  if (previous && (isBusy || !isTimeToSearch || IsInRange(entity, *previous))) return previous;
  // A walking unit without a target searches at once instead of waiting for its turn, so it does
  // not stop on its march.
  if (!previous && (isBusy || (isStationary && !isTimeToSearch))) return nullptr;

  Entity *nearest = nullptr, *building = nullptr;
  std::int64_t shortest = 0, shortestToBuilding = 0;
  for (Entity& other : state_.entities) {
    if (!CanAimAt(entity, other)) continue;
    const Kind& otherKind = KindOf(other);
    const std::int64_t distance = DistanceSquared(entity.position, other.position);
    // Noted before the check of sight below, because units march to buildings that they can't see
    // yet.
    if (otherKind.isBuilding && (!building || distance < shortestToBuilding)) {
      building = &other;
      shortestToBuilding = distance;
    }
    // At equal distance the earlier entity stays chosen, which keeps the result the same for the
    // same order of entities.
    if ((nearest && distance >= shortest) || !rules_.CanHit(kind, otherKind)) continue;
    if (distance > SquareOf(std::int64_t{kind.sight} + kind.radius + otherKind.radius)) continue;
    if (isStationary && !IsInRange(entity, other)) continue;
    nearest = &other;
    shortest = distance;
  }
  // Without an enemy in range, a unit that can't walk gets no target at all, since it could not
  // march to the building.
  return nearest || isStationary ? nearest : building;
}

// ---- Attacks

// Changes the state of an attack. States without a duration are skipped.
void Turn::EnterAttackState(Entity& entity, eEntityAttackStates state) {
  const Kind& kind = KindOf(entity);
  if (state == kEAS_PreFire && kind.preFire == 0) state = kEAS_PreBurst;
  // Must come before the check of the cooldown, so that an attack with neither phase passes
  // through both checks and ends at kEAS_None.
  if (state == kEAS_PostFire && kind.postFire == 0) state = kEAS_Cooldown;
  if (state == kEAS_Cooldown && kind.cooldown == 0) state = kEAS_None;
  entity.attackState = state;
  std::int64_t duration = 0;
  switch (state) {
    case kEAS_PreFire: duration = kind.preFire; break;
    case kEAS_PreBurst: duration = kind.preBurst; break;
    case kEAS_PostBurst: duration = kind.postBurst; break;
    case kEAS_PostFire: duration = kind.postFire; break;
    case kEAS_Cooldown: duration = kind.cooldown; break;
    case kEAS_ChargeAttack: duration = kind.preCharge; break;
    default: break;
  }
  // Speeds are fixed-point numbers in which kOne is normal: at half speed, 10 frames become 20.
  // The minimum of 1 lets the countdown in Attack reach 0 in the next frame.
  entity.attackFramesLeft = static_cast<std::int32_t>(std::max(duration * kOne / entity.weaponSpeed, std::int64_t{1}));
  entity.Set(kEF_Firing, state == kEAS_PreBurst);  // the shot is on its way
}

// Moves the attack on by at most one state per frame, and may start a new one. The usual course is
// pre-fire, then pre-burst, the strike and post-burst for each shot, then post-fire and cooldown.
// A charge replaces everything before post-fire.
void Turn::Attack(Entity& entity, const Entity* target) {
  constexpr std::int32_t kSlack = kMeter;  // a target that steps back this far while being aimed at is still hit
  const Kind& kind = KindOf(entity);
  // Face is called only if the target is in range, so units do not turn toward distant targets
  // here. An attack can't start until it returns true.
  const bool isReady = target && IsInRange(entity, *target) &&
                       Face(entity, std::int64_t{target->position.x} - entity.position.x,
                            std::int64_t{target->position.z} - entity.position.z);
  if (entity.attackState != kEAS_None) {
    // Only aiming can be broken off. Once a shot is on its way, the states run their course even
    // if the target leaves.
    if (entity.attackState == kEAS_PreFire && (!target || !IsInRange(entity, *target, kSlack))) {
      EnterAttackState(entity, kEAS_None);
    } else if (--entity.attackFramesLeft > 0) {
      // The charge is one long state, so its last frames stand in for the pre-burst and show the
      // shot.
      const bool isAboutToHit = entity.attackState == kEAS_ChargeAttack && entity.attackFramesLeft <= kind.preBurst;
      if (isAboutToHit) entity.Set(kEF_Firing, /*isOn=*/true);
      return;
    } else if (entity.attackState == kEAS_PreFire) {
      EnterAttackState(entity, kEAS_PreBurst);
    } else if (entity.attackState == kEAS_PreBurst) {
      // If the target was lost meanwhile, the shot is wasted but still counts.
      if (target) Strike(entity, *target, entity.damage);
      EnterAttackState(entity, kEAS_PostBurst);
    } else if (entity.attackState == kEAS_ChargeAttack) {
      // The factor is a fixed-point number: twice kOne doubles the damage. Multiplying first
      // avoids losing the fraction.
      if (target) Strike(entity, *target, entity.damage * kind.chargeFactor / kOne);
      entity.Set(kEF_Charging, /*isOn=*/false);
      EnterAttackState(entity, kEAS_PostFire);
      // Added after the change of state, which sets the timer anew and would overwrite it.
      entity.attackFramesLeft += kind.postCharge;
    } else if (entity.attackState == kEAS_PostBurst) {
      // With 3 shots the count goes to 2 and 1, each leading to another shot, and then to 0, which
      // ends the attack. Losing the target ends it early.
      EnterAttackState(entity, --entity.shotsLeft > 0 && target ? kEAS_PreBurst : kEAS_PostFire);
    } else {
      EnterAttackState(entity, entity.attackState == kEAS_PostFire ? kEAS_Cooldown : kEAS_None);
    }
  }
  // Not an else branch: an attack that has just ended can be followed by the next one in the same
  // frame.
  if (entity.attackState != kEAS_None || !isReady || entity.damage == 0 || kind.range == 0) return;
  // Needed because the building that ChooseTarget returns for marching was not checked with
  // CanHit.
  if (!rules_.CanHit(kind, KindOf(*target))) return;
  entity.shotsLeft = kind.shots;
  EnterAttackState(entity, entity.Is(kEF_Charging) ? kEAS_ChargeAttack : kEAS_PreFire);
}

// Hits the target, or launches a missile at it.
void Turn::Strike(const Entity& entity, const Entity& target, std::int64_t damage) {
  // The launched missile carries the damage given here and causes its own hit when it arrives, so
  // no hit is recorded now.
  if (const std::int32_t missile = KindOf(entity).missile; missile >= 0) {
    spawnRequests_.push_back({.kind = missile,
                              .player = entity.player,
                              .level = entity.level,
                              .position = entity.position,
                              .spawner = entity.id,
                              .target = target.id,
                              .damage = damage});
    return;
  }
  // The position is that of the target now, so a later move does not shift the area of the hit.
  hits_.push_back({.attacker = entity.id,
                   .target = target.id,
                   .kind = entity.kind,
                   .player = entity.player,
                   .position = target.position,
                   .damage = damage});
}

// Applies all hits of a frame together, so that the order of entities does not matter.
void Turn::ApplyHits() {
  constexpr std::size_t kMaxEvents = WylCombatSim::SimEventInfo::MAX_NUM_EVENTS - 1;  // leaves one for the victory
  if (state_.victory != kVS_None) return;
  for (const Hit& hit : hits_) {
    const Kind& attacker = rules_.At(hit.kind);
    // Hits past the limit are not reported to the client but still do their damage below.
    if (stepEvents_.events.size() < kMaxEvents) {
      AddEvent(kSET_HitTarget, hit.attacker, hit.target, static_cast<std::int32_t>(attacker.hash));
    }
    if (attacker.hitMark >= 0) {
      const Entity* source = state_.Find(hit.attacker);
      spawnRequests_.push_back({.kind = attacker.hitMark,
                                .player = hit.player,
                                .level = source ? source->level : 1,
                                .position = hit.position});
    }
    // Without an area only the recorded target is hit, and nothing happens if it no longer exists.
    if (attacker.areaLength == 0) {
      if (Entity* target = state_.Find(hit.target)) ApplyHit(*target, hit);
      continue;
    }
    for (Entity& other : state_.entities) {
      if (!state_.AreEnemies(hit.player, other.player) || other.parent != 0) continue;
      const Kind& kind = KindOf(other);
      if (!rules_.CanHit(attacker, kind)) continue;
      // Without a width the length is the radius of a circle. Otherwise the area is a rectangle
      // along the axes, and its sides are halved: 6 m by 2 m hits a unit of radius 1 m up to 4 m
      // away in x and 2 m in z.
      const bool isReached =
          attacker.areaWidth == 0
              ? DistanceSquared(hit.position, other.position) <=
                    SquareOf(std::int64_t{attacker.areaLength} + kind.radius)
              : std::abs(other.position.x - hit.position.x) <= attacker.areaLength / 2 + kind.radius &&
                    std::abs(other.position.z - hit.position.z) <= attacker.areaWidth / 2 + kind.radius;
      if (isReached) ApplyHit(other, hit);
    }
  }
}

void Turn::ApplyHit(Entity& target, const Hit& hit) {
  constexpr std::int64_t kMarkedDamageFactor = kOne * 5 / 4;  // marked targets take more damage
  // A target that an earlier hit of this frame brought to 0 health is not marked dead yet.
  // Skipping it keeps DealDamage from paying the energy for its death again.
  if (!target.IsAlive() || target.health == 0 || target.IsSheltered()) return;
  const Kind& attacker = rules_.At(hit.kind);
  const Kind& kind = KindOf(target);
  std::int64_t damage = hit.damage;
  for (const Modifier& modifier : rules_.modifiers) {
    // Factors of all matching modifiers multiply: 100 damage with 1.5 and 1.2 becomes 150 and then
    // 180.
    if (attacker.Has(modifier.attacker) && kind.Has(modifier.target)) damage = damage * modifier.factor / kOne;
  }
  if (target.Is(kEF_Marked)) damage = damage * kMarkedDamageFactor / kOne;
  DealDamage(target, damage, hit.player);
  if (target.health > 0 && attacker.effectKind.duration > 0) AddEffect(target, hit);
}

void Turn::DealDamage(Entity& target, std::int64_t damage, int player) {
  const Kind& kind = KindOf(target);
  // The shield absorbs damage first: 30 damage against a shield of 20 and a health of 50 leaves 0
  // and 40. Negative damage bypasses the shield and heals, up to the full health.
  const std::int64_t shielded = std::clamp<std::int64_t>(damage, 0, target.shield);
  target.shield -= shielded;
  target.health = std::clamp<std::int64_t>(target.health - (damage - shielded), 0, target.maxHealth);
  if (kind.isMain && state_.players[target.player].isImmortal) {
    // An immortal player's main building keeps one kHealthPoint, so it never counts as slain.
    target.health = std::max(target.health, kHealthPoint);
  }
  target.Set(kEF_Damaged, /*isOn=*/true);
  target.Set(kEF_UnderAttack, /*isOn=*/true);
  // Callers make sure that the health was above 0 before, so this point is passed only by the
  // damage that kills.
  if (target.health > 0) return;
  Player& killer = state_.players[player];
  killer.energy = std::clamp<std::int64_t>(killer.energy + kind.energyOnDeath, 0, rules_.maxEnergy);
}

// ---- Lasting effects

// Adds the lasting effect of a hit. If the target already has the effect, it lasts longer, but the next damage is not
// delayed. A converted unit that its own side converts back returns to its owner immediately.
void Turn::AddEffect(Entity& target, const Hit& hit) const {
  if (KindOf(target).isBuilding) return;
  const auto converts = [this](std::int32_t kind) {
    return (rules_.At(kind).effectKind.flags & Bits(kEF_Converted)) != 0;
  };
  // Compared with the owner, not with the player who controls the unit now.
  if (converts(hit.kind) && state_.AreFriends(hit.player, target.owner)) {
    for (StatusEffect& effect : target.effects) {
      // The next ApplyEffects first restores the owner, then skips and erases the ended effect.
      if (converts(effect.source)) effect.framesLeft = 0;
    }
    return;
  }
  const StatusEffectKind& effectKind = rules_.At(hit.kind).effectKind;
  // There is one entry for each kind of attacker, so several attackers of one kind prolong a
  // single effect instead of stacking.
  auto effect = std::ranges::find(target.effects, hit.kind, [](const StatusEffect& each) { return each.source.value; });
  if (effect == target.effects.end())
    effect = target.effects.insert(effect, {.source = hit.kind, .player = hit.player});
  // With an interval of 10, a duration of 30 and 17 frames left, the rest of 7 gives 37 frames.
  // The next damage then still comes after 7 frames. This works for durations that are multiples
  // of the interval.
  const std::int32_t framesUntilDamage = effectKind.interval > 0 ? effect->framesLeft % effectKind.interval : 0;
  effect->framesLeft = effectKind.duration + framesUntilDamage;
  const Entity* attacker = state_.Find(hit.attacker);
  if (!attacker || (effectKind.flags & Bits(kEF_ForcedMove)) == 0) return;
  constexpr std::int64_t kPushPerFrame = 5 * kMeter / kFramesPerSecond;
  const std::int64_t x = std::int64_t{target.position.x} - attacker->position.x,
                     z = std::int64_t{target.position.z} - attacker->position.z;
  // At least 1, so that a target exactly at the attacker's position divides by 1 and is not
  // pushed.
  const std::int64_t distance = std::max<std::int64_t>(SquareRoot(x * x + z * z), 1);
  effect->push = {static_cast<std::int32_t>(x * kPushPerFrame / distance),
                  static_cast<std::int32_t>(z * kPushPerFrame / distance)};
}

void Turn::ApplyEffects(Entity& entity) {
  // Nothing is left to undo here: the call that erased the last effect had already reset the
  // speeds, the player and the flags.
  if (entity.effects.empty()) return;
  std::int32_t flags = 0;
  // Everything is rebuilt from the effects that still last, so no effect has to undo its own
  // changes when it ends.
  entity.moveSpeed = entity.weaponSpeed = kOne;
  entity.player = entity.owner;
  for (StatusEffect& effect : entity.effects) {
    const StatusEffectKind& effectKind = rules_.At(effect.source).effectKind;
    --effect.framesLeft;
    // Checked after the countdown and before the effect can end, so 30 frames with an interval of
    // 10 hurt at 20, 10 and 0, three times.
    const bool hurts = effectKind.interval > 0 && effect.framesLeft % effectKind.interval == 0;
    if (hurts && entity.health > 0 && state_.victory == kVS_None) DealDamage(entity, effectKind.damage, effect.player);
    if (effect.framesLeft <= 0) continue;
    flags |= effectKind.flags;
    if ((effectKind.flags & Bits(kEF_Converted)) != 0) entity.player = effect.player;
    if (effect.push != Point{}) {
      MoveTo(entity, KindOf(entity), {entity.position.x + effect.push.x, entity.position.z + effect.push.z});
    }
    // The strongest slowdown counts; several do not multiply.
    entity.moveSpeed = std::min(entity.moveSpeed, effectKind.speed);
    entity.weaponSpeed = std::min(entity.weaponSpeed, effectKind.weaponSpeed);
  }
  std::erase_if(entity.effects, [](const StatusEffect& effect) { return effect.framesLeft <= 0; });
  entity.flags = (entity.flags & ~kEffectFlags) | flags;
}

// ---- Deaths

void Turn::RemoveDead() {
  for (Entity& entity : state_.entities) {
    // Entities without any health of their own, with a maximum of 0, are not slain by this and
    // need kEF_Kill or a dead parent.
    const bool isSlain = entity.maxHealth > 0 && entity.health == 0;
    const Entity* parent = state_.Find(entity.parent);  // already updated, because parents come before their children
    // A parent that dies in this pass takes its children with it in the same pass.
    if (entity.IsAlive() && (isSlain || entity.Is(kEF_Kill) || (parent && !parent->IsAlive()))) {
      Die(entity);
    } else if (!entity.IsAlive() && --entity.deathFramesLeft <= 0) {
      stepEvents_.destroyed.push_back(entity.id);
    }
  }
  std::erase_if(state_.entities, [](const Entity& entity) { return !entity.IsAlive() && entity.deathFramesLeft <= 0; });
  // Done last, when no loop over the entities is running any more. Remains that Die has just
  // requested therefore appear in the same frame.
  for (const SpawnRequest& request : spawnRequests_) Spawn(request);
}

// Turns a living entity into a corpse that stays in the list until its death frames have run out.
// RemoveDead calls this only for entities that are still alive, so remains and stars are given
// once.
void Turn::Die(Entity& entity) {
  const Kind& kind = KindOf(entity);
  entity.flags &= ~(kPerFrameFlags | kEffectFlags |
                    Bits(kEF_Firing, kEF_Attacking, kEF_Deploying, kEF_Kill, kEF_Charging, kEF_HasVacancy));
  entity.Set(kEF_Dead, /*isOn=*/true);
  entity.effects.clear();
  entity.health = entity.shield = 0;
  // Missiles keep their target, because they stay stuck in it. Flying powers keep theirs, too.
  if (kind.flightSpeed == 0) entity.target = 0;
  entity.attackState = kEAS_None;
  entity.deathFramesLeft = kind.deathDuration;
  if (kind.remains >= 0) {
    spawnRequests_.push_back({.kind = kind.remains,
                              .player = entity.player,
                              .level = entity.level,
                              .position = entity.position,
                              .spawner = entity.id});
  }
  if (kind.isBuilding) OnBuildingFell(entity, kind);
}

// Removes a fallen building from the map. Some buildings also give the enemies a star, or more ground to deploy on.
void Turn::OnBuildingFell(const Entity& entity, const Kind& kind) {
  constexpr std::int32_t kGroundGained = 8 * kMeter;
  // Buildings in the air are skipped, because the ground below them is not theirs to free.
  if (!kind.isAir) map_.RemoveBuilding(entity.position, kind.radius);
  for (std::size_t i = 0; i < state_.players.size(); ++i) {
    if (!state_.AreEnemies(entity.player, static_cast<std::int32_t>(i))) continue;
    Player& enemy = state_.players[i];
    if (kind.scoresStar) ++enemy.stars;
    // Only whole buildings with a persistent id give ground, not their parts. Players with even
    // numbers advance toward larger coordinates and those with odd numbers toward smaller ones, so
    // player 0 gains +8 m and player 1 gains -8 m.
    if (entity.persistentId != 0 && entity.parent == 0) enemy.battleLine += i % 2 == 0 ? kGroundGained : -kGroundGained;
  }
}

}  // namespace Simulation
