/*
 * Moves its owner for two seconds towards a point offset from its position at the start.
 */
#include "client/startup/AccountSelectCameraDirector.h"

#include "engine/core/Time.h"

namespace WylApp {

REGISTER_CLASS(AccountSelectCameraDirector, engine::Component);

static constexpr float kZoomSeconds = 2;

void AccountSelectCameraDirector::ZoomToCloudTransition() {
  StopRoutine(zoom_);
  zoom_ = StartRoutine(Zoom());
}

engine::Routine AccountSelectCameraDirector::Zoom() {
  const engine::Vector3 target = Owner().Position() + engine::Vector3(-50, -500, 300);
  for (float elapsed = 0; elapsed < kZoomSeconds; elapsed += engine::time::FrameTime()) {
    // Covers 1.5% of the remaining distance per frame, so about 84% after 120 frames.
    Owner().SetPosition(glm::mix(Owner().Position(), target, 0.015f));
    co_await engine::NextFrame();
  }
}

}  // namespace WylApp
