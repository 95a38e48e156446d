/*
 * Draws a camera's image into a smaller part of a texture and stretches it over the screen, to
 * save work on slow devices. Before each frame, OnPreCull picks the scale from the profile and the
 * camera's movement, shrinks the viewport and redirects the camera to the texture. OnPostRender
 * undoes this and stretches the result. Both rely on `final_lowres` staying the same in between.
 * The stretch material is shared by all instances, and without it the scale stays at 1.
 */
#include "client/world/render/RendererResolution.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/core/runtime/Debug.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/render/Blit.h"
#include "engine/render/Frame.h"
#include "engine/render/Globals.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::Camera;
using engine::Rect;
using engine::Vector2;

REGISTER_CLASS(RendererResolution, engine::Component);

static constexpr Rect kWholeScreen{0, 0, 1, 1};

static engine::Ref<RendererResolution> rendererResolution;
static engine::Ref<engine::Material> stretchMaterial;  // null: renders at full resolution

RendererResolution* RendererResolution::Instance() { return rendererResolution.Get(); }

// Can be called repeatedly: it returns at once when the material exists, and tries again if the
// shader was not found before.
void RendererResolution::Initialize() {
  if (stretchMaterial) return;
  engine::Shader* shader = engine::Shader::Find("Hidden/Quillwave/Blit");
  if (!shader) return Hux::Debug::LogError("Could not find Hidden/Quillwave/Blit");
  stretchMaterial = engine::MakeAsset<engine::Material>(shader);
  stretchMaterial->keep = true;
}

void RendererResolution::OnCreate() {
  if (rendererResolution) {
    return engine::log::Info("RendererResolution has already been awoken. Destroying this userper? {}", ObjectName());
  }
  engine::log::Info("RendererResolution is awake.");
  rendererResolution = this;
  Init(Owner().Get<Camera>());
}

void RendererResolution::Init(Camera* camera) {
  if (!camera) return engine::log::Error("Camera can not be null!");
  if (m_sourceCamera) return;
  Initialize();
  m_sourceCamera = camera;
  m_mainRT = engine::MakeAsset<engine::RenderTexture>(engine::screen::Width(), engine::screen::Height(), 24);
  m_mainRT->SetName("MainCameraRT");
  engine::log::Info("*A* Camera name: {}", camera->ObjectName());
  // Without this, the first frame would count the distance from the origin as movement.
  lastPos = camera->Owner().Position();
}

// ---- Before rendering

void RendererResolution::OnPreCull() {
  ApplyFrameSync();
  if (!m_sourceCamera) return engine::log::Error("m_sourceCamera == null");
  m_mainRT->Resize(engine::screen::Width(), engine::screen::Height());
  SetNearClip();
  Rescale();
  // Has to follow Rescale, which updates the scale that IsReduced reads. At full size the camera
  // draws straight to its normal target, which saves the texture and the stretching.
  m_sourceCamera->target = IsReduced() ? m_mainRT : nullptr;
}

// The values of EFrameRate double as sync counts, so vSync2 sets 2. Comparing with the current
// count first keeps this from logging and setting it again in every frame.
void RendererResolution::ApplyFrameSync() const {
  const int syncCount = static_cast<int>(m_FrameSync);
  if (m_FrameSync == EFrameRate::undefined || engine::time::VerticalSyncCount() == syncCount) return;
  engine::log::Info("<color=orange>RenderingResolution:</color> setting vsync to {}", engine::EnumName(m_FrameSync));
  engine::time::SetTargetFrameRate(100);
  engine::time::SetVerticalSyncCount(syncCount);
}

// The cases test only lower bounds, so they must go from high to low. Heights of 500, 350, 101 and
// 50 give near planes of 350, 100, 48 and 5.
void RendererResolution::SetNearClip() const {
  const float height = m_sourceCamera->Owner().Position().y;
  m_sourceCamera->nearClip = height > 400   ? height - 150
                             : height > 300 ? height - 250
                             : height > 100 ? 48
                             : height > 50  ? 14
                                            : 5;
}

