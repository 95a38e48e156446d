/*
 * Saves drawing the environment in each frame of a battle by keeping it in a texture, which is
 * redrawn when the view changes. OnLateUpdate decides whether this mode applies:
 * UseBackgroundTexture turns it on, FollowView keeps the texture up to date, and DrawAll undoes
 * everything. While it is on, OnPreRender copies the texture into the main camera's target, and
 * OnPostRender stops the background camera when it is no longer needed. `_LastEnabledState` tells
 * whether the cameras are currently changed, and setting `prevFOV` to 0 requests a new image.
 */
#include "client/world/render/UseRenderTextureAsBackground.h"

#include <algorithm>
#include <cmath>

#include "client/ui/view/ViewStateTracker.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/render/Blit.h"
#include "engine/render/Frame.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

using engine::Camera;
using engine::QualitySettings;
using ReactiveViewLayer::ViewStateTracker;

REGISTER_CLASS(UseRenderTextureAsBackground, engine::Component);

// Shared by all instances and created on first use.
static engine::Ref<engine::Material> backgroundMaterial;

static std::uint32_t EnvironmentLayer() { return engine::layers::Mask({"Environment"}); }
static std::uint32_t OccluderLayer() { return engine::layers::Mask({"DepthOccluders"}); }

// The first camera found below this object is the main one, and the second draws the background.
// Forgetting the last game mode makes the next update count as a change.
void UseRenderTextureAsBackground::OnEnable() {
  std::vector<Camera*> cameras;
  Owner().GetAllInChildren(cameras, engine::Inactive::Included);
  _cam = cameras.empty() ? nullptr : cameras[0];
  _bkgCam = cameras.size() < 2 ? nullptr : cameras[1];
  if (_bkgCam) _bkgCam->SetEnabled(false);
  _LastGameMode.reset();
}

void UseRenderTextureAsBackground::OnLateUpdate() {
  const auto* tracker = ViewStateTracker::Instance();
  if (!tracker || !_cam || !_bkgCam) return;
  const ViewStateTracker::GameMode mode = tracker->CurrentState().GMode;
  const bool hasChanged = engine::SetIfChanged(_LastGameMode, mode);
  // If the screen is not drawn, the background camera would draw its texture for nothing.
  const bool isWanted = engine::render::IsDrawnToScreen() && mode == ViewStateTracker::GameMode::Combat &&
                        PerformanceManager::Instance().EnvironmentInfo().shadowQuality != eSHADOW_QUALITY::High;
  // UseBackgroundTexture is called only if the mode is wanted, because it changes the cameras. If
  // it fails, the environment is drawn normally.
  if (!isWanted || !UseBackgroundTexture()) {
    // Must be read before DrawAll, which resets `_LastEnabledState`.
    if (hasChanged || _LastEnabledState)
      engine::log::Info("<color=purple>*** CullingMask Changing: to NON COMBAT mode.</color>");
    return DrawAll();
  }
  // The next battle of a rally begins with the same view, but can have another ground, so the texture must be updated.
  if (const auto& battle = tracker->States().front(); engine::SetIfChanged(_battle, battle)) prevFOV = 0;
  FollowView();
}

void UseRenderTextureAsBackground::DrawAll() {
  // The state is reset even if a camera is gone. When the mode was already off, nothing is
  // touched, so this can run in each frame.
  const bool wasEnabled = std::exchange(_LastEnabledState, false);
  if (!wasEnabled || !_cam || !_bkgCam) return;
  // Reverses the masks set in UseBackgroundTexture: the environment returns and the occluders go.
  _cam->cullingMask = (_cam->cullingMask | EnvironmentLayer()) & ~OccluderLayer();
  _cam->clear = Camera::Clear::Sky;
  _bkgCam->SetEnabled(false);
  _shouldDisableCamera = false;
  _BackgroundSource = nullptr;
  QualitySettings::Instance().castingLayers = ~0u;
}

// ---- Background texture

