#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "client/rules/data/WorldMapRows.h"

// Rows of AvE, the mode in which an alliance fights its way from island to island.

struct AvENodeTypeConfig {
  std::string id;
  std::vector<std::vector<std::string>> islandPrefabs;  // the choices for each tier of islands, starting with tier 1
  Table<std::vector<std::string>> nodePrefabs;          // by faction, then by tier, or for bosses by their index

  static void describe(auto& type) {
    Fields<&AvENodeTypeConfig::id, &AvENodeTypeConfig::islandPrefabs, &AvENodeTypeConfig::nodePrefabs>(type);
  }
};

// The rewards for defeating from `minProgress` to `maxProgress` bosses. A `maxProgress` of -1 means no limit.
struct AvERewardConfig {
  enum class RewardType { Alliance, Team, FirstTime };

  std::string id;
  std::string aveId;
  RewardType rewardsType = RewardType::Alliance;
  std::int32_t minProgress = 0;
  std::int32_t maxProgress = 0;
  std::vector<RedeemerObject> rewards;

  static void describe(auto& type) {
    Fields<&AvERewardConfig::id, &AvERewardConfig::aveId, &AvERewardConfig::rewardsType, &AvERewardConfig::minProgress,
           &AvERewardConfig::maxProgress, &AvERewardConfig::rewards>(type);
  }
};

struct AvENPCConfig {
  using TroopLoadout = ::TroopLoadout;

  std::string id;
  std::string aveId;
  std::string profileId;
  float weight = 0;
  std::string commanderId;
  std::int32_t commanderLv = 0;
  std::vector<TroopLoadout> loadouts;  // repeated until all unit slots are filled
  std::string layout;
  std::string mapOverride;
  std::string combatStateConfig;
  std::vector<RedeemerObject> combatRewards;

  static void describe(auto& type) {
    Fields<&AvENPCConfig::id, &AvENPCConfig::aveId, &AvENPCConfig::profileId, &AvENPCConfig::weight,
           &AvENPCConfig::commanderId, &AvENPCConfig::commanderLv, &AvENPCConfig::loadouts, &AvENPCConfig::layout,
           &AvENPCConfig::mapOverride, &AvENPCConfig::combatStateConfig, &AvENPCConfig::combatRewards>(type);
  }
};
