#include "client/world/camera/SimpleGroundCameraMode.h"

REGISTER_CLASS(SimpleGroundCameraMode, engine::Component);

static constexpr float kRestingFingerSqrThreshold = 800;

static engine::Ref<SimpleGroundCameraMode> groundCameraMode;

SimpleGroundCameraMode* SimpleGroundCameraMode::Instance() { return groundCameraMode.Get(); }

void SimpleGroundCameraMode::OnStart() {
  groundCameraMode = this;
  if (!InputManager) InputManager = ::InputManager::Instance();
  if (!InputManager) InputManager = Owner().Add<::InputManager>();
  if (!CameraDirector) {
    CameraDirector = Owner().Add<GroundCameraDirector>();
    CameraDirector->Initialize(nullptr, CamMount.Get(), CameraConfig.Get(), kRestingFingerSqrThreshold);
  }
  AddListeners();
}

void SimpleGroundCameraMode::AddListeners() {
  RemoveListeners();
  if (!InputManager || !CameraDirector) return;
  InputEventDispatcher& events = InputManager->EventDispatcher();
  GroundCameraDirector* director = CameraDirector.Get();
  events.OnMouseWheel += {this, &SimpleGroundCameraMode::OnMouseWheel};
  events.OnTwoPress += {this, &SimpleGroundCameraMode::OnTwoPress};
  events.OnTwoRelease += {this, &SimpleGroundCameraMode::OnTwoRelease};
  events.OnDragStart += {director, &GroundCameraDirector::OnDragStartGround};
  events.OnDrag += {director, &GroundCameraDirector::OnDragGround};
  events.OnDragEnd += {director, &GroundCameraDirector::OnDragEndGround};
  events.OnPress += {director, &GroundCameraDirector::OnPressGround};
  events.OnRelease += {director, &GroundCameraDirector::OnReleaseGround};
}

void SimpleGroundCameraMode::RemoveListeners() {
  if (!InputManager || !CameraDirector) return;
  InputEventDispatcher& events = InputManager->EventDispatcher();
  GroundCameraDirector* director = CameraDirector.Get();
  events.OnMouseWheel -= {this, &SimpleGroundCameraMode::OnMouseWheel};
  events.OnTwoPress -= {this, &SimpleGroundCameraMode::OnTwoPress};
  events.OnTwoRelease -= {this, &SimpleGroundCameraMode::OnTwoRelease};
  events.OnDragStart -= {director, &GroundCameraDirector::OnDragStartGround};
  events.OnDrag -= {director, &GroundCameraDirector::OnDragGround};
  events.OnDragEnd -= {director, &GroundCameraDirector::OnDragEndGround};
  events.OnPress -= {director, &GroundCameraDirector::OnPressGround};
  events.OnRelease -= {director, &GroundCameraDirector::OnReleaseGround};
}

// Fingers that part bring the camera nearer.
void SimpleGroundCameraMode::OnMouseWheel(float delta, engine::Vector2 pos) {
  CameraDirector->ZoomDelta(-DebugMouseZoomDeltaFactor * delta, pos, false, false);
}
