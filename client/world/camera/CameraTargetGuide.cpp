#include "client/world/camera/CameraTargetGuide.h"

REGISTER_CLASS(CameraTargetGuide, engine::Component);

// Hides the markers, which are only for editing the scene.
void CameraTargetGuide::OnCreate() {
  if (Mount) Mount->SetActive(false);
  if (LookAtTarget) LookAtTarget->SetActive(false);
}
