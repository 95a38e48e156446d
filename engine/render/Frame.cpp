/*
 * Runs a frame from start to end: it passes time, light and reflections to the shaders, clears the
 * screen, renders the cameras in order, adds the GUI and copies the result to the window if there
 * is one. Flags shared by these functions decide whether the screen takes part; a request made
 * between frames overrides the caller's choice once. The counters that drawing fills are moved
 * aside at the end of the frame, so readers see the totals of a finished frame, not of the current
 * one.
 */
#include "engine/render/Frame.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Stream.h"
#include "engine/core/Time.h"
#include "engine/render/Device.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/DrawList.h"
#include "engine/render/Gl.h"
#include "engine/render/Globals.h"
#include "engine/render/GuiPainter.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/SceneSettings.h"
#include "engine/scene/SceneObject.h"

namespace engine::render {
namespace {

void SetLight() {
  static const int direction = Property("_SunDirection").Id();
  static const int color = Property("_SunColor").Id();
  static const int sky = Property("_AmbientSky").Id();
  static const int equator = Property("_AmbientEquator").Id();
  static const int ground = Property("_AmbientGround").Id();
  const auto scaled = [](const Color& light, float intensity) {
    return Vector4(light.r, light.g, light.b, light.a) * intensity;
  };
  const DirectionalLight* sun = DirectionalLight::Sun();
  // Without a sun, the direction still points straight down, so that shaders get a vector of
  // length 1, while the color of zero removes its light.
  Globals().SetVector(direction, Vector4(sun ? sun->Owner().Forward() : Vector3(0, -1, 0), 0));
  Globals().SetVector(color, sun ? scaled(sun->color, sun->intensity) : Vector4(0));

  const SceneSettings& scene = SceneSettings::Instance();
  const bool isGradient = scene.ambientMode == SceneSettings::AmbientMode::Trilight;
  // Without a gradient, sky, equator and ground get the same color, so shaders can blend the three
  // in either mode.
  Globals().SetVector(sky, scaled(isGradient ? scene.ambientSky : scene.ambientLight, scene.ambientIntensity));
  Globals().SetVector(equator, scaled(isGradient ? scene.ambientEquator : scene.ambientLight, scene.ambientIntensity));
  Globals().SetVector(ground, scaled(isGradient ? scene.ambientGround : scene.ambientLight, scene.ambientIntensity));
}

// Shaders compute reflections only if the scene has something to reflect.
void SetReflections() {
  static const int picture = Property("_ReflectionTex").Id();
  static const int intensity = Property("_ReflectionIntensity").Id();
  static const Property keyword("REFLECTIONS");
  const SceneSettings& scene = SceneSettings::Instance();
  Globals().SetTexture(picture, scene.reflection);
  Globals().SetFloat(intensity, scene.reflectionIntensity);
  GlobalKeywords().Set(keyword, scene.reflection && scene.reflectionIntensity > 0);
}

void ClearScreen() {
  RenderTexture::SetActive(nullptr);
  if (!RenderTexture::BindActiveToDraw()) return;
  // glClear obeys the write masks for color, depth and stencil, so whatever the last pass left
  // behind must be reset first.
  PassState::ApplyDefaults();
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

// Draws the cameras in their order. The callbacks of one may disable or destroy others.
void DrawCameras() {
  // Static, so that its storage is reused and steady frames allocate nothing. It holds Refs
  // because a camera may be gone by the time its turn comes.
  static std::vector<Ref<Camera>> cameras;
  cameras.clear();
  for (Camera* camera : Camera::All()) {
    const auto isLater = [camera](const Ref<Camera>& other) { return other->order > camera->order; };
    // Inserts before the first camera with a greater order, so cameras of equal order keep their
    // sequence: orders 0, -1, 0 become -1, 0, 0.
    cameras.insert(std::ranges::find_if(cameras, isLater), camera);
  }
  for (const Ref<Camera>& camera : cameras) {
    if (!camera || !camera->IsActiveAndEnabled()) continue;
    Guarded([&] { return "rendering the camera " + camera->ObjectName(); }, [&] { camera->Render(); });
  }
}

// Measures how long the device takes for what is drawn while this exists. The result comes later, so two queries take
// turns.
class DeviceTimer {
 public:
  DeviceTimer() {
    // Taking the request resets it, so measuring stops when DeviceMilliseconds is no longer
    // called. Elapsed time queries are a feature of desktop OpenGL, hence the last condition.
    if (!std::exchange(isWanted, false) || !Device::Current() || !epoxy_is_desktop_gl()) return;
    gl::Handle& query = (*queries)[next];
    if (query) {
      GLuint isAvailable = 0;
      glGetQueryObjectuiv(query.Name(), GL_QUERY_RESULT_AVAILABLE, &isAvailable);
      // Asking for a result that is not ready would block until the device has finished. This
      // frame goes unmeasured instead, and the next one asks the same query again.
      if (!isAvailable) return;
      GLuint64 nanoseconds = 0;
      glGetQueryObjectui64v(query.Name(), GL_QUERY_RESULT, &nanoseconds);
      milliseconds = static_cast<float>(nanoseconds) / 1e6f;
    } else {
      query.Make();
    }
    glBeginQuery(GL_TIME_ELAPSED, query.Name());
    isRunning_ = true;
  }
  ~DeviceTimer() {
    if (!isRunning_) return;
    glEndQuery(GL_TIME_ELAPSED);
    // Moves on only after a measured frame, so the next timer reads the older of the two queries.
    next = 1 - next;
  }

  static inline bool isWanted = false;
  static inline float milliseconds = 0;  // latest result

 private:
  static inline NeverDestroyed<std::array<gl::Handle, 2>> queries{
      std::array{gl::Handle(gl::Handle::Kind::Query), gl::Handle(gl::Handle::Kind::Query)}};
  static inline std::size_t next = 0;
  bool isRunning_ = false;
};

bool isDrawnToScreen = true, isScreenRequested = false;
DrawStatistics lastStatistics;

}  // namespace

bool IsDrawnToScreen() { return isDrawnToScreen; }

void DrawNextFrameToScreen() { isScreenRequested = true; }

const DrawStatistics& LastStatistics() { return lastStatistics; }

float DeviceMilliseconds() {
  DeviceTimer::isWanted = true;
  return DeviceTimer::milliseconds;
}

std::string DrawStatistics::ToText() const {
  return fmt::format("calls {}\ninstances {}\ntriangles {}\nmaterials {}\ncasters {}\nbytes {}\npixels {}\n", calls,
                     instances, triangles, materials, casters, bytes, pixels);
}

void DrawFrame(bool drawsToScreen) {
  // Lives until the end of the function, so the GUI and the copy to the window are measured, too.
  const DeviceTimer timer;
  isDrawnToScreen = isScreenRequested || drawsToScreen;
  // Reset before the cameras run, so a request from one of their callbacks counts for the next
  // frame.
  isScreenRequested = false;
  static const int timeId = Property("_Time").Id();
  static const int limit = Property("_TextureLimit").Id();
  ViewValues().SetFloat(timeId, time::Game());
  ViewValues().SetInt(limit, QualitySettings::Instance().textureLimit);
  SetLight();
  SetReflections();
  ClearScreen();
  DrawCameras();  // even without a device: other code relies on their callbacks
  if (isDrawnToScreen) {
    DrawGui();
    // If the screen was skipped, the calls are kept, because EnsureDrawnToScreen may draw this
    // frame again and needs them.
    DrawList::ForgetCalls();
  }
  RenderTexture::FreeUnusedTemporaries();
  lastStatistics = std::exchange(statistics, {});
  if (Device::Current() && Device::Current()->HasWindow()) RenderTexture::Screen().CopyToWindow();
}

void Draw(const DrawCall& call) {
  if (Device::Current()) DrawList::AddCall(call);
}

void ForgetDraws() { DrawList::ForgetCalls(); }

void EnsureDrawnToScreen() {
  if (!isDrawnToScreen) DrawFrame();
}

bool SavePicture(const std::string& file) {
  if (!Device::Current()) {
    log::Error("cannot save {}: this machine draws nothing", file);
    return false;
  }
  EnsureDrawnToScreen();
  RenderTexture& screen = RenderTexture::Screen();
  RenderTexture* previousTarget = RenderTexture::Active();
  // ReadPixels reads from the active target, so the screen becomes active for a moment and the
  // previous target is restored afterwards.
  RenderTexture::SetActive(nullptr);
  Texture picture(screen.Width(), screen.Height(), Texture::Format::RGB24, /*hasMipLevels=*/false);
  picture.ReadPixels({0, 0, static_cast<float>(screen.Width()), static_cast<float>(screen.Height())});
  RenderTexture::SetActive(previousTarget);
  return Guarded("saving the picture " + file, [&] {
    // A bare name such as "a.png" has an empty parent path, which cannot be created. The absolute
    // path has the current directory as its parent.
    std::filesystem::create_directories(std::filesystem::absolute(file).parent_path());
    FileStream stream = FileStream::Create(file);
    stream.Write(picture.EncodePng());
    stream.Close();
  });
}

}  // namespace engine::render
