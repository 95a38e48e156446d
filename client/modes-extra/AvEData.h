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
    Fields<&InstanceParticipantData::uid, &InstanceParticipantData::unlocks, &InstanceParticipantData::buffs>(
        type);
  }
};

// The map of a squad in a run.
struct InstanceData {
  std::string _id;
  std::string aveId;                                             // the run
  std::map<std::int64_t, InstanceParticipantData> participants;  // by uid

  static void describe(auto& type) {
    Fields<&InstanceData::_id, &InstanceData::aveId, &InstanceData::participants>(type);
  }
};

// One of the rewards from which a member chooses.
struct RewardOptionData {
  std::string id;          // of a unit
  std::int32_t value = 0;  // levels
  bool isUnlock = false;   // else the unit gets so many levels more

  static void describe(auto& type) {
    Fields<&RewardOptionData::id, &RewardOptionData::value, &RewardOptionData::isUnlock>(type);
  }
};

// Those of a battle.
struct CombatRewardOptionData {
  std::string instanceId;
  std::int32_t nodeId = 0;
  std::string combatId;
  std::vector<RewardOptionData> rewardOptions;

  static void describe(auto& type) {
    Fields<&CombatRewardOptionData::instanceId, &CombatRewardOptionData::nodeId,
           &CombatRewardOptionData::combatId, &CombatRewardOptionData::rewardOptions>(type);
  }
};

}  // namespace AvE
