/*
 * Runs the close-up of a building and routes taps on scene objects. BuildingCloseUp forwards to
 * the controller held by RegionManager. Opening blocks input, saves the camera's zoom and look-at
 * point and flies to the building; closing enables input and uses the saved values to go back, so
 * it relies on an earlier opening. Both also restart one coroutine, which blends reflections and
 * sunlight by the shared `dimmed`. Taps end in a BuildingClicked action or in the object's own
 * TapTarget.
 */
#include "client/region/scene/HomeMapController.h"

#include "client/economy/crafting/CraftUIController.h"
#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "client/fx/MaterialIntensityLerper.h"
#include "client/region/BuildingActions.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/input/RegionGameModeDefault.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/BuildingCloseUp.h"
#include "client/region/scene/CraftEntityInfo.h"
#include "client/startup/cinematics/SceneParts.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/SceneHelper.h"
#include "engine/render/SceneSettings.h"

using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WylGameplay::AudioManager;

REGISTER_CLASS(HutTapDetector, engine::Component);
REGISTER_CLASS(HomeMapController, engine::Component);

// ---- Building close-ups

static HomeMapController* ControllerOfTown() {
  const RegionManager* region = RegionManager::Instance();
  return region ? region->MapController.Get() : nullptr;
}

void BuildingCloseUp::Begin(const BuildingData& building) {
  const CurveManager& curves = CurveManager::Instance();
  const Vector3 mount = curves.DefaultBuildingZoomMount;
  Begin(building, mount.y, mount.z, curves.DefaultBuildingZoomLookAt.y);
}

void BuildingCloseUp::Begin(const BuildingData& building, float zoomMountY, float zoomMountZ, float zoomLookAtY,
                            float horizontalOffset, float verticalOffset) {
  if (auto* controller = ControllerOfTown()) {
    controller->OnOpenOverlayUI(building, zoomMountY, zoomMountZ, zoomLookAtY, horizontalOffset, verticalOffset);
  }
}

void BuildingCloseUp::End() {
  if (auto* controller = ControllerOfTown()) controller->OnCloseOverlayUI(false);
}

void HomeMapController::OnOpenOverlayUI(const BuildingData& building, float zoomMountY, float zoomMountZ,
                                        float zoomLookAtY, float horizontalOffset, float verticalOffset) {
  GroundCameraDirector& camera = *RegionManager::Instance()->CameraDirector();
  camera.DisableInput();
  RegionGameModeDefault::Instance()->EnableObjectInteraction = false;
  // Must be read before MoveToGuides, or closing would return to the close-up itself.
  m_prevCamZoom = camera.CurrentZoom();
  m_prevLookat = camera.CurrentLookAtPoint();

  const CurveManager& curves = CurveManager::Instance();
  // Turns south by a quarter within the ground plane: (0, 0, -1) gives right = (1, 0, 0). A
  // positive verticalOffset shifts the target along south, not up.
  const Vector3 south = curves.CraftZoomSouth, right(-south.z, 0, south.x), up(0, 1, 0);
  const Vector3 target =
      LocalBuildingUtils::GetBuildingPosition(building) + right * horizontalOffset + south * verticalOffset;
  // With zoomMountY 10, zoomMountZ 8 and zoomLookAtY 2, the camera goes 10 units south of the
  // target and 8 up, and looks at the point 2 units south of it.
  camera.MoveToGuides(target + south * zoomMountY + up * zoomMountZ, target + south * zoomLookAtY,
                      curves.ZoomInDuration, curves.ZoomOutDuration, curves.cr_introCurve, curves.cr_outroCurve);
  AudioManager::Play("ui_building_transition_in");
  if (DecalLightLerper) DecalLightLerper->Owner().SetPosition(LocalBuildingUtils::GetBuildingPosition(building));
  SetLightingForCraftUI();
  Dispatcher::Dispatch(SetBuildingSelectState{building.entityId, true});
}

