#pragma once

#include <string_view>

#include "client/fx/rewards/UISparks.h"

// A flare at a point of the UI, such as under a finger.
class VFXUI_FlareTouch : public UISparks {
 public:
  // `position`: in world space of the UI. Throws if there is no template at `path`. All flares use the template of the
  // first one, until StopPlay() releases it.
  static engine::SceneObject* PlayThenDestroy(const engine::Vector3& position, int seconds, std::string_view path);
  static void StopPlay();
};

// Plays a short shine when it is created, then destroys its object.
class VFXUI_SuccessBlast : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> ShineAnimation;

  static void describe(auto& type) { Fields<&VFXUI_SuccessBlast::ShineAnimation>(type); }

 protected:
  void OnCreate() override { StartRoutine(Shine()); }

 private:
  engine::Routine Shine();
};

// Shows an effect in the UI that follows an object in the world.
class VFXUIOverlay : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> DooberVFXPrefab;  // template of the effect, with a UIFollowWorldTarget

  // Adds the effect below `container`, or below this object if that is null. Without a target, the effect stays at its
  // position.
  void AddDooberVFX(const engine::Vector3& localPosition, engine::SceneObject* container, engine::SceneObject* target);

  static void describe(auto& type) { Fields<&VFXUIOverlay::DooberVFXPrefab>(type); }
};
