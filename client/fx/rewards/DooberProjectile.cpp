#include "client/fx/rewards/DooberProjectile.h"

#include <cmath>

#include "engine/core/Time.h"

REGISTER_CLASS(DooberProjectile, engine::Component);

void DooberProjectile::Fling(const engine::Vector3& velocity, float gravity) {
  m_velocity = velocity;
  m_gravity = gravity;
  StopRoutine(m_flight);
  m_flight = StartRoutine(Fly());
}

engine::Routine DooberProjectile::Fly() {
  constexpr float kAtRest = 0.0001f;
  engine::Vector3 place = Owner().LocalPosition();
  while (place.y > m_ground) {
    m_velocity.y += m_gravity * engine::time::FrameTime();
    place += m_velocity * engine::time::FrameTime();
    Owner().SetLocalPosition(place);
    co_await engine::NextFrame();
  }
  while (std::abs(place.y - m_ground) > kAtRest) {
    place.y = (place.y + m_ground) / 2;
    Owner().SetLocalPosition(place);
    co_await engine::NextFrame();
  }
  place.y = m_ground;
  Owner().SetLocalPosition(place);
}
