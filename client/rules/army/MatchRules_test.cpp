/*
 * Loads a small set of troops as rules and checks the choice of BestAgainst() for several enemies.
 * Each case isolates one influence on the score: cost, immunity, reach, area damage, or no usable
 * troop at all.
 */
#include "client/rules/army/MatchRules.h"

#include <gtest/gtest.h>

#include <vector>

#include "client/rules/data/DataForTest.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"

TEST(MatchRulesTest, FindsBestTroopAgainstEnemy) {
  // Only "swarm" has a SquadSize, so the others count as squads of one. Only "fire" refers to the
  // attack with a radius.
  const DataForTest data{{"AttackConfigs.json", R"({"splash": {"id": "splash", "RadiusAoE": 2}})"},
                         {"EntityConfigs.json", R"({
    "spear": {"id": "spear", "DeployCost": 3, "MaxHealth": 120, "Damage": 10, "FireRate": 1,
              "Attributes": "Ground", "TargetAttributes": "Ground"},
    "giant": {"id": "giant", "DeployCost": 6, "MaxHealth": 200, "Damage": 20, "FireRate": 1,
              "Attributes": "Ground", "TargetAttributes": "Ground"},
    "bow": {"id": "bow", "DeployCost": 3, "MaxHealth": 40, "Damage": 8, "FireRate": 1,
            "Attributes": "Ground", "TargetAttributes": "Ground.Air"},
    "fire": {"id": "fire", "DeployCost": 3, "MaxHealth": 60, "Damage": 8, "FireRate": 1, "AttackConfig": "splash",
             "Attributes": "Ground", "TargetAttributes": "Ground"},
    "kite": {"id": "kite", "DeployCost": 3, "MaxHealth": 50, "Damage": 10, "FireRate": 1,
             "Attributes": "Air", "TargetAttributes": "Ground"},
    "swarm": {"id": "swarm", "DeployCost": 3, "MaxHealth": 10, "Damage": 4, "FireRate": 1, "SquadSize": 6,
              "Attributes": "Ground", "TargetAttributes": "Ground"}})"}};
  const auto& troops = RulesFacade::Instance().rules->EntityConfigs;
  struct Case {
    const char* enemy;
    std::vector<std::string> own;
    const char* best;  // empty: no troop can hit the enemy
  };
  // Against "giant", "spear" scores 10 * 120 / 20 / 9 = 6.67 and "giant" 20 * 200 / 20 / 36 =
  // 5.56. Against "spear", "kite" takes no damage, so the assumed 1 gives 10 * 50 / 1 / 9 = 55.6.
  // Against "swarm", "fire" hits three members: 24 * 60 / 24 / 9 = 6.67, ahead of 5.56 for
  // "spear". In the last case "nobody" has no row and is skipped.
  for (const Case& given : {Case{"giant", {"giant", "spear", "bow"}, "spear"},  // costs half
                            Case{"spear", {"spear", "bow", "kite"}, "kite"},    // cannot be hit
                            Case{"kite", {"spear", "giant", "bow"}, "bow"},     // the only one that can hit it
                            Case{"swarm", {"spear", "fire", "bow"}, "fire"},    // hits several
                            Case{"kite", {"spear", "giant", "nobody"}, ""}}) {
    const EntityConfig* best = MatchRules::BestAgainst(*troops.Find(given.enemy), given.own);
    // Null is turned into an empty string so that the case without a result can be compared like
    // the others.
    EXPECT_EQ(best ? best->id : "", given.best) << given.enemy;
  }
}
