#include "client/combat/scene/field/CombatCameraManager.h"

#include <utility>

#include "client/world/camera/MainGameCamera.h"
#include "client/world/input/InputManager.h"
#include "client/world/render/VerdanceClock.h"

REGISTER_CLASS(CombatCameraManager, engine::Component);

static engine::Ref<CombatCameraManager> combatCameraManager;
static constexpr float kDragThreshold = 800;  // squared, in pixels

// No battle is fought in the dark, nor in the red of the evening.
static void SetAlwaysNoon(bool isNoon) {
  if (auto* clock = VerdanceClock::Instance()) clock->IsAlwaysSunny = isNoon;
}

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

void CombatCameraManager::OnDestroy() {
  Listen(false);
  if (m_isSeen) SetAlwaysNoon(false);
}

void CombatCameraManager::InitializeCameraDirector() {
  if (const MainGameCamera* main = MainGameCamera::Instance()) {
    m_camMount = &main->Owner();
    m_camera = main->Camera();
  }
  m_cameraDirector = Owner().Add<GroundCameraDirector>();
  m_cameraDirector->Config = CameraConfig;
  Listen(true);
}

void CombatCameraManager::InitScene() {
  m_cameraDirector->Initialize(m_camera.Get(), m_camMount.Get(), nullptr, kDragThreshold);
  m_cameraDirector->EnableInput();
  m_isSeen = true;
  SetAlwaysNoon(true);
  for (const auto& object : std::exchange(m_hidden, {})) {
    if (object) object->SetActive(true);
  }
}

void CombatCameraManager::OnLateUpdate() {
  if (m_isSeen) return;
  for (const auto& child : Owner().Children()) {
    if (!child->IsActive()) continue;
    m_hidden.emplace_back(child.get());
    child->SetActive(false);
  }
}

// ---- Gestures

void CombatCameraManager::Listen(bool on) {
  InputManager* manager = InputManager::Instance();
  if (!manager) return;
  const auto set = [on](auto& event, const auto& handler) { on ? event += handler : event -= handler; };
  InputEventDispatcher& input = manager->EventDispatcher();
  using Self = CombatCameraManager;
  set(input.OnMouseWheel, engine::Action<float, Vector2>(this, &Self::OnMouseWheel));
  set(input.OnTwoPress, InputEventDispatcher::TwoFingers(this, &Self::OnTwoPress));
  set(input.OnTwoRelease, InputEventDispatcher::TwoFingers(this, &Self::OnTwoRelease));
  set(input.OnDragStart, InputEventDispatcher::TwoFingers(this, &Self::OnDragStart));
  set(input.OnDrag, InputEventDispatcher::TwoFingers(this, &Self::OnDrag));
  set(input.OnDragEnd, InputEventDispatcher::TwoFingers(this, &Self::OnDragEnd));
  set(input.OnPress, InputEventDispatcher::OneFinger(this, &Self::OnPress));
  set(input.OnRelease, InputEventDispatcher::OneFinger(this, &Self::OnRelease));
}

void CombatCameraManager::OnTwoPress(Vector2, Vector2) { m_cameraDirector->StartZoomDelta(); }
void CombatCameraManager::OnTwoRelease(Vector2, Vector2) { m_cameraDirector->StopZoomDelta(); }
void CombatCameraManager::OnMouseWheel(float delta, Vector2 pos) {
  m_cameraDirector->ZoomDelta(-DebugMouseZoomDeltaFactor * delta, pos, false, true);
}
void CombatCameraManager::OnPress(Vector2 pos) { m_cameraDirector->OnPressGround(pos); }
void CombatCameraManager::OnRelease(Vector2 pos) { m_cameraDirector->OnReleaseGround(pos); }
void CombatCameraManager::OnDragStart(Vector2 startPos, Vector2 curPos) {
  if (m_dragEnabled) m_cameraDirector->OnDragStartGround(startPos, curPos);
}
void CombatCameraManager::OnDrag(Vector2 prevPos, Vector2 curPos) {
  if (m_dragEnabled) m_cameraDirector->OnDragGround(prevPos, curPos);
}
void CombatCameraManager::OnDragEnd(Vector2 prevPos, Vector2 endPos) {
  if (m_dragEnabled) m_cameraDirector->OnDragEndGround(prevPos, endPos);
}
