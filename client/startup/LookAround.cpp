/*
 * Moves a camera over the ground by touch and wheel. Input changes just the targets, center and
 * distance, and Glide then brings the shown values closer to them and places the camera.
 */
#include "client/startup/LookAround.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

REGISTER_CLASS(LookAround, engine::Component);

using engine::Vector2;
using engine::Vector3;

void LookAround::OnStart() {
  camera_ = Owner().Get<engine::Camera>();
  home_ = shownCenter_ = center;
  shownDistance_ = distance;
}

void LookAround::OnUpdate() {
  if (!camera_) return;
  const auto touches = engine::input::Touches();
  if (touches.size() == 1) Drag(touches[0].position - touches[0].delta, touches[0].position);
  if (touches.size() == 2) {
    const Vector2 now = touches[0].position - touches[1].position;
    // Takes back both fingers' movements to get their gap in the last frame.
    const Vector2 before = now - touches[0].delta + touches[1].delta;
    // Fingers that go from 50 to 100 apart halve the distance. The minimum of 1 prevents a
    // division by zero.
    distance *= std::max(glm::length(before), 1.0f) / std::max(glm::length(now), 1.0f);
  }
  // An axis value of 0.5 halves the distance, and 0 leaves it alone.
  distance *= std::exp2(-2 * engine::input::Axis("Mouse ScrollWheel"));
  distance = std::clamp(distance, nearest, farthest);
  Glide();
}

// The point of the ground that was under the finger stays there.
void LookAround::Drag(Vector2 from, Vector2 to) {
  const engine::Plane ground = engine::Plane::Through(center, {0, 1, 0});
  const engine::Ray before = camera_->ScreenToRay(from), now = camera_->ScreenToRay(to);
  const auto start = ground.Meet(before), end = ground.Meet(now);
  if (!start.hit || !end.hit) return;
  const Vector3 away = center + before.At(start.distance) - now.At(end.distance) - home_;
  // Shortens the way from home to `reach`: 25 with a reach of 10 is scaled by 0.4.
  center = home_ + away * std::min(1.0f, reach / std::max(glm::length(away), 1e-3f));
}

void LookAround::Glide() {
  // The exponential makes the glide equally fast at any frame rate.
  const float share = 1 - std::exp(-12 * engine::time::UnscaledFrameTime());
  shownCenter_ = engine::Lerp(shownCenter_, center, share);
  shownDistance_ = engine::Lerp(shownDistance_, distance, share);
  const engine::Quaternion view = engine::FromEuler({tilt, turn, 0});
  Owner().SetLocalRotation(view);
  Owner().SetLocalPosition(shownCenter_ - view * Vector3(0, 0, shownDistance_));
}

}  // namespace Hux
