#pragma once

#include <algorithm>
#include <cstddef>

#include "engine/core/Math.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

// Moves a camera with a fixed heading over flat ground: drags move the ground along, pinches and the mouse wheel change
// the height.
class CameraController : public engine::Component {
 public:
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  float MinZoom = 10;                              // height at the start
  float MaxZoom = 50;                              // maximum height
  float ZoomSpeed = 0.1f;                          // fraction of the height per notch of the mouse wheel
  float MaxTranslateX = 100, MaxTranslateZ = 100;  // maximum coordinates; the minimum is 0

  void SuspendInput() { m_suspendInput = true; }
  void ResumeInput() { m_suspendInput = false; }
  void StartZooming();                                       // does nothing unless two fingers touch the screen
  Vector3 GetPointerWorldPosition(std::size_t index) const;  // point on the ground under touch `index`, or the mouse

  static void describe(auto& type) {
    Fields<&CameraController::MinZoom, &CameraController::MaxZoom, &CameraController::ZoomSpeed,
           &CameraController::MaxTranslateX, &CameraController::MaxTranslateZ>(type);
    type.method("SuspendInput", &CameraController::SuspendInput);
    type.method("ResumeInput", &CameraController::ResumeInput);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  enum class State { IDLE, DRAGGING, ZOOMING };

  void Idle();
  void Drag();
  void Zoom();
  void SetZoom(float height) { m_currentZoom = std::clamp(height, kMinHeight, MaxZoom); }

  static constexpr float kMinHeight = 0.1f;

  engine::Ref<engine::Camera> m_camera;
  State m_currentState = State::IDLE;
  bool m_suspendInput = false;
  float m_currentZoom = 0;
  Vector3 m_target{0};               // the point that the camera looks at
  Vector3 m_initialDragPosition{0};  // point of the ground where the drag began
  float m_initialDistance = 0;       // distance between the fingers when a pinch began
  float m_initialZoomValue = 0;      // height when a pinch began
};
