#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "client/rules/data/Table.h"

// What the backend tells of the mode that the members of an alliance play together, as far as other screens ask for it.
namespace AvE {

// What a member has gained in a run.
struct InstanceParticipantData {
  std::int64_t uid = 0;
  Table<std::int32_t> unlocks;  // the level at which he has a unit for the run, by its id
  Table<std::int32_t> buffs;    // levels that a unit has more, by its id

  static void describe(auto& type) {
    type.field("uid", &InstanceParticipantData::uid);
    type.field("unlocks", &InstanceParticipantData::unlocks);
    type.field("buffs", &InstanceParticipantData::buffs);
  }
};

// The map of a squad in a run.
struct InstanceData {
  std::string _id;
  std::string aveId;                                             // the run
  std::map<std::int64_t, InstanceParticipantData> participants;  // by uid

  static void describe(auto& type) {
    type.field("_id", &InstanceData::_id);
    type.field("aveId", &InstanceData::aveId);
    type.field("participants", &InstanceData::participants);
  }
};

// One of the rewards from which a member chooses.
struct RewardOptionData {
  std::string id;          // of a unit
  std::int32_t value = 0;  // levels
  bool isUnlock = false;   // else the unit gets so many levels more

  static void describe(auto& type) {
    type.field("id", &RewardOptionData::id);
    type.field("value", &RewardOptionData::value);
    type.field("isUnlock", &RewardOptionData::isUnlock);
  }
};

// Those of a battle.
struct CombatRewardOptionData {
  std::string instanceId;
  std::int32_t nodeId = 0;
  std::string combatId;
  std::vector<RewardOptionData> rewardOptions;

  static void describe(auto& type) {
    type.field("instanceId", &CombatRewardOptionData::instanceId);
    type.field("nodeId", &CombatRewardOptionData::nodeId);
    type.field("combatId", &CombatRewardOptionData::combatId);
    type.field("rewardOptions", &CombatRewardOptionData::rewardOptions);
  }
};

}  // namespace AvE
