/*
 * Scores each candidate troop in a duel of full squads against the enemy and keeps the highest
 * score. The score multiplies the damage dealt by the squad's total health, then divides by the
 * damage taken and by the squared cost.
 */
#include "client/rules/army/MatchRules.h"

#include <algorithm>

#include "client/rules/data/EntityRows.h"
#include "client/rules/data/Rules.h"
#include "client/rules/data/RulesFacade.h"

static int SizeOf(const EntityConfig& troop) { return std::max(troop.SquadSize, 1); }

// Returns the damage per second that a full squad deals to another one. Area attacks hit several members at once.
static float DamageTo(const EntityConfig& target, const EntityConfig& troop) {
  constexpr int kMaxInArea = 3;
  // FireRate is the time between two attacks, so it divides the damage and must be above 0.
  if (!target.IntersectsAttribute(troop.TargetAttributesArray()) || troop.FireRate <= 0) return 0;
  const AttackConfig* attack = RulesFacade::Instance().rules->AttackConfigs.Find(troop.AttackConfig);
  const int hit = attack && attack->RadiusAoE > 0 ? std::min(SizeOf(target), kMaxInArea) : 1;
  return troop.Damage / troop.FireRate * static_cast<float>(SizeOf(troop) * hit);
}

const EntityConfig* MatchRules::BestAgainst(const EntityConfig& enemy, std::span<const std::string> troops) {
  constexpr float kMinEnemyDamage = 1;  // assumed for an enemy that cannot hit the troop
  const EntityConfig* best = nullptr;
  float highest = 0;
  for (const std::string& id : troops) {
    const EntityConfig* troop = RulesFacade::Instance().rules->EntityConfigs.Find(id);
    if (!troop || troop->DeployCost <= 0) continue;
    const float health = troop->MaxHealth * static_cast<float>(SizeOf(*troop));
    // Squaring the cost means that a troop at twice the price needs four times the damage times
    // health to draw level. For 10 damage per second, 120 health, cost 3 and 20 damage taken: 10 *
    // 120 / 20 / 9 = 6.67.
    const float worth = DamageTo(enemy, *troop) * health / std::max(DamageTo(*troop, enemy), kMinEnemyDamage) /
                        (troop->DeployCost * troop->DeployCost);
    // On a tie the earlier troop stays. A troop that cannot hit the enemy has a worth of 0 and is
    // never chosen.
    if (worth <= highest) continue;
    highest = worth;
    best = troop;
  }
  return best;
}
