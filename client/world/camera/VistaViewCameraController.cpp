/*
 * Swings the director's camera to a low viewpoint built from its current position and heading, and
 * later sends it back. EnterVistaView stores the look-at point and zoom that ExitVistaView needs,
 * so the two work as a pair and leaving without having entered does nothing. Two child objects
 * hold the computed camera position and look-at point.
 */
#include "client/world/camera/VistaViewCameraController.h"

#include <utility>

#include "client/fx/CurveManager.h"

REGISTER_CLASS(VistaViewCameraController, engine::Component);

using engine::Vector3;

static constexpr float kVistaIntroSeconds = 1, kVistaOutroSeconds = 0.3f;

static engine::Ref<VistaViewCameraController> vistaViewController;

VistaViewCameraController* VistaViewCameraController::Instance() { return vistaViewController.Get(); }

void VistaViewCameraController::OnCreate() {
  vistaViewController = this;
  m_camMount = engine::SceneObject::Create("VistaCamMount", &Owner());
  m_camLookAt = engine::SceneObject::Create("VistaCamLookAt", &Owner());
}

void VistaViewCameraController::EnterVistaView() {
  if (!m_camDirector || !m_camDirector->Camera()) return;
  m_inView = true;
  // Read before MoveToGuides, which takes the camera away from this view.
  m_prevLookAt = m_camDirector->CurrentLookAtPoint();
  m_prevZoom = m_camDirector->TargetZoom();

  const engine::SceneObject& camera = m_camDirector->Camera()->Owner();
  const Vector3 at = camera.Position();
  const Vector3 forward = camera.Forward() * Vector3(1, 0, 1);
  // The camera itself moves back by MountBackDist, so this point is placed that much nearer: with
  // a level view and the defaults, 10 - 5 = 5 ahead of the old position and 10 ahead of the new
  // one.
  const Vector3 lookAt = at + forward * (ForwardDist - MountBackDist);
  m_camLookAt->SetPosition({lookAt.x, LookAtHeight, lookAt.z});
  m_camMount->SetPosition(Vector3(at.x, MountHeight, at.z) - forward * MountBackDist);
  const CurveManager& curves = CurveManager::Instance();
  m_camDirector->MoveToGuides(m_camMount->Position(), m_camLookAt->Position(), kVistaIntroSeconds, kVistaOutroSeconds,
                              curves.ZoomInToTarget, curves.ZoomOutFromTarget);
}

void VistaViewCameraController::ExitVistaView() {
  // Clears the flag even if the director is gone, and makes a second call harmless.
  const bool wasInView = std::exchange(m_inView, false);
  if (!wasInView || !m_camDirector) return;
  const engine::Curve& curve = CurveManager::Instance().ZoomInToTarget;
  m_camDirector->MoveTo(m_prevLookAt, m_prevZoom, kVistaOutroSeconds, curve, curve);
}
