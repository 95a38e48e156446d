#pragma once

#include "engine/anim/Animator.h"
#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"

// Lets a character's eyes dart about. An animation clip must reset the eyes in each frame; otherwise the turns add up.
class EyeTwitcher : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> LeftEye, RightEye;
  engine::Vector2 HorizontalRange{-20, 20}, VerticalRange{-10, 10};  // degrees
  engine::Vector2 Timeout{0.25f, 1};                                 // seconds from one glance to the next

  static void describe(auto& type) {
    Fields<&EyeTwitcher::LeftEye, &EyeTwitcher::RightEye, &EyeTwitcher::HorizontalRange, &EyeTwitcher::VerticalRange,
           &EyeTwitcher::Timeout>(type);
  }

 protected:
  void OnStart() override;
  void OnLateUpdate() override;

 private:
  engine::Quaternion m_angle = engine::kNoRotation;
  float m_timeout = 0;
};

// Returns a fisherman to the idle state every second, so that the fishing goes on.
class FishermanAnimationController : public engine::Component {
 public:
  int kIdleAnimState = 0, kReadyAnimState = 1;

  void SetState(int newState);

  static void describe(auto& type) {
    Fields<&FishermanAnimationController::kIdleAnimState, &FishermanAnimationController::kReadyAnimState>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OncePerSecond() { SetState(kIdleAnimState); }

  engine::Ref<engine::Animator> animator;
  int state = 0;
};
