#include "client/combat/scene/field/CombatCameraIntroOutroManager.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(CombatCameraIntroOutroManager, engine::Component);

static engine::Ref<CombatCameraIntroOutroManager> introOutroManager;
static constexpr float kFarSize = 2;  // zoom-out factor of an orthographic camera before the intro and after the outro

CombatCameraIntroOutroManager* CombatCameraIntroOutroManager::Instance() { return introOutroManager.Get(); }

void CombatCameraIntroOutroManager::OnCreate() { introOutroManager = this; }

void CombatCameraIntroOutroManager::DoIntro(const Vector3& startMount, const Vector3& startLookAt,
                                            const Vector3& endMount, const Vector3& endLookAt) {
  m_introStartMount = startMount;
  m_introStartLookAt = startLookAt;
  m_introEndMount = endMount;
  m_introEndLookAt = endLookAt;
  StopRoutine("Intro");
  StartRoutine(Intro(), "Intro");
}

void CombatCameraIntroOutroManager::DoOutro(const Vector3& endMount, const Vector3& endLookAt) {
  engine::log::Info("DO OUTRO ({}, {}, {}) ({}, {}, {})", endMount.x, endMount.y, endMount.z, endLookAt.x, endLookAt.y,
                    endLookAt.z);
  m_outroEndMount = endMount;
  m_outroEndLookAt = endLookAt;
  StopRoutine("Outro");
  StartRoutine(Outro(), "Outro");
}

engine::Routine CombatCameraIntroOutroManager::Intro() {
  CameraDirector->Disable();
  if (const engine::Camera* camera = CameraDirector->Camera(); camera->isOrthographic) {
    const float size = camera->orthographicSize;
    co_await EaseSize(size * kFarSize, size, IntroDuration, IntroCurve);
    CameraDirector->Enable();
    co_return;
  }
  engine::SceneObject& rig = *CameraDirector->CameraRigTransform();
  rig.SetPosition(m_introStartMount);
  rig.SetRotation(engine::LookRotation(m_introStartLookAt - m_introStartMount));
  co_await engine::NextFrame();
  CameraDirector->Enable();
  CameraDirector->MoveToGuides(m_introEndMount, m_introEndLookAt, IntroDuration, IntroDuration, IntroCurve, IntroCurve);
  co_await engine::Seconds(IntroDuration);
  CameraDirector->EnableInput();
}

engine::Routine CombatCameraIntroOutroManager::Outro() {
  if (const engine::Camera* camera = CameraDirector->Camera(); camera->isOrthographic) {
    CameraDirector->Disable();
    const float size = camera->orthographicSize;
    co_await EaseSize(size, size * kFarSize, OutroDuration, OutroCurve);
    co_return;
  }
  CameraDirector->DisableInput();
  CameraDirector->MoveToGuides(m_outroEndMount, m_outroEndLookAt, OutroDuration, OutroDuration, OutroCurve, OutroCurve);
}

engine::Routine CombatCameraIntroOutroManager::EaseSize(float from, float to, float duration, engine::Curve curve) {
  CameraDirector->Camera()->orthographicSize = from;
  co_await engine::NextFrame();
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += engine::time::FrameTime();
    const float progress = engine::Clamp01(elapsed / duration);
    CameraDirector->Camera()->orthographicSize = std::lerp(from, to, curve.At(progress));
    co_await engine::NextFrame();
  }
  CameraDirector->Camera()->orthographicSize = to;
}
