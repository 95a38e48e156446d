/*
 * Switches one camera between its usual rendering and replacement shaders that show a single part
 * of the image. Buttons in the panel load a shader and set a black background, or remove the
 * shader again. The camera's own background settings are saved at the start and put back when the
 * component is disabled. A further button turns the input of the ground camera on or off,
 * independently of the shaders.
 */
#include "client/devtools/debug/CameraFrameDebugger.h"

#include "client/assets/Assets.h"
#include "client/devtools/OpenOrClose.h"
#include "client/world/camera/SimpleGroundCameraMode.h"
#include "engine/gui/DevGui.h"
#include "engine/gui/DevMenu.h"
#include "engine/render/Globals.h"
#include "engine/render/Replacement.h"

using engine::Camera;
using engine::DevGui;

REGISTER_CLASS(CameraFrameDebugger, engine::Component);

static const engine::DevMenu shading("Show/Colors, light, normals", OpenOrCloseOnCamera<CameraFrameDebugger>);

// Each row gives a button: its label, and the shader asset that it loads.
static constexpr std::pair<const char*, const char*> kShaders[] = {
    {"Diffuse", "Debug/CameraDiffuse"},
    {"LightMap", "Debug/CameraLightMap"},
    {"Spherical Harmonics", "Debug/CameraSphericalHarmonics"},
    {"Specular", "Debug/CameraSpecular"},
    {"Normals", "Debug/CameraNormals"},
    {"Fog", "Debug/CameraFog"},
    {"Overdraw", "Debug/CameraOverdraw"},
};

void CameraFrameDebugger::OnStart() {
  m_camera = Owner().Get<Camera>();
  // Saved before a button can change them, since OnDisable restores these values.
  m_originalClear = m_camera->clear;
  m_originalBackground = m_camera->background;
}

void CameraFrameDebugger::OnDisable() {
  DevTool::OnDisable();
  // Without a camera there is nothing to restore, for example if OnStart has not run yet.
  if (!m_camera) return;
  engine::render::SetReplacementShader(*m_camera, nullptr);
  m_camera->clear = m_originalClear;
  m_camera->background = m_originalBackground;
}

void CameraFrameDebugger::Draw() {
  const DevGui::Panel panel("Camera", {16, 500});
  if (DevGui::Button("Original")) ShowOriginal();
  for (const auto& [name, shader] : kShaders) {
    if (DevGui::Button(name)) Show(shader);
  }
  if (DevGui::Button(m_camLock)) ToggleInput();
}

void CameraFrameDebugger::DebugCameraSettings() {
  m_camera->clear = Camera::Clear::Color;
  m_camera->background = {0, 0, 0, 1};
}

void CameraFrameDebugger::Show(const char* shader) {
  DebugCameraSettings();
  // Set for each of the shaders, not just for the one that shows overdraw.
  engine::render::Globals().SetColor("_OverdrawColor", {0.1f, 0.04f, 0.02f, 0});
  engine::render::SetReplacementShader(*m_camera, Hux::Assets::Load<engine::Shader>(shader));
}

void CameraFrameDebugger::ShowOriginal() {
  // A null shader ends the replacement, so objects are drawn with their own shaders again.
  engine::render::SetReplacementShader(*m_camera, nullptr);
  m_camera->clear = Camera::Clear::Color;
  m_camera->background = {49, 77, 121, 1};  // brighter than white
}

void CameraFrameDebugger::ToggleInput() {
  const auto* mode = SimpleGroundCameraMode::Instance();
  GroundCameraDirector* director = mode ? mode->CameraDirector.Get() : nullptr;
  // Without a ground camera the click has no effect, and the label keeps its text.
  if (!director) return;
  // Holds whether input is enabled before the click, which means that the click locks the camera.
  // The label thus shows the state after the click.
  const bool isLocked = director->IsInputEnabled();
  m_camLock = isLocked ? "Camera Locked" : "Camera Unlocked";
  if (isLocked) {
    director->DisableInput();
  } else {
    director->EnableInput();
  }
}
