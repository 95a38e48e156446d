#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "client/rules/world/ObjectData.h"

namespace WorldShared {

// A rally that concerns the player's alliance.
struct ActiveRallyData {
  std::shared_ptr<EntityData> leaderEntity;  // owner of the group: the leading army, or the defended base or site
  std::shared_ptr<EntityData> targetEntity;  // for a defended base: the approaching enemy rally
  std::shared_ptr<ObjectData> targetObject;
  // Filled by the client:
  std::shared_ptr<EntityData> localEntity;                    // the player's army in this rally
  std::vector<std::shared_ptr<EntityData>> enrouteEntities;   // armies marching to join it
  std::vector<std::shared_ptr<EntityData>> incomingEntities;  // enemy rallies marching to the defended base or site

  ActiveRallyData() = default;
  ActiveRallyData(std::shared_ptr<EntityData> leaderEntity, std::shared_ptr<EntityData> targetEntity,
                  std::shared_ptr<ObjectData> targetObject)
      : leaderEntity(std::move(leaderEntity)),
        targetEntity(std::move(targetEntity)),
        targetObject(std::move(targetObject)) {}

  bool IsDefenseRally() const;
  bool IsBaseDefenseRally() const;
  // Requires a leader with a group, or for a defended base `targetEntity`.
  std::int64_t GetRallyExpTime() const;
  HexPos GetTargetHexPos() const;  // requires a leader, who needs a group unless a base is defended

  static void describe(auto& type) {
    Fields<&ActiveRallyData::leaderEntity, &ActiveRallyData::targetEntity, &ActiveRallyData::targetObject,
           &ActiveRallyData::localEntity, &ActiveRallyData::enrouteEntities, &ActiveRallyData::incomingEntities>(type);
  }
};

}  // namespace WorldShared
