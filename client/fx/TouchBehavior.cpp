/*
 * Casts a ray from the main camera through the pointer in each update and passes the result to the
 * shared events. A hit raises OnTouch and, if the point has moved, OnTouchMove; a miss raises
 * NoTouch.
 */
#include "client/fx/TouchBehavior.h"

#include "engine/core/NeverDestroyed.h"
#include "engine/core/NotifyAll.h"
#include "engine/input/Input.h"
#include "engine/physics/Rays.h"
#include "engine/render/Camera.h"

REGISTER_CLASS(TouchBehavior, engine::Component);

TouchBehavior::Events& TouchBehavior::Instance() {
  static engine::NeverDestroyed<Events> events;
  return *events;
}

void TouchBehavior::OnUpdate() {
  constexpr float kMaxDistance = 1000, kMinMovement = 1e-5f;
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return;
  const Events& events = Instance();
  const auto hit = engine::CastRay(camera->ScreenToRay(engine::input::PointerPosition()), kMaxDistance);
  if (!hit) return engine::NotifyAll("TouchBehavior.NoTouch", events.NoTouch, engine::Vector3(0));
  engine::NotifyAll("TouchBehavior.OnTouch", events.OnTouch, hit->point);
  // The comparison is with the last reported point, so tiny movements add up until they are
  // reported.
  if (glm::distance(hit->point, m_previousPosition) < kMinMovement) return;
  engine::NotifyAll("TouchBehavior.OnTouchMove", events.OnTouchMove, hit->point);
  m_previousPosition = hit->point;
}
