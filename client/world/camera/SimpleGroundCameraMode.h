#pragma once

#include "client/world/camera/CameraGestures.h"

// Lets the player look around in a simple scene, by moving its main camera with gestures and the mouse wheel.
class SimpleGroundCameraMode : public engine::Component, public CameraGestures {
 public:
  engine::Ref<::InputManager> InputManager;          // found or created if the scene doesn't set it
  engine::Ref<GroundCameraDirector> CameraDirector;  // created if the scene doesn't set it
  engine::Held<GroundCameraConfig> CameraConfig;
  engine::Ref<engine::SceneObject> CamMount;  // object to move, which carries the camera; null: the camera's own object
  float DebugMouseZoomDeltaFactor = 1;

  static SimpleGroundCameraMode* Instance();  // null if there is none

  void Initialize();  // called when the component starts
  void AddListeners();
  void RemoveListeners() { StopListening(); }
  using CameraGestures::OnDragStart;

  static void describe(auto& type) {
    Fields<&SimpleGroundCameraMode::InputManager, &SimpleGroundCameraMode::CameraDirector,
           &SimpleGroundCameraMode::CameraConfig, &SimpleGroundCameraMode::CamMount,
           &SimpleGroundCameraMode::DebugMouseZoomDeltaFactor>(type);
  }

 protected:
  void OnStart() override { Initialize(); }
  void OnEnable() override { AddListeners(); }
  void OnDisable() override { RemoveListeners(); }

 private:
  void OnMouseWheel(float delta, engine::Vector2 pos) override;
};
