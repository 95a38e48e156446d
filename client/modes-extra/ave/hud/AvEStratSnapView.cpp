/*
 * Photographs a map with the shared capture camera and puts the picture into a texture widget.
 * Mounting and each update pass the map to the fog and then request a capture. Requests are
 * ignored until the FogInitialized action arrives; after that, StartCapture merges those that come
 * close together, CaptureSoon waits, and Capture takes the picture from the latest props.
 */
#include "client/modes-extra/ave/hud/AvEStratSnapView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/assets/TextureUtils.h"
#include "client/core/runtime/Coroutines.h"
#include "client/fx/CurveManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/CameraCapture.h"
#include "client/world/camera/WorldCameraStore.h"
#include "engine/core/SetIfChanged.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

using engine::RenderTexture;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;

ReactiveViewLayer::ElementPtr AvEStratSnapView::Render() {
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("AvEStratSnapView", "UI/SharedComponents/AvE/AvEStratSnapWidget"));
  widget->Add(Bind("Texture"));
  // The map's id is part of the group's name, so the fog of one map is not taken for that of
  // another.
  widget->Add(Group("Fog over " + props->instanceData->_id))->Add(Prefab("FogController", "AvE_fog_controller_pre"));
  return root;
}

void AvEStratSnapView::ComponentDidMount() {
  Dispatcher::RegisterHandler(this, &AvEStratSnapView::OnFogInitialzed);
  UpdateFromProps();
}

// Mirrors the registration in ComponentDidMount, so that the dispatcher does not call a view that
// has been unmounted.
void AvEStratSnapView::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &AvEStratSnapView::OnFogInitialzed);
}

void AvEStratSnapView::OnFogController(AvEFogController* controller) {
  // The old helper goes first, because it was built on the previous controller; with a null
  // controller there is then no helper at all, and UpdateFromProps skips the fog.
  fogHelper.reset();
  if (!controller) return;
  controller->InitForCapture(props->instanceData->mapWidth, props->instanceData->mapHeight);
  fogHelper.emplace(*controller);
}

void AvEStratSnapView::OnFogInitialzed(const AvE::FogInitialized&) {
  // Stays true from here on. Earlier requests were dropped, so this handler has to ask for the
  // first picture itself.
  initialized = true;
  StartCapture();
}

void AvEStratSnapView::UpdateFromProps() {
  // The fog is changed without animation, since a picture taken two frames later would otherwise
  // show it halfway.
  if (fogHelper) fogHelper->UpdateFog(props->instanceData.get(), props->openNodeMap, /*animate=*/false);
  StartCapture();
}

// ---- Capturing

void AvEStratSnapView::StartCapture() {
  // The order matters: while the fog isn't ready, isCapturing_ must not be set, as nothing would
  // reset it. SetIfChanged returns false if a capture is already pending, so three updates within
  // the wait lead to one picture.
  if (!initialized || !engine::SetIfChanged(isCapturing_, /*value=*/true)) return;
  Hux::Coroutines::Run(CaptureSoon(this));
}

// Waits two frames, so that the fog has applied its latest changes.
engine::Routine AvEStratSnapView::CaptureSoon(engine::Ref<AvEStratSnapView> view) {
  co_await engine::NextFrame();
  co_await engine::NextFrame();
  // The view may have been destroyed during the wait, hence the Ref and this check.
  if (!view) co_return;
  // Reset before Capture, which can return early; later updates can then still request a picture.
  view->isCapturing_ = false;
  view->Capture();
}

void AvEStratSnapView::Capture() {
  const engine::Camera* world = WorldCameraStore::Instance().Camera();
  if (!world) return engine::log::Error("World Camera null");
  const CaptureCameraRenderer* captureRenderer = CaptureCameraRenderer::Instance();
  engine::Camera* camera = captureRenderer ? captureRenderer->cam.Get() : nullptr;
  if (!camera) return engine::log::Error("Capture Camera null");
  if (!fogController) return engine::log::Error("Fog Controller null");
  if (!tex) return;

  const AvE::InstanceData& map = *props->instanceData;
  constexpr int kMargin = 3;  // hexes around the islands
  // Uses the whole map unless the islands' extents are known. Extents of q from 5 to 11 become 2
  // to 14 with the margin, which puts the centre at 8.
  HexPos low{0, 0}, high{map.mapWidth - 1, map.mapHeight - 1};
  if (map.extents) {
    low = {map.extents->min.q - kMargin, map.extents->min.r - kMargin};
    high = {map.extents->max.q + kMargin, map.extents->max.r + kMargin};
  }
  constexpr float kCameraHeight = 150;
  const HexPos center{(low.q + high.q) / 2, (low.r + high.r) / 2};
  const float aspect = static_cast<float>(std::max(tex->Width(), 1)) / static_cast<float>(std::max(tex->Height(), 1));
  const CurveManager& settings = CurveManager::Instance();
  const int width = std::max(settings.BlurResolution, 1);
  // The height follows from the widget's shape and is rounded up: a width of 256 at aspect 1.5
  // gives 171. The lower limits of 1 here and above prevent empty textures and division by zero.
  const int height = std::max(static_cast<int>(std::ceil(static_cast<float>(width) / aspect)), 1);
  // Comes before the other settings, which override parts of what is copied from the world camera.
  camera->CopySettings(*world);
  camera->cullingMask = engine::layers::Mask({"Default"});
  camera->Owner().SetPosition(AvEUtils::HexToWorld(center) + Vector3(0, kCameraHeight, 0));
  camera->Owner().SetRotation(engine::FromEuler({90, 0, 0}));
  camera->isOrthographic = true;
  // The camera looks straight down, so world z runs along the picture's height, and the
  // orthographic size is half of that height.
  camera->orthographicSize = (AvEUtils::HexToWorld(high).z - AvEUtils::HexToWorld(low).z) / 2;
  camera->SetAspect(aspect);
  camera->clear = engine::Camera::Clear::Color;
  camera->background = {107 / 255.0f, 157 / 255.0f, 176 / 255.0f, 1};
  const auto* plane = fogController->Owner().Get<AvEFogMeshGenerator>();
  // For maps other than the active one, shows only the fog, because the towers in the layer "Default" belong to the
  // active map.
  if (plane && map._id != AvEUtils::ActiveInstanceId()) {
    // Leaves a slice two units deep around the fog plane: with a YValueOffset of 0, distances from
    // 149 to 151.
    camera->nearClip = kCameraHeight + plane->YValueOffset - 1;
    camera->farClip = camera->nearClip + 2;
  }
  // The fog mesh is fitted to this camera, so it is updated once the camera is fully set up and
  // before it renders.
  fogController->UpdateMesh(*camera);

  RenderTexture* snapshot = RenderTexture::GetTemporary(width, height, /*depthBits=*/24, RenderTexture::Format::ARGB32,
                                                        std::max(settings.BlurAntiAliasing, 1));
  // The capture camera is shared, so its former target is held during the rendering and put back
  // afterwards.
  const engine::Held<RenderTexture> oldTarget = std::exchange(camera->target, snapshot);
  camera->Render();
  camera->target = oldTarget;
  auto* picture =
      engine::MakeAsset<engine::Texture>(width, height, engine::Texture::Format::RGB24, /*hasMipLevels=*/false);
  picture->SetWrap(engine::Texture::Wrap::Clamp);
  tex->SetMainTexture(Hux::TextureUtils::FromRenderTexture(snapshot, *picture, /*readable=*/false));
  // Released last, because the conversion above still reads from the snapshot.
  RenderTexture::ReleaseTemporary(snapshot);
}
