#pragma once

#include "engine/anim/Curve.h"
#include "toolkit/core/Widget.h"

// Lets a picture fly from one place to another and vanish there. It is hidden before and after.
class CraftCostMotionController : public engine::Component {
 public:
  struct Motion {
    engine::Vector3 start{0}, end{0};  // in the space of its parent
    float duration = 1, delay = 0;     // in seconds
    engine::Curve way, alpha, scale, arc;
    float minScale = 1, maxScale = 1, height = 0;  // how high the arc is
  };
  void StartMotion(const Motion& motion);  // also while it is on its way

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  engine::Ref<toolkit::Widget> m_widget;
  Motion m_motion;
  float m_startTime = 0;
};
