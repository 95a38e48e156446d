#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/AvERows.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeAlliances(engine::Description<WorldRules>& type) {
  type.field("AllianceConfig", &WorldRules::AllianceConfig);
  type.field("SacredSiteLevelupConfig", &WorldRules::SacredSiteLevelupConfig);
  type.field("Challenges", &WorldRules::Challenges);
  type.field("ChallengesReward", &WorldRules::ChallengesReward);
  type.field("AvENodeTypes", &WorldRules::AvENodeTypes);
  type.field("AvERewards", &WorldRules::AvERewards);
  type.field("AvENPCs", &WorldRules::AvENPCs);
  type.field("SSConfigs", &WorldRules::SSConfigs);
}
