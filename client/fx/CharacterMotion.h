#pragma once

#include <string>

#include "engine/anim/Animator.h"

// Gives identical characters random start times and speeds, so that they do not move in step.
class OffsetAnimation : public engine::Component {
 public:
  std::string stateName = "Idle";
  bool randomSpeedMode = true;
  float randomSpeedValue = 0.25f;  // 0.25: up to 25% faster or slower

  static void describe(auto& type) {
    Fields<&OffsetAnimation::stateName, &OffsetAnimation::randomSpeedMode, &OffsetAnimation::randomSpeedValue>(type);
  }

 protected:
  void OnStart() override;
};

// Tells a character's animator whether the character is walking.
class MoveAnimationController {
 public:
  // `animator` may be null. `hasRun`: whether it also has an animation for running.
  MoveAnimationController(engine::Animator* animator, bool hasRun);

  void SetSpeed(float speed);
  static float CalcMoveBlend(float /*speed*/) { return 0; }  // characters move the same way at every speed

 private:
  engine::Ref<engine::Animator> m_animator;
  float m_lastSpeed = -1;
};
