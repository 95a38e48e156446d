// For developers who inspect rendering and its cost. Each menu entry opens a tool, or closes it again.
#include <fmt/chrono.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <string>
#include <utility>

#include "client/devtools/OpenOrClose.h"
#include "client/world/camera/MainGameCamera.h"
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
    if (DevGui::Button("HIGH")) QualitySettings::Instance().maximumShaderLevel = 3000;
    if (DevGui::Button("LOW")) QualitySettings::Instance().maximumShaderLevel = 2000;
  }
};
const DevMenu detail("Drawing/Detail of shaders", OpenOrClose<LODManager>);

// Changes the resolution of the main camera: the left mouse button lowers it, the right one raises it.
struct DynamicResolution : engine::DevTool {
  // OnUpdate keeps this between 0.5 and 1. It applies to width and height alike.
  float scale = 1;
  // Holds the setting found when the tool opened, so that OnDisable can put it back.
  bool wasScalingOff = false;

  void OnEnable() override {
    DevTool::OnEnable();
    // The old value has to be read before the next line overwrites it.
    wasScalingOff = PerformanceManager::GetDisableDynamicResolutionScaling();
    PerformanceManager::SetDisableDynamicResolutionScaling(false);
    // GetOrAdd reuses a component that the camera already has, so opening the tool doesn't add a
    // second one.
    if (const auto* mainCamera = MainGameCamera::Instance()) mainCamera->Owner().GetOrAdd<RendererResolution>();
  }
  void OnDisable() override {
    DevTool::OnDisable();
    engine::DestroyNow(RendererResolution::Instance());
    PerformanceManager::SetDisableDynamicResolutionScaling(wasScalingOff);
  }
  void OnUpdate() override {
    constexpr float kStep = 0.1f, kMinimum = 0.5f;
    // From 1, one press gives 0.9 and five give about 0.5, where further presses change nothing.
    if (engine::input::WentDown(engine::input::FindButton("Fire1"))) scale = std::max(kMinimum, scale - kStep);
    if (engine::input::WentDown(engine::input::FindButton("Fire2"))) scale = std::min(1.0f, scale + kStep);
    // The scale is written at each update, so a component that appears later gets the current
    // value too.
    if (auto* resolution = RendererResolution::Instance()) resolution->debugScale = scale;
  }
  void Draw() override {
    const auto* resolution = RendererResolution::Instance();
    // Without a RendererResolution the factor is 1, and the panel shows the full screen size.
    const engine::Vector2 factor = resolution ? resolution->final_lowres : engine::Vector2(1);
    // Rounds up to whole pixels: half of 1081 is 540.5 and is shown as 541.
    const auto pixels = [](float fraction, int size) {
      return static_cast<int>(std::ceil(fraction * static_cast<float>(size)));
    };
    const DevGui::Panel panel("Resolution", {16, 400});
    // The frame time is multiplied by 1000 to give milliseconds, the unit of the GPU value beside
    // it. Being unscaled, it isn't distorted when game time is slowed down.
    DevGui::Text(fmt::format(
        "Scale: {:.3f}x{:.3f}\nResolution: {}x{}\nScaleFactor: {:.3f}x{:.3f}\nGPU: {:.3f} CPU: {:.3f}", scale, scale,
        pixels(factor.x, engine::screen::Width()), pixels(factor.y, engine::screen::Height()), factor.x, factor.y,
        engine::render::DeviceMilliseconds(), engine::time::UnscaledFrameTime() * 1000));
  }
};
const DevMenu resolution("Drawing/Resolution", OpenOrClose<DynamicResolution>);

// The R key starts and stops a recording of frames as pictures. Game time advances evenly, however long each picture
// takes.
struct FrameSequenceCapture : engine::Component {
  // The index numbers the next picture and starts again at 0 with each recording.
  int frameRate = 60, frameIndex = 0;
  std::string recordingPath;  // empty: not recording

  void OnUpdate() override {
    // The key is handled before the check below, so the frame in which R starts a recording is
    // already saved, while the frame in which R stops it is not.
    if (engine::input::WentDown(engine::Key::R)) SetRecording(recordingPath.empty());
    // The index is padded to six digits so that the files sort in the order they were taken: the
    // thirteenth picture is Capture_000012.png.
    if (!recordingPath.empty())
      engine::render::SavePicture(fmt::format("{}/Capture_{:06}.png", recordingPath, frameIndex++));
  }
  // Ends a running recording together with the tool, so that the fixed time step doesn't outlive
  // it.
  void OnDisable() override {
    if (!recordingPath.empty()) SetRecording(false);
  }
  void SetRecording(bool on) {
    // At 60 pictures per second each frame advances the game by 1/60 of a second. The division
    // must be done in floating point, as 1 / 60 in integers would be 0.
    engine::time::SetFixedStep(on ? 1 / static_cast<float>(frameRate) : 0);
    frameIndex = 0;
    // The local time, down to the second, names the folder and so keeps recordings apart. A path
    // that isn't empty is also what makes OnUpdate save pictures.
    recordingPath = on ? fmt::format("{}/SequenceCapture/{:%Y_%m_%d_%H_%M_%S}", engine::directories::Persistent(),
                                     fmt::localtime(std::time(nullptr)))
                       : "";
    engine::log::Info("{}", on ? "Pictures go to " + recordingPath : "No more pictures are taken");
  }
};
const DevMenu capture("Drawing/Record by the key R", OpenOrClose<FrameSequenceCapture>);

