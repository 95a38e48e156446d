#pragma once

#include <string>
#include <vector>

#include "client/world/render/TimeOfDaySettings.h"
#include "engine/anim/Animation.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

// Switches how a vendor or quest giver looks from near and from afar.
class VendorZoom : public engine::Component {
 public:
  struct VendorAnimation {
    std::string Name;
    engine::Held<engine::AnimationClip> Clip;
    bool ShouldLoop = false;

    static void describe(auto& type) {
      Fields<&VendorAnimation::Name, &VendorAnimation::Clip, &VendorAnimation::ShouldLoop>(type);
    }
  };
  struct ZoomStateData {
    std::vector<engine::Ref<engine::SceneObject>> DisplayedObjects;  // hidden in the other state
    std::vector<VendorAnimation> ActivatedAnimations;                // played one after the other

    static void describe(auto& type) {
      Fields<&ZoomStateData::DisplayedObjects, &ZoomStateData::ActivatedAnimations>(type);
    }
  };

  engine::Ref<engine::Animation> AnimationComponent;  // null: the one on this object
  engine::Ref<engine::Animator> StateMachine;  // used if there is no Animation; receives "Greeting" and "ZoomOut"
  engine::Held<TimeOfDaySettings> Day, Night;  // the light while the camera is near
  ZoomStateData ZoomedInSettings, ZoomedOutSettings;
  bool SwitchIdleAnimOnZoomOut = false;
  bool ShowZoomedInStateOnInitialization = false;

  void ShowStateZoomedIn();
  void ShowStateZoomedOut();
  void UpdateState(bool zoomedIn);  // shows or hides the objects, without starting animations
  void PlayGreetingAnim();

  static void describe(auto& type) {
    using Zoom = VendorZoom;
    Fields<&Zoom::AnimationComponent, &Zoom::StateMachine, &Zoom::Day, &Zoom::Night, &Zoom::ZoomedInSettings,
           &Zoom::ZoomedOutSettings, &Zoom::SwitchIdleAnimOnZoomOut, &Zoom::ShowZoomedInStateOnInitialization>(type);
  }

 protected:
  void OnEnable() override;

 private:
  void QueueVendorAnimations(const std::vector<VendorAnimation>& animations);

  bool isZoomedIn = false;
};

// Tints the light of a lamp by the time of the day.
class VendorLight : public engine::Component {
 public:
  engine::Color dayColor, nightColor;
  float dayIntensity = 0, nightIntensity = 1;

  static void describe(auto& type) {
    Fields<&VendorLight::dayColor, &VendorLight::nightColor, &VendorLight::dayIntensity, &VendorLight::nightIntensity>(
        type);
  }

 protected:
  void OnUpdate() override;

 private:
  float Night() const;  // 0: day, 1: night

  float shown_ = -1;
};
