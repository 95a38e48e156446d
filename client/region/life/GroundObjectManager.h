#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/physics/Rays.h"
#include "engine/scene/SceneObject.h"

// Finds things of the home base for who tries its camera. Answers are null where there is none.
class GroundObjectManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Container;  // what stands there; huts are those with a place for the camera
  engine::Ref<engine::SceneObject> FollowTargetContainer;  // what the camera may follow

  void Initialize();  // looks for the huts anew

  engine::SceneObject* GetRandomObject() const;
  engine::SceneObject* GetRandomFollowObject() const;
  engine::SceneObject* GetFurthestObject(const engine::Vector3& from) const;
  engine::SceneObject* GetRandomHut(const engine::SceneObject* excluded) const;  // that one only if it is alone

  std::optional<engine::RayHit> CheckRayCollisionWithGameObject(engine::Vector2 screenPos) const;
  void HandleObjectTapped(const engine::SceneObject& object) const;  // tells the log

  static void describe(auto& type) {
    Fields<&GroundObjectManager::Container, &GroundObjectManager::FollowTargetContainer>(type);
  }

 protected:
  void OnCreate() override { Initialize(); }

 private:
  std::vector<engine::Ref<engine::SceneObject>> m_huts;
};
