#pragma once

#include "engine/anim/Animator.h"

// Has figures that are alike move each in a rhythm of its own.
class OffsetAnimation : public engine::Component {
 public:
  std::string stateName = "Idle";
  bool randomSpeedMode = true;
  float randomSpeedValue = 0.25f;  // how much faster or slower, at most

  static void describe(auto& type) {
    Fields<&OffsetAnimation::stateName, &OffsetAnimation::randomSpeedMode, &OffsetAnimation::randomSpeedValue>(
        type);
  }

 protected:
  void OnStart() override;
};

// Tells a figure's animator whether it walks.
class MoveAnimationController {
 public:
  MoveAnimationController(engine::Animator* animator, bool hasRun);  // null: nothing moves

  void SetSpeed(float speed);

 private:
  engine::Ref<engine::Animator> m_animator;
  float m_lastSpeed = -1;
};
