/*
 * Moves an object frame by frame under gravity until it reaches the ground level, then eases its
 * height onto that level.
 */
#include "client/fx/rewards/DooberProjectile.h"

#include <cmath>

#include "engine/core/Time.h"

REGISTER_CLASS(DooberProjectile, engine::Component);

void DooberProjectile::Fling(const engine::Vector3& velocity, float gravity) {
  m_velocity = velocity;
  m_gravity = gravity;
  // Ends the earlier flight, as two routines would otherwise move the object at once.
  StopRoutine(m_flight);
  m_flight = StartRoutine(Fly());
}

engine::Routine DooberProjectile::Fly() {
  constexpr float kRestTolerance = 0.0001f;
  engine::Vector3 position = Owner().LocalPosition();
  while (position.y > m_ground) {
    m_velocity.y += m_gravity * engine::time::FrameTime();
    position += m_velocity * engine::time::FrameTime();
    Owner().SetLocalPosition(position);
    co_await engine::NextFrame();
  }
  // The last step of the fall usually ends below the ground. Halving the distance each frame lifts
  // the object smoothly: from 0.48 below, 13 frames bring it within the tolerance. An object that
  // starts below the ground skips the fall and rises the same way.
  while (std::abs(position.y - m_ground) > kRestTolerance) {
    position.y = (position.y + m_ground) / 2;
    Owner().SetLocalPosition(position);
    co_await engine::NextFrame();
  }
  position.y = m_ground;
  Owner().SetLocalPosition(position);
}
