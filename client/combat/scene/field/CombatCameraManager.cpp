#include "client/combat/scene/field/CombatCameraManager.h"

#include <utility>

#include "client/world/camera/MainGameCamera.h"

REGISTER_CLASS(CombatCameraManager, engine::Component);

static engine::Ref<CombatCameraManager> combatCameraManager;
static constexpr float kDragThresholdSquared = 800;  // square of the distance in pixels

CombatCameraManager* CombatCameraManager::Instance() { return combatCameraManager.Get(); }

void CombatCameraManager::Shake(float strength) {
  GroundCameraDirector* director = combatCameraManager ? combatCameraManager->CameraDirector() : nullptr;
  if (director) director->PostEffects().addShake({0, 1, 0}, 50, strength * 0.1f, 0.7f);
}

void CombatCameraManager::OnCreate() {
  combatCameraManager = this;
  InitializeCameraDirector();
  m_cameraDirector->DisableInput();
}

void CombatCameraManager::OnDestroy() { StopListening(); }

void CombatCameraManager::InitializeCameraDirector() {
  if (const MainGameCamera* main = MainGameCamera::Instance()) {
    m_camMount = &main->Owner();
    m_camera = main->Camera();
  }
  m_cameraDirector = Owner().Add<GroundCameraDirector>();
  m_cameraDirector->Config = CameraConfig;
  ControlCamera(*m_cameraDirector);
}

void CombatCameraManager::InitScene() {
  m_cameraDirector->Initialize(m_camera.Get(), m_camMount.Get(), nullptr, kDragThresholdSquared);
  m_cameraDirector->EnableInput();
  m_isSceneReady = true;
  for (const auto& object : std::exchange(m_hidden, {})) {
    if (object) object->SetActive(true);
  }
}

void CombatCameraManager::OnLateUpdate() {
  if (m_isSceneReady) return;
  for (const auto& child : Owner().Children()) {
    if (!child->IsActive()) continue;
    m_hidden.emplace_back(child.get());
    child->SetActive(false);
  }
}

// ---- Gestures

void CombatCameraManager::OnMouseWheel(float delta, Vector2 pos) {
  CameraGestures::OnMouseWheel(DebugMouseZoomDeltaFactor * delta, pos);
}
void CombatCameraManager::OnDragStart(Vector2 startPos, Vector2 curPos) {
  if (m_dragEnabled) CameraGestures::OnDragStart(startPos, curPos);
}
void CombatCameraManager::OnDrag(Vector2 prevPos, Vector2 curPos) {
  if (m_dragEnabled) CameraGestures::OnDrag(prevPos, curPos);
}
void CombatCameraManager::OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  if (m_dragEnabled) CameraGestures::OnDragEnd(prevPos, endPos);
}
