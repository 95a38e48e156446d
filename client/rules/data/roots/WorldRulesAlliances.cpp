/*
 * Describes the tables of WorldRules on alliances, the levels of sacred sites, challenges with
 * their rewards, and the AvE nodes, opponents and rewards.
 */
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/AvERows.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeAlliances(engine::Description<WorldRules>& type) {
  Fields<&WorldRules::AllianceConfig, &WorldRules::SacredSiteLevelupConfig, &WorldRules::Challenges,
         &WorldRules::ChallengesReward, &WorldRules::AvENodeTypes, &WorldRules::AvERewards, &WorldRules::AvENPCs,
         &WorldRules::SSConfigs>(type);
}
