#pragma once

#include <memory>

#include "client/region/data/BuildingData.h"
#include "engine/scene/LayerMask.h"
#include "engine/scene/SceneObject.h"

// Finds what a finger points at in the home base, and celebrates buildings that are new or done.
class RegionMapLoader : public engine::Component {
 public:
  engine::LayerMask layermask;  // where that stands which can be tapped
  float RaycastMaxDistance = 2000;

  // What bears the nearest collider there, or null.
  engine::SceneObject* CheckRayCollisionWithGameObject(engine::Vector2 screenPos) const;

  // A widget over the scene has taken a tap: what lies behind it gets none for a moment.
  void ActivateTapCooldown();
  bool IsTapOnCooldown() const;

  // A model to look at, which answers taps as the building "diorama".
  engine::SceneObject* CreateDiorama(const engine::Vector3& pos);

  static void describe(auto& type) {
    Fields<&RegionMapLoader::layermask, &RegionMapLoader::RaycastMaxDistance>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void PlayBuildingCelebrationVFX(const std::shared_ptr<BuildingData>& building);

  float m_tapCooldown = 0;  // until when, in game time
};
