#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/Table.h"

// What the backend tells of the mode that the members of an alliance play together, as far as others ask for it. A run
// has a map of islands for each squad; stamps are in seconds.
namespace AvE {

enum class AvEStatus { Active, Ending, Resolved };
enum class NodeType { Empty, Combat, SupplyCrate, Boss, MiniBoss, Tower, Start, Player, CombatPathReveal, Count };

// How a member stands in a run.
struct AvEParticipantData {
  std::int64_t uid = 0;
  std::string instanceId;  // where he has joined

  static void describe(auto& type) { Fields<&AvEParticipantData::uid, &AvEParticipantData::instanceId>(type); }
};

struct AvEData {
  std::string aveId;
  AvEStatus status = AvEStatus::Active;
  std::int32_t startTS = 0, endTS = 0;
  std::map<std::int64_t, AvEParticipantData> participants;  // by uid

  static void describe(auto& type) {
    Fields<&AvEData::aveId, &AvEData::status, &AvEData::startTS, &AvEData::endTS, &AvEData::participants>(type);
  }
};

// What a member has gained in a run, and where he stands.
struct InstanceParticipantData {
  std::int64_t uid = 0;
  HexPos pos = HexPos::Invalid;
  Table<std::int32_t> unlocks;  // the level at which he has a unit for the run, by its id
  Table<std::int32_t> buffs;    // levels that a unit has more, by its id

  static void describe(auto& type) {
    Fields<&InstanceParticipantData::uid, &InstanceParticipantData::pos, &InstanceParticipantData::unlocks,
           &InstanceParticipantData::buffs>(type);
  }
};

// An island.
struct NodeData {
  NodeType type = NodeType::Empty;
  std::int32_t nodeId = 0;
  HexPos pos = HexPos::Invalid;

  static void describe(auto& type) { Fields<&NodeData::type, &NodeData::nodeId, &NodeData::pos>(type); }
};

// The map of a squad in a run.
struct InstanceData {
  std::string _id;
  std::string aveId;                         // the run
  std::int32_t mapWidth = 0, mapHeight = 0;  // in cells
  std::int32_t startTS = 0, endTS = 0;
  std::map<std::int64_t, InstanceParticipantData> participants;  // by uid
  std::vector<NodeData> nodes;

  static void describe(auto& type) {
    Fields<&InstanceData::_id, &InstanceData::aveId, &InstanceData::mapWidth, &InstanceData::mapHeight,
           &InstanceData::startTS, &InstanceData::endTS, &InstanceData::participants, &InstanceData::nodes>(type);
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

// For which island of which map a battle is fought.
struct HostedCombatData {
  std::int64_t uid = 0, aid = 0;
  std::string instanceId;
  std::int32_t nodeId = 0;

  static void describe(auto& type) {
    Fields<&HostedCombatData::uid, &HostedCombatData::aid, &HostedCombatData::instanceId, &HostedCombatData::nodeId>(
        type);
  }
};

}  // namespace AvE
