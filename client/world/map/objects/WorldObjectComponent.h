#pragma once

#include <string>

#include "client/world/camera/WorldCameraActions.h"
#include "client/world/input/WorldTouchActions.h"
#include "engine/scene/SceneObject.h"

// Belongs on the root of every model on the map. It determines what a tap on the model hits, and shows the level of
// detail for the camera's current distance.
class WorldObjectComponent : public engine::Component {
 public:
  WorldObjectType type = WorldObjectType::None;
  std::string id;  // of the entity or object

  engine::Ref<engine::SceneObject> LocalLOD, StrategyLOD, OverviewLOD;  // any may be missing

  // Makes taps on the model, and on all other parts of its view, hit this entity or object.
  static void SetUp(engine::SceneObject& model, WorldObjectType type, const std::string& id);
  void UpdateLOD(WorldCameraMode mode);

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&WorldObjectComponent::LocalLOD, &WorldObjectComponent::StrategyLOD, &WorldObjectComponent::OverviewLOD>(
        type);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;
};
