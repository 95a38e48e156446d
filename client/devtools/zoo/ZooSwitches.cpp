/*
 * Gives developers' scenes a panel of buttons, along with two small switches for the camera and
 * the side on view. The panel looks its switches up at each draw and calls them through member
 * pointers, so it keeps no references to them.
 */
#include "client/devtools/zoo/ZooSwitches.h"

#include "client/devtools/zoo/ZooRegion.h"
#include "client/world/camera/MainGameCamera.h"

REGISTER_CLASS(ZooCombatSwitchCameras, engine::Component);
REGISTER_CLASS(ZooCombatSwitchSides, engine::Component);
REGISTER_CLASS(ZooSwitches, engine::Component);

void ZooCombatSwitchCameras::OnStart() {
  if (myCamera) myCamera->SetActive(false);
}

void ZooCombatSwitchCameras::OnDestroy() {
  if (auto* main = MainGameCamera::Instance()) main->Owner().SetActive(true);
}

void ZooCombatSwitchCameras::SwitchCameras() {
  // Both are flipped separately. Exactly one stays active because OnStart turns myCamera off,
  // provided the game's camera was on at that time.
  if (auto* main = MainGameCamera::Instance()) main->Owner().SetActive(!main->Owner().IsActive());
  if (myCamera) myCamera->SetActive(!myCamera->IsActive());
}

void ZooCombatSwitchSides::SwitchSides() {
  if (parentObject) parentObject->SetLocalRotation(parentObject->LocalRotation() * engine::AngleAxis(180, {0, 1, 0}));
}

void ZooSwitches::Draw() {
  const engine::DevGui::Panel panel("Look", {16, 700});
  const auto button = [this]<class Tool>(const char* text, void (Tool::*toggle)()) {
    // Tool is deduced from the member pointer. A scene without that switch gets no button.
    auto* tool = Owner().GetInChildren<Tool>();
    if (tool && engine::DevGui::Button(text)) (tool->*toggle)();
  };
  button("From the front", &ZooCombatSwitchCameras::SwitchCameras);
  button("The other side", &ZooCombatSwitchSides::SwitchSides);
  button("Next land", &ZooRegionCycleScenes::Toggle);
  button("Day or night", &ZooRegionToggleDayNight::Toggle);
  button("Next pattern of light", &ZooRegionCycleCookies::Toggle);
  button("Even light", &ZooRegionToggleCookie::Toggle);
  button("What grows", &ZooRegionToggleGroundCover::SwitchGroundCover);
}
