#pragma once

#include <memory>

#include "client/rules/world/ObjectData.h"

namespace WorldShared {

// A rally that concerns the player's alliance.
struct ActiveRallyData {
  std::shared_ptr<EntityData> leaderEntity;  // holds the group: an army, or the place that is defended
  std::shared_ptr<EntityData> targetEntity;  // of a defended base: the enemy's rally that comes
  std::shared_ptr<ObjectData> targetObject;
  // Filled by the client:
  std::shared_ptr<EntityData> localEntity;                    // the player's army in it
  std::vector<std::shared_ptr<EntityData>> enrouteEntities;   // marching to join it
  std::vector<std::shared_ptr<EntityData>> incomingEntities;  // the enemy's rallies against a defended place

  ActiveRallyData() = default;
  ActiveRallyData(std::shared_ptr<EntityData> leaderEntity, std::shared_ptr<EntityData> targetEntity,
                  std::shared_ptr<ObjectData> targetObject)
      : leaderEntity(std::move(leaderEntity)),
        targetEntity(std::move(targetEntity)),
        targetObject(std::move(targetObject)) {}

  bool IsDefenseRally() const;
  bool IsBaseDefenseRally() const;
  // Both need a leader with a group; of a defended base, the time needs the target instead.
  std::int64_t GetRallyExpTime() const;
  HexPos GetTargetHexPos() const;

  static void describe(auto& type) {
    Fields<&ActiveRallyData::leaderEntity, &ActiveRallyData::targetEntity, &ActiveRallyData::targetObject,
           &ActiveRallyData::localEntity, &ActiveRallyData::enrouteEntities,
           &ActiveRallyData::incomingEntities>(type);
  }
};

}  // namespace WorldShared
