#include "client/devtools/zoo/ZooSwitches.h"

#include "client/world/camera/MainGameCamera.h"

REGISTER_CLASS(ZooCombatSwitchCameras, engine::Component);
REGISTER_CLASS(ZooCombatSwitchSides, engine::Component);

void ZooCombatSwitchCameras::OnStart() {
  if (myCamera) myCamera->SetActive(false);
}

void ZooCombatSwitchCameras::SwitchCameras() {
  if (auto* main = MainGameCamera::Instance()) main->Owner().SetActive(!main->Owner().IsActive());
  if (myCamera) myCamera->SetActive(!myCamera->IsActive());
}

void ZooCombatSwitchSides::SwitchSides() {
  if (parentObject) parentObject->SetLocalRotation(parentObject->LocalRotation() * engine::AngleAxis(180, {0, 1, 0}));
}
