#pragma once

#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/physics/Rays.h"
#include "engine/scene/SceneObject.h"

// Finds objects of the home base for testing its camera. Returns null if there is none.
class GroundObjectManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Container;              // all objects; those with a CameraTargetGuide count as huts
  engine::Ref<engine::SceneObject> FollowTargetContainer;  // objects that the camera may follow

  void Initialize();  // searches for the huts again

  engine::SceneObject* GetRandomObject() const;
  engine::SceneObject* GetRandomFollowObject() const;
  engine::SceneObject* GetFurthestObject(const engine::Vector3& from) const;
  engine::SceneObject* GetRandomHut(const engine::SceneObject* excluded) const;  // `excluded` if there is no other hut

  std::optional<engine::RayHit> CheckRayCollisionWithGameObject(engine::Vector2 screenPos) const;
  void HandleObjectTapped(const engine::SceneObject& object) const;  // only logs the tap

  static void describe(auto& type) {
    Fields<&GroundObjectManager::Container, &GroundObjectManager::FollowTargetContainer>(type);
  }

 protected:
  void OnCreate() override { Initialize(); }

 private:
  std::vector<engine::Ref<engine::SceneObject>> m_huts;
};
