#include "client/combat/hud/CombatUIWindow.h"

#include "client/world/camera/CameraToggle.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(CombatUIWindow, Hux::Window);

void CombatUIWindow::SetupWindow() {
  CombatWindow::SetupWindow();
  Owner().GetInChildren<CameraToggle>(true)->InitializeCameraToggle(m_simKnob);
}
