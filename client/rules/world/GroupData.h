#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "client/rules/data/HealthBackBuildingData.h"
#include "client/rules/data/HexPos.h"

namespace WorldShared {

enum class GroupState : std::int32_t {
  Waiting,  // gathering; an army's group can be joined or launched only in this state
  Traveling,
  Ready,
  Fighting,
};

enum class ParticipantState : std::int32_t { Waiting, Ready, Fighting, Defeated, Exhausted, Done };

// The result of a request to join a group.
enum class RallyJoinOutcome : std::int32_t {
  Failed_NoAlliance,
  Failed_WrongAlliance,
  Failed_NoGroup,
  Failed_GroupFull,
  Failed_GroupInCombat,
  Failed_GroupLeft,
  Failed_UserInvolved,
  Failed_InvalidCommander,  // the commander's class cannot do what the group plans
  Failed_JoinerTooLow,
  Failed_InactiveSS,
  Failed_ClaimedSS,
  Success,
};

// An army in a group.
struct ParticipantData {
  std::string eid;
  std::int64_t uid = 0;
  std::int64_t stateTS = 0;  // when its state last changed
  ParticipantState state{};
  // Set after a battle of the group:
  std::vector<HealthBackBuildingData> buildingHealthData;
  std::string healthBackId;  // id of the reason why the commander regained health
  float preHealthBackHealth = 0;

  ParticipantData() = default;
  ParticipantData(std::string eid, std::int64_t uid, std::int64_t stateTS, ParticipantState state)
      : eid(std::move(eid)), uid(uid), stateTS(stateTS), state(state) {}

  static void describe(auto& type) {
    Fields<&ParticipantData::eid, &ParticipantData::uid, &ParticipantData::stateTS, &ParticipantData::state,
           &ParticipantData::buildingHealthData, &ParticipantData::healthBackId, &ParticipantData::preHealthBackHealth>(
        type);
  }
};

// Armies of one alliance that act as one: a rally, which an army leads, or the defenders of a base or site.
struct GroupData {
  std::string groupId;
  std::string opponentId;  // id of the entity whose group this group fights
  GroupState state{};
  // When a gathering rally departs, or when a siege's next battle begins. During a battle, this time is in the past.
  std::int64_t stateTS = 0;
  std::vector<ParticipantData> participants;
  HexPos targetPos = HexPos::Invalid;
  std::string targetId;  // id of the target if it is an entity
  std::int32_t maxParticipants = 0;

  GroupData() = default;
  GroupData(GroupState state, std::int64_t stateTS, std::int32_t maxParticipants);  // creates a new group id

  static void describe(auto& type) {
    Fields<&GroupData::groupId, &GroupData::opponentId, &GroupData::state, &GroupData::stateTS,
           &GroupData::participants, &GroupData::targetPos, &GroupData::targetId, &GroupData::maxParticipants>(type);
  }
};

// A rally that is marching against the entity that stores this record.
struct IncomingRallyData {
  std::string eid;
  std::int64_t incTS = 0;

  static void describe(auto& type) { Fields<&IncomingRallyData::eid, &IncomingRallyData::incTS>(type); }
};

// The health that a participant regained after a battle of its rally, for display.
struct RallyHealthBackInfo {
  std::string eid;
  std::string healthBackId;
  float healthFrom = 0;
  float healthTo = 0;

  static void describe(auto& type) {
    Fields<&RallyHealthBackInfo::eid, &RallyHealthBackInfo::healthBackId, &RallyHealthBackInfo::healthFrom,
           &RallyHealthBackInfo::healthTo>(type);
  }
};

}  // namespace WorldShared
