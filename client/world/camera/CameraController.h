#pragma once

#include <algorithm>

#include "engine/core/Math.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

// Carries a camera over flat ground, on its own and in one fixed direction: a drag takes the ground along, two fingers
// or the wheel change its height.
class CameraController : public engine::Component {
 public:
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  float MinZoom = 10, MaxZoom = 50;                // heights: the first one, and the greatest
  float ZoomSpeed = 0.1f;                          // of the height, for a notch of the wheel
  float MaxTranslateX = 100, MaxTranslateZ = 100;  // how far it goes from the scene's origin

  void SuspendInput() { m_suspendInput = true; }  // nothing moves it
  void ResumeInput() { m_suspendInput = false; }
  Vector3 GetPointerWorldPosition(std::size_t index) const;  // of the ground under that finger, or the mouse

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
  void StartZooming();
  void Zoom();
  void SetZoom(float height) { m_currentZoom = std::clamp(height, kLeastHeight, MaxZoom); }

  static constexpr float kLeastHeight = 0.1f;

  engine::Ref<engine::Camera> m_camera;
  State m_currentState = State::IDLE;
  bool m_suspendInput = false;
  float m_currentZoom = 0;
  Vector3 m_target{0};                                  // what it looks at
  Vector3 m_initialDragPosition{0};                     // the ground that the finger holds
  float m_initialDistance = 0, m_initialZoomValue = 0;  // of two fingers, when they came, and the height then
};
