#pragma once

#include <memory>

#include "client/region/data/BuildingData.h"
#include "engine/scene/LayerMask.h"
#include "engine/scene/SceneObject.h"

// Finds the object under a touch in the home base, and plays effects for new and finished buildings.
class RegionMapLoader : public engine::Component {
 public:
  engine::LayerMask layermask;  // layers of objects that can be tapped
  float RaycastMaxDistance = 2000;

  // Returns the object with the nearest collider at `screenPos`, or null.
  engine::SceneObject* CheckRayCollisionWithGameObject(engine::Vector2 screenPos) const;

  // Lets the scene ignore taps for a moment, after a widget in front of it has handled one.
  void ActivateTapCooldown();
  bool IsTapOnCooldown() const;

  // Creates a display model. Taps on it count as taps on a building with the id "diorama".
  engine::SceneObject* CreateDiorama(const engine::Vector3& pos);

  static void describe(auto& type) { Fields<&RegionMapLoader::layermask, &RegionMapLoader::RaycastMaxDistance>(type); }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void PlayBuildingCelebrationVFX(const std::shared_ptr<BuildingData>& building);

  float m_tapCooldown = 0;  // game time when the cooldown ends
};
