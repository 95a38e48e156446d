#pragma once

#include <string>

#include "client/ui/widgets/UITextureRef.h"
#include "engine/anim/Curve.h"

// Shows how something is dragged: its picture moves from one place to another, a few times.
class DragTeacherAnim : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> IconContainer;  // the moving picture, which is only visible while it moves
  engine::Ref<Hux::UITextureRef> IconTexture;
  engine::Curve MotionCurve, AlphaCurve;  // position and opacity over one pass
  int RepeatCount = 3;
  float TravelDuration = 1;  // seconds per pass

  // Positions are relative to the parent of IconContainer.
  void AnimateDrag(const std::string& texturePath, const engine::Vector3& fromSpot, const engine::Vector3& toSpot);
  void StopAnimation();

  static void describe(auto& type) {
    Fields<&DragTeacherAnim::IconContainer, &DragTeacherAnim::IconTexture, &DragTeacherAnim::MotionCurve,
           &DragTeacherAnim::AlphaCurve, &DragTeacherAnim::RepeatCount, &DragTeacherAnim::TravelDuration>(type);
  }

 private:
  engine::Routine Animate();

  engine::Vector3 m_from{0}, m_to{0};
  engine::RoutineHandle m_routine;
};
