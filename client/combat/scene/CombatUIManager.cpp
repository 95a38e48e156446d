/*
 * Opens a battle's windows and forwards taps and presses on the ground to the entities. Initialize
 * must run first, since it stores the camera and starts listening for input. Both kinds of input
 * then meet in Handle, which turns the screen point into a ground position and drops it if there
 * is none.
 */
#include "client/combat/scene/CombatUIManager.h"

#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/health/HealthBarWindow.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/physics/Rays.h"

REGISTER_CLASS(CombatUIManager, engine::Component);

const CombatUIManager::Vector3 CombatUIManager::INVALID_POS{-99, -99, -99};

void CombatUIManager::Initialize(std::shared_ptr<WylCombatSim::SimContextKnob> knob) {
  m_simKnob = std::move(knob);
  m_gameCamera = MainGameCamera::Instance()->Camera();
  HealthBarWindow::Create(m_simKnob);
  CombatStateWindow::Create(m_simKnob);
  Listen(&InputEventDispatcher::OnTap, &CombatUIManager::OnTap);
  Listen(&InputEventDispatcher::OnPress, &CombatUIManager::OnPress);
  CombatUIWindow::Create(m_simKnob);
}

CombatUIManager::Vector3 CombatUIManager::GetGroundPos(Vector2 screenPoint) const {
  constexpr float kMaxDistance = 400;
  if (!m_gameCamera) return INVALID_POS;
  // Ignores what the camera does not draw, such as UI widgets.
  const auto hit = engine::CastRay(m_gameCamera->ScreenToRay(screenPoint), kMaxDistance, m_gameCamera->cullingMask);
  // The layer is checked after the ray has hit, so an object standing in front of the ground gives
  // INVALID_POS and not the ground behind it.
  return hit && m_groundMask.Has(hit->collider->Owner().Layer()) ? hit->point : INVALID_POS;
}

void CombatUIManager::Handle(Vector2 screenPoint, bool tap) {
  const Vector3 point = GetGroundPos(screenPoint);
  auto* entities = WylGameplay::SimEntityManager::GetInstance();
  if (entities && point != INVALID_POS) entities->HandlePress(point, tap);
}
