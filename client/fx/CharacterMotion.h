#pragma once

#include <string>

#include "engine/anim/Animator.h"

// Gives identical figures random start times and speeds, so that they do not move in step.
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

// Tells a figure's animator whether the figure is walking.
class MoveAnimationController {
 public:
  MoveAnimationController(engine::Animator* animator, bool hasRun);  // `animator` may be null

  void SetSpeed(float speed);
  static float CalcMoveBlend(float /*speed*/) { return 0; }  // figures look the same at every speed

 private:
  engine::Ref<engine::Animator> m_animator;
  float m_lastSpeed = -1;
};
