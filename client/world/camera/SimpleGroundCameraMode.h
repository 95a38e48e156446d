#pragma once

#include "client/world/camera/CameraGestures.h"

// Lets the player look around in a scene that needs no more than that. Fingers and the wheel move its main camera.
class SimpleGroundCameraMode : public engine::Component, public CameraGestures {
 public:
  engine::Ref<::InputManager> InputManager;  // those that the scene leaves out are found or made
  engine::Ref<GroundCameraDirector> CameraDirector;
  engine::Held<GroundCameraConfig> CameraConfig;
  engine::Ref<engine::SceneObject> CamMount;  // what the camera is moved by, if not by its own object
  float DebugMouseZoomDeltaFactor = 1;

  static SimpleGroundCameraMode* Instance();  // null without one

  static void describe(auto& type) {
    Fields<&SimpleGroundCameraMode::InputManager, &SimpleGroundCameraMode::CameraDirector,
           &SimpleGroundCameraMode::CameraConfig, &SimpleGroundCameraMode::CamMount,
           &SimpleGroundCameraMode::DebugMouseZoomDeltaFactor>(type);
  }

 protected:
  void OnStart() override;
  void OnEnable() override { AddListeners(); }
  void OnDisable() override { StopListening(); }

 private:
  void AddListeners();
  void OnMouseWheel(float delta, engine::Vector2 pos) override;
};
