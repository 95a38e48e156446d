#pragma once

#include <string_view>

#include "client/fx/rewards/UISparks.h"

// A flare at a point of the world that screens are in, such as under a finger.
class VFXUI_FlareTouch : public UISparks {
 public:
  // Throws when there is no template at the address. All flares share the first one's, until StopPlay lets it go.
  static engine::SceneObject* PlayThenDestroy(const engine::Vector3& position, int seconds, std::string_view path);
  static void StopPlay();
};

// A short shine, of its own accord; then it goes.
class VFXUI_SuccessBlast : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> ShineAnimation;

  static void describe(auto& type) { Fields<&VFXUI_SuccessBlast::ShineAnimation>(type); }

 protected:
  void OnCreate() override { StartRoutine(Shine()); }

 private:
  engine::Routine Shine();
};

// Shows an effect among widgets, over something in the world.
class VFXUIOverlay : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> DooberVFXPrefab;  // with a UIFollowWorldTarget

  // Below `container`, or this object without one. Without a target it stays where it is.
  void AddDooberVFX(const engine::Vector3& localPosition, engine::SceneObject* container, engine::SceneObject* target);

  static void describe(auto& type) { Fields<&VFXUIOverlay::DooberVFXPrefab>(type); }
};
