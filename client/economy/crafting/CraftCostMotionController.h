#pragma once

#include "engine/anim/Curve.h"
#include "toolkit/core/Widget.h"

// Moves a picture from one position to another, where it vanishes. The picture is hidden before and after.
class CraftCostMotionController : public engine::Component {
 public:
  struct Motion {
    engine::Vector3 start{0}, end{0};  // relative to the picture's parent
    float duration = 1, delay = 0;     // in seconds
    engine::Curve movement, alpha, scale, arc;
    float minScale = 1, maxScale = 1, height = 0;  // `height`: height of the arc
  };
  void StartMotion(const Motion& motion);  // replaces a motion in progress

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  engine::Ref<toolkit::Widget> m_widget;
  Motion m_motion;
  float m_startTime = 0;
};
