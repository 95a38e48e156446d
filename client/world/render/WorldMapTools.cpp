// Developer tools for the look of the map.

#include "client/assets/Assets.h"
#include "client/world/render/TerrainChunkManager.h"
#include "engine/gui/DevMenu.h"
#include "engine/render/Camera.h"
#include "engine/render/Globals.h"
#include "engine/render/Replacement.h"
#include "engine/scene/SceneObject.h"

using engine::Camera;
using engine::DevMenu;

// Makes its camera draw everything with one shader.
struct WorldMapDebugCamera : engine::Component {
  engine::Held<engine::Shader> replaceShader = Hux::Assets::Load<engine::Shader>("Debug/CameraOverdraw");
  engine::Color treeColor{0.03f, 0.03f, 0.03f, 1};  // color of pixels that are drawn once

  void OnEnable() override {
    // The color is a global shader value rather than one of the camera's; OnDisable takes back the
    // shader but leaves this value set.
    engine::render::Globals().SetColor("_OverdrawColor", treeColor);
    if (const auto* camera = Owner().Get<Camera>()) engine::render::SetReplacementShader(*camera, replaceShader.Get());
  }
  void OnDisable() override {
    if (const auto* camera = Owner().Get<Camera>()) engine::render::SetReplacementShader(*camera, nullptr);
  }
};
static const DevMenu overdraw("Show/How often pixels are drawn", [] {
  Camera* camera = Camera::Main();
  if (!camera) return;
  // Whether the main camera has the component is the only record of the switch, so choosing the
  // entry again removes what the last choice added.
  if (auto* debugCamera = camera->Owner().Get<WorldMapDebugCamera>()) return engine::Destroy(debugCamera);
  camera->Owner().Add<WorldMapDebugCamera>();
});

static const DevMenu terrainModes("Drawing/The map's terrain in another way", [] {
  auto* terrain = TerrainChunkManager::GetInstance();
  if (!terrain) return;
  const auto count = engine::EnumMembers<TerrainChunkManager::Mode>().size();
  // Steps to the next mode and wraps around: with three modes, 2 becomes (2 + 1) % 3 = 0. This
  // needs the values of Mode to run from 0 without gaps, since the count serves as the limit.
  const auto next = static_cast<TerrainChunkManager::Mode>((static_cast<std::size_t>(terrain->GetMode()) + 1) % count);
  terrain->SetMode(next);
  engine::log::Info("The terrain is drawn by {}", engine::EnumName(next));
});