// Makes its camera use one draw call per object, to show what batching saves.
struct CustomWillRenderObject : engine::Component {
  // Carries the setting from OnPreCull to OnPostRender.
  bool prevEnableSRB = true;
  void OnPreCull() override {
    // Saves the old value and switches sharing off in one step. The setting belongs to the shared
    // QualitySettings, so it is changed just for the time in which this camera renders, and
    // OnPostRender must restore it.
    prevEnableSRB = std::exchange(QualitySettings::Instance().sharesCalls, false);
    engine::log::Info("Camera OnPreCull: {}", prevEnableSRB ? "True" : "False");
  }
  void OnPostRender() override {
    engine::log::Info("Camera PnPostRender: {}", prevEnableSRB ? "True" : "False");
    QualitySettings::Instance().sharesCalls = prevEnableSRB;
  }
};
// The component has to sit on the main camera whose rendering it changes, so this entry adds it
// there, or removes it if it is already present.
const DevMenu batching("Drawing/A call for each thing", [] {
  Camera* camera = Camera::Main();
  if (!camera) return;
  if (auto* before = camera->Owner().Get<CustomWillRenderObject>()) return engine::DestroyNow(before);
  camera->Owner().Add<CustomWillRenderObject>();
});

// Divides by 1024 * 1024, so 3145728 gives 3. A double keeps small differences between large
// values.
double UsedMegabytes() { return static_cast<double>(engine::platform::GetMemory().used) / 1048576; }

// Frees unused assets whenever a scene was loaded or unloaded, and logs how much memory that has saved.
struct SceneChangeHelper : engine::Component {
  // Counts loads and unloads since the last report; Sweep sets it back to 0. If two scenes change
  // before the first sweep ends, that sweep reports 2 and the second one 0.
  int scenesChanged = 0;

  void OnCreate() override { engine::log::Info("SceneChangeHelper.Awake"); }
  void OnStart() override { engine::log::Info("SceneChangeHelper.Start"); }
  void OnEnable() override {
    engine::log::Info("SceneChangeHelper.OnEnable called");
    World::Instance().onSceneLoaded += {this, &SceneChangeHelper::OnSceneLoaded};
    World::Instance().onSceneUnloaded += {this, &SceneChangeHelper::OnSceneUnLoaded};
  }
  // Mirrors OnEnable, so that disabling and enabling the component doesn't leave two subscriptions
  // behind.
  void OnDisable() override {
    engine::log::Info("SceneChangeHelper.OnDisable");
    World::Instance().onSceneLoaded -= {this, &SceneChangeHelper::OnSceneLoaded};
    World::Instance().onSceneUnloaded -= {this, &SceneChangeHelper::OnSceneUnLoaded};
  }
  void OnSceneLoaded(engine::Scene& scene, World::Mode mode) {
    ++scenesChanged;
    engine::log::Info("<color=orange>SceneChangeHelper.OnSceneLoaded: {}, mode: {}</color>", scene.Name(),
                      engine::EnumName(mode));
    StartRoutine(Sweep());
  }
  void OnSceneUnLoaded(const engine::Scene& scene) {
    ++scenesChanged;
    engine::log::Info("<color=orange>SceneChangeHelper.OnSceneUnLoaded: {}</color>", scene.Name());
    StartRoutine(Sweep());
  }
  engine::Routine Sweep() {
    // Measured before the sweep begins, so a positive result means memory was freed: 500 before
    // and 420 after are logged as 80.
    const double before = UsedMegabytes();
    // The routine pauses here until the sweep is done; measuring earlier would miss what it frees.
    co_await engine::Done(engine::SweepUnusedAssets());
    const auto megabytes = static_cast<float>(before - UsedMegabytes());
    engine::log::Info("<color=orange>** Scenes Count = {}, Change in memory = {} MB", std::exchange(scenesChanged, 0),
                      megabytes);
  }
};
const DevMenu scenes("Log/Memory that scenes leave", OpenOrClose<SceneChangeHelper>);

}  // namespace
