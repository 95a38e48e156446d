#include "client/world/camera/CameraTargetGuide.h"

REGISTER_CLASS(CameraTargetGuide, engine::Component);

// What marks the places is for who edits the scene.
void CameraTargetGuide::OnCreate() {
  if (Mount) Mount->SetActive(false);
  if (LookAtTarget) LookAtTarget->SetActive(false);
}