void HomeMapController::OnCloseOverlayUI(bool dragToExit) {
  if (CraftDeficitPopup::IsOpen()) CraftDeficitPopup::Close();
  RegionManager& region = *RegionManager::Instance();
  GroundCameraDirector& camera = *region.CameraDirector();
  RegionGameModeDefault::Instance()->EnableObjectInteraction = true;
  AudioManager::Play("ui_building_transition_out");
  camera.EnableInput();
  // Auto mode skips the return to the rig, but the field of view and the clipping plane are
  // restored either way.
  if (!camera.IsAutoMode()) {
    if (dragToExit) {
      camera.ReturnToRig(m_prevCamZoom);
    } else {
      camera.ReturnToRig(m_prevCamZoom, m_prevLookat);
    }
  }
  camera.SetTargetFOV(camera.DefaultFieldOfView, /*instant=*/false);
  camera.SetTargetClippingPlane(region.ModeProperties()->CamClippingPlaneFar, /*instant=*/false);
  ResetLightingFromCraftUI();
  Dispatcher::Dispatch(SetBuildingSelectState{});
}

// ---- Close-up lighting

static bool UsesCraftLighting() {
  const CraftUIController* controller = CraftUIController::instance();
  return controller && controller->UseLighting();
}

// Starting from 0 makes a target of 1.75 fade in from darkness, while a target of 0 puts the
// lights out at once.
static void FadeGroundLights(const engine::Ref<MaterialIntensityLerper>& lights, float target) {
  if (!lights) return;
  lights->SetCurrentValue(0);
  lights->TargetValue = target;
}

void HomeMapController::Initialize() {
  if (auto* controller = CraftUIController::instance()) controller->CurrentStyle = CraftUIStyle::RadialStyle;
  if (UsesCraftLighting()) FadeGroundLights(DecalLightLerper, 0);
}

void HomeMapController::SetLightingForCraftUI() {
  if (!UsesCraftLighting()) return;
  FadeGroundLights(DecalLightLerper, 1.75f);
  // Two Dim routines at once would both change `dimmed` and pull it towards different targets.
  StopRoutine(dimming);
  dimming = StartRoutine(Dim(1, /*fractionPerFrame=*/0.07f));
}

void HomeMapController::ResetLightingFromCraftUI() {
  if (!UsesCraftLighting()) return;
  FadeGroundLights(DecalLightLerper, 0);
  StopRoutine(dimming);
  dimming = StartRoutine(Dim(0, /*fractionPerFrame=*/0.2f));
}

// SceneHelper sets the lighting in each frame, before routines run; this dims the result.
engine::Routine HomeMapController::Dim(float target, float fractionPerFrame) {
  constexpr float kMinVisibleDimming = 0.001f;
  // With target 1 this doesn't end by itself, since the dimming must be applied anew in each
  // frame; StopRoutine ends it. With target 0 it ends once `dimmed` is negligible: from 1, at 0.2
  // per frame, after 31 frames.
  while (target > 0 || dimmed > kMinVisibleDimming) {
    // `dimmed` survives a restart, so closing halfway continues from there: 0.5, 0.4, 0.32. The
    // fraction applies per frame, so the speed depends on the frame rate.
    dimmed = engine::Lerp(dimmed, target, fractionPerFrame);
    float& reflection = engine::SceneSettings::Instance().reflectionIntensity;
    // Starts from the value that SceneHelper has just set: 1.0 with `dimmed` 0.5 and the default
    // 0.3 gives 0.65. Without that reset, the dimming would compound from frame to frame.
    reflection = engine::Lerp(reflection, CraftReflectionIntensity, dimmed);
    if (engine::DirectionalLight* sun = SceneHelper::FindKingLight()) {
      sun->intensity = engine::Lerp(sun->intensity, CraftDirectionLightIntensity, dimmed);
    }
    co_await engine::NextFrame();
  }
}

// ---- Taps

void HomeMapController::MapObjectTapped(engine::SceneObject& hitObject) {
  const auto* info = hitObject.GetInChildren<CraftEntityInfo>();
  if (!info) {
    if (auto* target = hitObject.Get<TapTarget>()) target->DoClickAction();
    return;
  }
  if (info->EntityKey.empty()) {
    return engine::log::Error("MapObjectTapped null EntityKey obj={}", hitObject.Name());
  }
  Dispatcher::Dispatch(BuildingClicked{info->EntityKey});
}

void HomeMapController::SystemObjectSelected(engine::SceneObject& hitObject) {
  // The Ref becomes null if the notification leads to the object's destruction; the check below
  // then skips the tap.
  const engine::Ref<engine::SceneObject> selected = &hitObject;
  RegionManager::Instance()->NotifyGroundObjectTapped(hitObject);
  if (selected) MapObjectTapped(*selected);
}
