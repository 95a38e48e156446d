/*
 * Draws buttons that switch cameras, lights, scene contents and rendering options. A component
 * asks for its button in Draw and applies a press at once; the current variant is kept in a member
 * or, for MobileSwitcher, in the setting and component that it toggles. Objects are switched
 * through SetOn, which skips empty references, so a scene may leave some out. Where the first
 * state matters, it is set in OnStart or, for the ground camera, as soon as its director exists.
 */
#include "client/devtools/debug/SceneSwitches.h"

#include <imgui/imgui.h>

#include <utility>

#include "client/world/camera/SimpleGroundCameraMode.h"
#include "engine/core/Screen.h"
#include "engine/gui/DevGui.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/SceneSettings.h"
#include "engine/scene/World.h"

using engine::DevGui;
using engine::SceneObject;

REGISTER_CLASS(QuillwaveCameraSwitcher, engine::Component);
REGISTER_CLASS(QuillwaveCombatCameraSwitcher, engine::Component);
REGISTER_CLASS(QuillwaveGridToggle, engine::Component);
REGISTER_CLASS(QuillwaveSceneHelper, engine::Component);
REGISTER_CLASS(QuillwaveSceneSwitcher, engine::Component);
REGISTER_CLASS(MobileSwitcher, engine::Component);

static void SetOn(const engine::Ref<SceneObject>& object, bool isOn) {
  if (object) object->SetActive(isOn);
}

// Gives the button a window of its own without padding, so that its corner lies exactly at `x` and
// `y`. `id` names that window: buttons with the same id in one frame would end up in one window.
bool SceneSwitch::Button(const char* id, const std::string& text, float x, float y, float width, float height) {
  ImGui::SetNextWindowPos({x, y});
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
  ImGui::Begin(id, nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_AlwaysAutoResize);
  const bool isClicked = DevGui::Button(text, {width, height});
  ImGui::End();
  ImGui::PopStyleVar();
  return isClicked;
}

bool SceneSwitch::ButtonAbove(const char* id, const std::string& text, float bottom, float width, float height) {
  constexpr float kLeft = 32;
  // On a screen 1080 pixels high, a `bottom` of 150 puts the top of the button at y = 930.
  return Button(id, text, kLeft, static_cast<float>(engine::screen::Height()) - bottom, width, height);
}

void SceneSwitch::Cycle(std::string& state, const Object& a, const Object& b, const Object& c) {
  // A state other than "A" or "B" leads to "A", so a caller can set "C" to make the next call show
  // the first object.
  state = state == "A" ? "B" : state == "B" ? "C" : "A";
  SetOn(a, state == "A");
  SetOn(b, state == "B");
  SetOn(c, state == "C");
}

// ---- Cameras

engine::Routine QuillwaveCameraSwitcher::FindDirector() {
  // The mode or its director may not exist yet when this component starts, so look again in each
  // frame. Until then a press has no effect, because Toggle returns early.
  while (!SimpleGroundCameraMode::Instance() || !SimpleGroundCameraMode::Instance()->CameraDirector)
    co_await engine::NextFrame();
  director = SimpleGroundCameraMode::Instance()->CameraDirector;
  engine::log::Info("Found Camera Director");
  Toggle();
}

void QuillwaveCameraSwitcher::Toggle() {
  if (!director || camConfigs.empty()) return;
  // camIndex starts at -1, so the first call picks 0; with three configurations, 1, 2 and again 0
  // follow. The check above also rules out a division by zero.
  camIndex = (camIndex + 1) % static_cast<int>(camConfigs.size());
  engine::log::Info("Showing Camera Config: {}", camIndex);
  buttonName = "Cam" + std::to_string(camIndex);
  director->Initialize(director->Camera(), director->CameraRigTransform(), camConfigs[camIndex].Get(),
                       /*dragSqrThreshold=*/800);
}

void QuillwaveCameraSwitcher::Draw() {
  if (ButtonAbove("CameraSwitcher", buttonName, buttonYPos, buttonWidth, buttonHeight)) Toggle();
}

void QuillwaveCombatCameraSwitcher::Draw() {
  if (ButtonAbove("CombatCameraSwitcher", "CameraToggle", 198, 228, 32)) Cycle(toggleState, CameraA, CameraB, CameraC);
}

// ---- Scene contents

void QuillwaveGridToggle::OnStart() { SetOn(GO_Debug, /*isOn=*/false); }

void QuillwaveGridToggle::Draw() {
  if (!ButtonAbove("GridToggle", "GridToggle", 260, 232, 32)) return;
  // "A" stands for hidden, as OnStart left the object, so the first press shows it.
  toggleState = toggleState == "A" ? "B" : "A";
  SetOn(GO_Debug, toggleState == "B");
}

void QuillwaveSceneHelper::OnStart() {
  const auto& world = engine::World::Instance();
  m_light = world.Find("DirectionalLight");
  m_craftingLights = world.Find("CraftingLightRig");
  m_mainCamera = world.Find("Main Camera");
  m_craftingCamera = world.Find("CameraCrafting");
  SetOn(m_craftingCamera, /*isOn=*/false);
  SetOn(m_craftingLights, /*isOn=*/false);
}

void QuillwaveSceneHelper::Draw() {
  if (!ButtonAbove("SceneHelper", "Crafting", 128, 128, 32)) return;
  // std::exchange returns the value from before the flip: the first press yields true and shows
  // the crafting view, the second yields false and brings back the town.
  const bool isCrafting = std::exchange(m_isCrafting, !m_isCrafting);
  engine::SceneSettings::Instance().reflectionIntensity = isCrafting ? 0.25f : 0.35f;
  SetOn(m_mainCamera, !isCrafting);
  SetOn(m_craftingCamera, isCrafting);
  SetOn(m_light, !isCrafting);
  SetOn(m_craftingLights, isCrafting);
}

void QuillwaveSceneSwitcher::OnStart() {
  if (DirectLight) m_light = DirectLight->Get<engine::DirectionalLight>();
  // Cycle goes from "C" to "A", so SceneA is shown first, whichever objects were active before.
  // Light must come after it, because it reads the new state.
  toggleState = "C";
  Cycle(toggleState, SceneA, SceneB, SceneC);
  Light();
}

void QuillwaveSceneSwitcher::Light() {
  const bool isA = toggleState == "A", isB = toggleState == "B";
  // The direct light follows the state even if there are no settings to take a light card.
  if (m_light) m_light->SetEnabled(isA ? directLightOnA : isB ? directLightOnB : directLightOnC);
  if (!settings) return;
  settings->stageLightingTexture = isA ? LightCardA : isB ? LightCardB : LightCardC;
  settings->ReloadLighting();
}

void QuillwaveSceneSwitcher::Draw() {
  if (!Button("SceneSwitcher", "ST", 16, 16, 64, 64)) return;
  Cycle(toggleState, SceneA, SceneB, SceneC);
  Light();
}

void MobileSwitcher::Draw() {
  // A reference, so that a press changes the shared quality setting itself.
  bool& sharesCalls = engine::QualitySettings::Instance().sharesCalls;
  if (Button("Batcher", "Toggle batcher", 32, 306, 150, 150)) sharesCalls = !sharesCalls;
  // Button comes first in the condition, so it is drawn even if there is nothing to toggle.
  if (Button("Stats", "Toggle stats", 214, 306, 150, 150) && m_srpProfiler)
    m_srpProfiler->SetEnabled(!m_srpProfiler->IsEnabled());
}
