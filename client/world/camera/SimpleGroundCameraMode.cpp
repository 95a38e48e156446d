/*
 * Connects input to a ground camera director, filling in whichever of the two the scene left out.
 * Initialize must run before gestures can arrive, because AddListeners does nothing until both
 * exist; after that, enabling and disabling the component attaches and detaches the listeners.
 */
#include "client/world/camera/SimpleGroundCameraMode.h"

REGISTER_CLASS(SimpleGroundCameraMode, engine::Component);

static constexpr float kRestingFingerSqrThreshold = 800;

static engine::Ref<SimpleGroundCameraMode> groundCameraMode;

SimpleGroundCameraMode* SimpleGroundCameraMode::Instance() { return groundCameraMode.Get(); }

void SimpleGroundCameraMode::Initialize() {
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
  // Both Initialize and OnEnable come here, so old listeners go first; otherwise a gesture could
  // be handled twice.
  StopListening();
  if (!InputManager || !CameraDirector) return;
  UseInputManager(InputManager.Get());
  ControlCamera(*CameraDirector);
}

void SimpleGroundCameraMode::OnMouseWheel(float delta, engine::Vector2 pos) {
  // Negated because a forward turn is positive but has to shorten the distance.
  CameraDirector->ZoomDelta(-DebugMouseZoomDeltaFactor * delta, pos, /*instant=*/false, /*zoomToMousePos=*/false);
}
