#include "client/startup/AccountSelectCameraDirector.h"

#include <cmath>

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
    const float share = 1 - std::pow(0.985f, engine::time::FrameTime() * 60);
    Owner().SetPosition(glm::mix(Owner().Position(), target, share));
    co_await engine::NextFrame();
  }
}

}  // namespace WylApp
