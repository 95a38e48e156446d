#pragma once

#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"

// A camera pose that belongs to an object of the scene, for GroundCameraDirector::MoveToGuides.
class CameraTargetGuide : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Mount;         // position of the camera
  engine::Ref<engine::SceneObject> LookAtTarget;  // point that the camera looks at
  engine::Curve IntroCurve, OutroCurve;
  float IntroDuration = 0, OutroDuration = 0;

  static void describe(auto& type) {
    Fields<&CameraTargetGuide::Mount, &CameraTargetGuide::LookAtTarget, &CameraTargetGuide::IntroCurve,
           &CameraTargetGuide::OutroCurve, &CameraTargetGuide::IntroDuration, &CameraTargetGuide::OutroDuration>(type);
  }

 protected:
  void OnCreate() override;
};
