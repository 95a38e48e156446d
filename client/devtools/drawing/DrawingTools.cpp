// For developers who inspect rendering and its cost. Each menu entry opens a tool, or closes it again.
#include <fmt/chrono.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <string>
#include <utility>

#include "client/devtools/OpenOrClose.h"
#include "client/world/render/PerformanceManager.h"
#include "client/world/render/RendererResolution.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/gui/DevMenu.h"
#include "engine/gui/DevTool.h"
#include "engine/input/Input.h"
#include "engine/platform/Directories.h"
#include "engine/platform/Platform.h"
#include "engine/render/Frame.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/World.h"

using engine::Camera;
using engine::DevGui;
using engine::DevMenu;
using engine::QualitySettings;
using engine::World;

namespace {

// Limits the level of detail of shaders.
struct LODManager : engine::DevTool {
  void Draw() override {
    const DevGui::Panel panel("LOD:", {16, 216});
    if (DevGui::Button("HIGH")) PerformanceManager::SetShaderLevel(3000);
    if (DevGui::Button("MEDIUM")) PerformanceManager::SetShaderLevel(1200);
    if (DevGui::Button("LOW")) PerformanceManager::SetShaderLevel(1100);
  }
};
const DevMenu detail("Drawing/Detail of shaders", OpenOrClose<LODManager>);

// Changes the resolution in battles.
struct DynamicResolution : engine::DevTool {
  float scale = 1;
  bool wasScalingOff = false;  // as on devices that draw at full resolution

  void OnEnable() override {
    DevTool::OnEnable();
    wasScalingOff = PerformanceManager::GetDisableDynamicResolutionScaling();
    PerformanceManager::SetDisableDynamicResolutionScaling(false);
  }
  void OnDisable() override {
    DevTool::OnDisable();
    SetScale(1);
    PerformanceManager::SetDisableDynamicResolutionScaling(wasScalingOff);
  }
  void SetScale(float wanted) {
    scale = std::clamp(wanted, 0.5f, 1.0f);
    if (auto* resolution = RendererResolution::Instance()) resolution->factor_horizontal = scale;
  }
  void Draw() override {
    SetScale(scale);  // a battle may have begun since the last click
    const auto pixels = [this](int size) { return static_cast<int>(std::ceil(scale * static_cast<float>(size))); };
    const DevGui::Panel panel("Resolution", {16, 400});
    DevGui::Text(fmt::format("Scale: {:.3f}\nResolution: {}x{}\nFrame: {:.3f} ms", scale,
                             pixels(engine::screen::Width()), pixels(engine::screen::Height()),
                             engine::time::UnscaledFrameTime() * 1000));
    if (DevGui::Button("Lower")) SetScale(scale - kStep);
    if (DevGui::Button("Higher")) SetScale(scale + kStep);
  }
  static constexpr float kStep = 0.1f;
};
const DevMenu resolution("Drawing/Resolution", OpenOrClose<DynamicResolution>);

// The R key starts and stops a recording of frames as pictures. Game time advances evenly, however long each picture
// takes.
struct FrameSequenceCapture : engine::Component {
  int frameRate = 60, frameIndex = 0;
  std::string recordingPath;  // empty: not recording

  void OnUpdate() override {
    if (engine::input::WentDown(engine::Key::R)) SetRecording(recordingPath.empty());
    if (!recordingPath.empty())
      engine::render::SavePicture(fmt::format("{}/Capture_{:06}.png", recordingPath, frameIndex++));
  }
  void OnDisable() override {
    if (!recordingPath.empty()) SetRecording(false);
  }
  void SetRecording(bool on) {
    engine::time::SetFixedStep(on ? 1 / static_cast<float>(frameRate) : 0);
    frameIndex = 0;
    recordingPath = on ? fmt::format("{}/SequenceCapture/{:%Y_%m_%d_%H_%M_%S}", engine::directories::Persistent(),
                                     fmt::localtime(std::time(nullptr)))
                       : "";
    engine::log::Info("{}", on ? "Pictures go to " + recordingPath : "No more pictures are taken");
  }
};
const DevMenu capture("Drawing/Record by the key R", OpenOrClose<FrameSequenceCapture>);

// Makes its camera use one draw call per object, to show what batching saves.
struct CustomWillRenderObject : engine::Component {
  bool prevEnableSRB = true;
  void OnPreCull() override { prevEnableSRB = std::exchange(QualitySettings::Instance().sharesCalls, false); }
  void OnPostRender() override { QualitySettings::Instance().sharesCalls = prevEnableSRB; }
};
const DevMenu batching("Drawing/A call for each thing", [] {
  Camera* camera = Camera::Main();
  if (!camera) return;
  if (auto* before = camera->Owner().Get<CustomWillRenderObject>()) return engine::DestroyNow(before);
  camera->Owner().Add<CustomWillRenderObject>();
});

double UsedMegabytes() { return static_cast<double>(engine::platform::GetMemory().used) / 1048576; }

// Frees unused assets after each scene load, and logs how much memory that has saved.
struct SceneChangeHelper : engine::Component {
  int scenesChanged = 0;

  void OnEnable() override { World::Instance().onSceneLoaded += {this, &SceneChangeHelper::OnSceneLoaded}; }
  void OnDisable() override { World::Instance().onSceneLoaded -= {this, &SceneChangeHelper::OnSceneLoaded}; }
  void OnSceneLoaded(engine::Scene&, World::Mode) {
    ++scenesChanged;
    StartRoutine(Sweep());
  }
  engine::Routine Sweep() {
    const double before = UsedMegabytes();
    co_await engine::Done(engine::SweepUnusedAssets());
    if (scenesChanged == 0) co_return;
    const double megabytes = before - UsedMegabytes();
    engine::log::Info("Scenes Count = {}, Change in memory = {:.1f} MB", std::exchange(scenesChanged, 0), megabytes);
  }
};
const DevMenu scenes("Log/Memory that scenes leave", OpenOrClose<SceneChangeHelper>);

}  // namespace