bool UseRenderTextureAsBackground::Initilize(engine::Held<engine::RenderTexture>& _BackgroundSource) {
  if (!backgroundMaterial) {
    engine::Shader* shader = engine::Shader::Find("Hidden/Quillwave/BlitToNativeBackground");
    if (!shader) return false;
    backgroundMaterial = engine::MakeAsset<engine::Material>(shader);
    backgroundMaterial->keep = true;
  }
  const PerformanceManager& profile = PerformanceManager::Instance();
  const bool isNative = profile.GetRenderResolution() == eRENDER_RESOLUTION::Native;
  const float scale = isNative ? 1 : static_cast<float>(profile.GetRenderResolutionPercentage()) / 100;
  // Rounds down to an even number: 1125 pixels at 60 percent are 675, which becomes 674. The
  // minimum of 2 prevents an empty texture.
  const auto scaledToEven = [scale](int pixels) {
    return std::max(static_cast<int>(std::nearbyint(scale * static_cast<float>(pixels))) & ~1, 2);
  };
  const int width = scaledToEven(engine::screen::Width());
  const int height = scaledToEven(engine::screen::Height());
  // This is the usual way out, since the function runs in each frame while the mode is on. A
  // changed screen size or resolution setting leads to a new texture.
  if (_BackgroundSource && _BackgroundSource->Width() == width && _BackgroundSource->Height() == height) return true;
  _BackgroundSource = engine::MakeAsset<engine::RenderTexture>(width, height, 24, engine::RenderTexture::Format::ARGB32,
                                                               QualitySettings::Instance().multisampling);
  _BackgroundSource->SetName("RegionMainCameraRT");
  prevFOV = 0;  // forces an update
  return true;
}

bool UseRenderTextureAsBackground::UseBackgroundTexture() {
  static bool isErrorLogged = false;
  if (!Initilize(_BackgroundSource)) {
    if (!std::exchange(isErrorLogged, true)) {
      engine::log::Error("<Color = red>Could not find Hidden/Quillwave/BlitToNativeBackground</Color>");
    }
    return false;
  }
  // What follows is done once on entering the mode; the size check above must run each time.
  if (std::exchange(_LastEnabledState, true)) return true;
  engine::log::Info("<color=orange>*** CullingMask Changing: to COMBAT mode.</color>");
  // The main camera leaves out the environment but draws the occluders. It clears just the depth,
  // since clearing the color as well would wipe out the copied background.
  _cam->cullingMask = (_cam->cullingMask & ~EnvironmentLayer()) | OccluderLayer();
  _cam->clear = Camera::Clear::Depth;
  _bkgCam->cullingMask = EnvironmentLayer();
  // The lower order puts it ahead of the main camera, which shows the texture.
  _bkgCam->order = _cam->order - 1;
  QualitySettings::Instance().castingLayers = EnvironmentLayer();
  prevFOV = 0;
  return true;
}

// The background camera draws once more after the view has stopped moving.
void UseRenderTextureAsBackground::FollowView() {
  constexpr float kMinFar = 300;
  const engine::Matrix& localToWorld = _cam->Owner().LocalToWorld();
  // When the view stops, the background camera is still enabled, so the first unchanged frame asks
  // for it to be disabled after drawing. In the next one it is off already and the request is
  // false. A moving view never gets here, so the camera stays on.
  if (localToWorld == _PrevLocalToWorld && _cam->fieldOfView == prevFOV) {
    _shouldDisableCamera = _bkgCam->IsEnabled();
    return;
  }
  _PrevLocalToWorld = localToWorld;
  prevFOV = _cam->fieldOfView;
  _bkgCam->fieldOfView = _cam->fieldOfView;
  _bkgCam->nearClip = _cam->nearClip;
  _bkgCam->farClip = std::max(_cam->farClip, kMinFar);
  // Assigned again each time because Initilize may have replaced the texture.
  _bkgCam->target = _BackgroundSource;
  _bkgCam->SetEnabled(true);
}

void UseRenderTextureAsBackground::OnPreRender() {
  if (!_LastEnabledState || !_BackgroundSource) return;
  engine::render::Blit(_BackgroundSource.Get(), _cam->target.Get(), backgroundMaterial.Get());
}

void UseRenderTextureAsBackground::OnPostRender() {
  // Waits until rendering is done, as disabling the camera in FollowView would lose its last
  // image. Taking the request back here makes it count once.
  const bool shouldDisable = std::exchange(_shouldDisableCamera, false);
  if (shouldDisable && _bkgCam) _bkgCam->SetEnabled(false);
}
