#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

class Entity;

// Determines where shots leave an entity, and where they hit it. Also shows the effects of the entity's death.
class VFXHandler : public engine::Component {
 public:
  using Vector3 = engine::Vector3;
  using Quaternion = engine::Quaternion;

  // A sphere on the entity. Shots hit its surface.
  struct TargetRegion {
    engine::Ref<engine::SceneObject> Attachment;  // null: the handler's own object
    Vector3 Offset{0};
    float Height = 0;
    float Radius = 0;

    static void describe(auto& type) {
      Fields<&TargetRegion::Attachment, &TargetRegion::Offset, &TargetRegion::Height, &TargetRegion::Radius>(type);
    }
  };

  std::vector<TargetRegion> TargetRegions;
  std::vector<engine::Ref<engine::SceneObject>> Bones;  // looked up by name

  void SetOwner(WylCombatSim::EntityId id) { m_id = id; }
  // Returns where a shot from `sourcePos` hits; empty if the entity has no regions.
  std::optional<Vector3> GetPosOnTargetRegion(const Vector3& sourcePos) const;
  // Position and direction from which a unit inside this entity fires.
  struct Window {
    Vector3 position;
    Quaternion rotation;
  };
  std::optional<Window> GetBestWindow(const Entity& passenger) const;

  static void describe(auto& type) {
    Fields<&VFXHandler::TargetRegions>(type);
    type.field("Bones", &VFXHandler::Bones).main();
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  Vector3 GetRegionPosition(const TargetRegion& region) const;
  void onUnitDeath(const WylCombatSim::EntityId& id);
  void FollowBone(engine::SceneObject& effect, const std::string& namePart) const;

  WylCombatSim::EntityId m_id;
};
