/*
 * Swings its object along the local z axis, around the position it had in OnStart, by a sine of
 * the game time.
 */
#include "client/world/input/WorldMapHexCameraMove.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(WorldMapHexCameraMove, engine::Component);

void WorldMapHexCameraMove::OnStart() { start_ = Owner().LocalPosition(); }

void WorldMapHexCameraMove::OnUpdate() {
  constexpr float kMaxDistance = 40, kSpeed = 0.4f;
  // Computed from start_ and not from the last position, so the movement can't drift away over
  // time.
  Owner().SetLocalPosition(start_ + engine::Vector3(0, 0, kMaxDistance * std::sin(kSpeed * engine::time::Game())));
}