// Instance would create a manager, hence the check beforehand. A percentage of 75 gives 0.75.
float RendererResolution::BaseScale() const {
  if (!PerformanceManager::IsInitialized()) return factor_horizontal;
  const PerformanceManager& profile = PerformanceManager::Instance();
  const bool isNative = profile.GetRenderResolution() == eRENDER_RESOLUTION::Native;
  return isNative ? 1 : static_cast<float>(profile.GetRenderResolutionPercentage()) / 100;
}

void RendererResolution::Rescale() {
  constexpr float kMinScale = 0.25f, kMaxChangePerSecond = 4.33f, kRightAngle = std::numbers::pi_v<float> / 2;
  const float frameTime = engine::time::UnscaledFrameTime();
  const engine::Vector3 position = m_sourceCamera->Owner().Position();
  const engine::Vector3 velocity = (position - lastPos) * frameTime;
  // Updated even when scaling is disabled, so that enabling it later does not see a huge jump.
  lastPos = position;
  // The distance moved is multiplied by the frame time, so long frames weigh more. Moving 10 units
  // in 0.1 s gives 1, and the cosine drops to about 0.15, which kMinScale later raises to 0.25.
  // Capping the angle at 90 degrees keeps the cosine from turning negative.
  const float speedScale = std::cos(std::min(kRightAngle, glm::length(velocity) * kRightAngle * factor_downres));
  if (PerformanceManager::GetDisableDynamicResolutionScaling() || !stretchMaterial) {
    final_lowres = Vector2(1);
  } else {
    const float targetScale = std::max(kMinScale, BaseScale() * debugScale * speedScale);
    const Vector2 change =
        Vector2(targetScale, bEnableAsymetrialScaling ? factor_vertical : targetScale) - final_lowres;
    const float length = glm::length(change);
    const float maxChange = kMaxChangePerSecond * frameTime;
    // Limits the speed of the change to avoid visible jumps. At 60 frames per second a step is at
    // most about 0.072, measured across both axes, so going from 1 to 0.25 takes about 15 frames.
    // With a frame time of 0 the scale stays put, and there is no division by zero.
    final_lowres += length > maxChange ? change * (maxChange / length) : change;
  }
  AdjustForAsymetritScale(*m_sourceCamera, final_lowres.x, final_lowres.y);
}

void RendererResolution::AdjustForAsymetritScale(Camera& camera, float ResolutionScale,
                                                 float ResolutionScale_vertical) {
  static const int subRectId = engine::Property("_SourceSubRect").Id();
  // A scale of 0.5 on both axes leaves a margin of 0.25 on each side.
  const Vector2 size(ResolutionScale, ResolutionScale_vertical), from = (1.0f - size) * 0.5f;
  camera.viewport = {from.x, from.y, size.x, size.y};
  if (size.x != size.y) {
    // Starts from the camera's regular projection; otherwise the factor below would pile up from
    // frame to frame.
    camera.ResetProjection();
    engine::Matrix projection = camera.Projection();
    projection[0][0] *= size.x / size.y;
    camera.SetProjection(projection);
  }
  engine::render::Globals().SetVector(subRectId, engine::Vector4(from, size));
}

// ---- After rendering

void RendererResolution::OnPostRender() {
  if (!m_sourceCamera) return;
  if (final_lowres.x != final_lowres.y) m_sourceCamera->ResetProjection();
  m_sourceCamera->viewport = kWholeScreen;
  // The target is set only for reduced frames, so null means that there is nothing to stretch. It
  // is cleared before the stretching, so the camera no longer points to the texture.
  if (!std::exchange(m_sourceCamera->target, nullptr)) return;
  constexpr int kStretchPass = 2;
  if (engine::render::IsDrawnToScreen()) BlitToNative(*m_mainRT, nullptr, kStretchPass);
}

void RendererResolution::BlitToNative(engine::RenderTexture& source, const engine::Material* material, int pass) {
  if (!material) Initialize();
  engine::render::Blit(&source, nullptr, material ? material : stretchMaterial.Get(), pass);
}

void RendererResolution::OnDestroy() {
  engine::log::Info("*A* OnDestroyCalled on RendererResolution");
  engine::Destroy(m_mainRT);
  if (m_sourceCamera) AdjustForAsymetritScale(*m_sourceCamera, 1, 1);  // the camera may still be in use
  m_sourceCamera = nullptr;
}
