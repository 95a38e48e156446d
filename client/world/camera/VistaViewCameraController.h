#pragma once

#include "client/world/camera/GroundCameraDirector.h"

// Moves the camera over the home base down to the eye level of its inhabitants, and back to where it was.
class VistaViewCameraController : public engine::Component {
 public:
  float MountHeight = 4;  // height of the camera
  float LookAtHeight = 2.6f;
  float ForwardDist = 10;   // distance from the camera to the point that it will look at
  float MountBackDist = 5;  // distance by which the camera moves back

  static VistaViewCameraController* Instance();  // null if there is none

  void Initialize(GroundCameraDirector& director) { m_camDirector = &director; }
  void EnterVistaView();
  void ExitVistaView();
  bool InVistaView() const { return m_inView && m_camDirector && !m_camDirector->IsOnRig(); }

  static void describe(auto& type) {
    Fields<&VistaViewCameraController::MountHeight, &VistaViewCameraController::LookAtHeight,
           &VistaViewCameraController::ForwardDist, &VistaViewCameraController::MountBackDist>(type);
    type.method("EnterVistaView", &VistaViewCameraController::EnterVistaView);
    type.method("ExitVistaView", &VistaViewCameraController::ExitVistaView);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::SceneObject> m_camMount, m_camLookAt;
  engine::Ref<GroundCameraDirector> m_camDirector;
  bool m_inView = false;
  engine::Vector3 m_prevLookAt{0};
  float m_prevZoom = 0;
};
