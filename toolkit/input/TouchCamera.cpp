/*
 * Keeps a list of the enabled touch cameras, from which HitTest takes the cameras to try, front to
 * back.
 */
#include "toolkit/input/TouchCamera.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace toolkit {

REGISTER_CLASS(TouchCamera, engine::Component);

static std::vector<TouchCamera*> touchCameras;  // the enabled cameras, in the order in which they were enabled

engine::Camera* TouchCamera::GetCamera() const { return Owner().Get<engine::Camera>(); }

void TouchCamera::OnEnable() { touchCameras.push_back(this); }
void TouchCamera::OnDisable() { std::erase(touchCameras, this); }

std::vector<engine::Camera*> TouchCamera::All() {
  std::vector<engine::Camera*> cameras;
  for (const TouchCamera* touchCamera : touchCameras) {
    if (engine::Camera* camera = touchCamera->GetCamera(); camera && camera->IsActiveAndEnabled())
      cameras.push_back(camera);
  }
  // After the reversal, the highest order comes first, and among equal orders the camera enabled
  // last: A, B and C with orders 0, 1 and 1 give C, B, A.
  std::ranges::stable_sort(cameras, {}, &engine::Camera::order);
  std::ranges::reverse(cameras);
  return cameras;
}

engine::Camera* TouchCamera::Main() {
  const auto cameras = All();
  return cameras.empty() ? nullptr : cameras.front();
}

}  // namespace toolkit
