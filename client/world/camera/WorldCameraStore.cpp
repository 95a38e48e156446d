/*
 * Owns the world map's camera rig and decides, from the camera's distance, which mode, config and
 * level of detail apply. Init builds the rig, and RegisterHandlers then starts the frame updates.
 * In a frame, speed and detail are measured first; zoom speed and mode follow unless a transition
 * is running. Mode changes go either straight through SetCameraModeInternal or through
 * OnSetCameraMode, which moves the camera and finishes in HandleTransitionComplete. Requests to
 * center or follow end up at the director or the follow controller.
 */
#include "client/world/camera/WorldCameraStore.h"

#include <vector>

#include "client/assets/Assets.h"
#include "client/fx/CurveManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/radial/RadialConfig.h"
#include "client/world/camera/BackgroundManager.h"
#include "client/world/camera/CameraFollowController.h"
#include "client/world/camera/CameraModeTransition.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/input/InputManager.h"
#include "client/world/input/WorldMapInputHandler.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/PathUtils.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/scene/Layers.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr float kBackgroundFadeSeconds = 0.33f;

Vector3 BesideRadialMenu(Vector3 position) {
  // Used for both centering and following, so a followed army keeps the same offset as a centered
  // one.
  position.z += RadialConfig::Instance().WorldOffsetZ;
  return position;
}

bool IsBeyond(const GroundCameraDirector& director, int threshold) {
  // The threshold itself counts as beyond: at a threshold of 300, a distance of 300 is beyond and
  // 299.9 is not.
  return director.CurrentDistance() >= static_cast<float>(threshold);
}

// Whether the player is on the tutorial's small continent, which has no overview.
bool IsOnTutorialIsland() {
  const auto context = WorldManager::PrimaryContinentContext();
  return context && context->continent().IsInstancedMap();
}

engine::Camera* MakeWorldCamera(SceneObject& object) {
  auto* camera = object.Add<engine::Camera>();
  camera->background = {66, 161, 87, 1};  // appears white, because components are clamped to 1
  // Clears these layers from the mask, so this camera doesn't draw them; the other bits stay as
  // they were.
  camera->cullingMask.bits &=
      ~engine::layers::Mask({"GUI", "GUIDisabled", "GUI3D", "Default", "LODObjects", "CloudTransition"});
  object.GetOrAdd<engine::AudioListener>();
  object.tag = "MainCamera";
  return camera;
}

}  // namespace

WorldCameraStore::WorldCameraStore() {
  // Requests can arrive from here on, before Init has built the rig, so the handlers check for the
  // parts that they use.
  RegisterHandler(&WorldCameraStore::OnContinentContextChanged);
  RegisterHandler(&WorldCameraStore::OnFollowEntity);
  RegisterHandler(&WorldCameraStore::OnCenterOnEntity);
  RegisterHandler(&WorldCameraStore::OnCenterOnHex);
  RegisterHandler(&WorldCameraStore::OnCenterOnAvEHex);
  RegisterHandler(&WorldCameraStore::OnDisableDragCamera);
  RegisterHandler(&WorldCameraStore::OnCenterCameraOnCommander);
  RegisterHandler(&WorldCameraStore::OnSetCameraMode);
}

// Defined here because destroying `inputHandler` needs the complete type WorldMapInputHandler.
WorldCameraStore::~WorldCameraStore() = default;

// ---- The rig

GroundCameraDirector* WorldCameraStore::Init(SceneObject& root, const Vector3& minPos, const Vector3& maxPos,
                                             const Vector3& initialLookAt, WorldCameraMode maxMode,
                                             const ConfigPaths& cameraConfigPaths) {
  SceneObject* object = SceneObject::Create("WorldCamera", &root);
  originalCameraRoot_ = &root;
  camera_ = MakeWorldCamera(*object);
  cameraDirector = root.Add<GroundCameraDirector>();
  for (std::size_t mode = 0; mode < cameraConfigs.size(); ++mode) {
    // The paths must be in the order of WorldCameraMode, since configs are looked up by the mode's
    // number: Local is 0, Strategy 1 and Overview 2.
    cameraConfigs[mode] = Hux::Assets::Load<GroundCameraConfig>(cameraConfigPaths[mode]);
  }
  cameraDirector->Initialize(camera_.Get(), object, cameraConfigs.front().Get(),
                             InputManager::Instance()->DragSqrThreshold);
  SetState({.maxMode = maxMode});
  cameraDirector->SetCameraBounds({0, 0}, 0, minPos.x, maxPos.x, minPos.z, maxPos.z, 0, 0, 0, 0);
  inputHandler = std::make_unique<WorldMapInputHandler>(*cameraDirector, context);
  cameraDirector->ForceUpdate(initialLookAt);
  followController = object->Add<CameraFollowController>();
  followController->Init(*cameraDirector);
  // Taken after ForceUpdate has placed the camera, so that the jump to the starting point doesn't
  // count as speed in the first frame.
  lastPosition_ = object->Position();
  cameraSpeed_ = 0;
  return cameraDirector.Get();
}

void WorldCameraStore::RegisterHandlers() {
  NoxTimeManager::Instance().OnUpdate += {this, &WorldCameraStore::OnUpdate};
}

void WorldCameraStore::UnregisterHandlers() {
  NoxTimeManager::Instance().OnUpdate -= {this, &WorldCameraStore::OnUpdate};
  // Registering again doesn't bring the input handler back; that takes another Init.
  inputHandler.reset();  // `objectRegistry` is kept, because pooled models are reused on the next visit
}

void WorldCameraStore::CloseWorldCamera() {
  if (camera_) {
    // Makes sure that the camera is destroyed with the map, even if a cinematic has moved it.
    camera_->Owner().SetParent(originalCameraRoot_.Get());
    // Stops this camera from hearing sounds, even if its object lives on for a while.
    if (auto* listener = camera_->Owner().Get<engine::AudioListener>()) listener->SetEnabled(false);
  }
  UnregisterHandlers();
}

const GroundCameraConfig* WorldCameraStore::GetCurrentConfig() const {
  // Goes by the current mode, not the target, so during a transition this is still the config of
  // the mode being left.
  return cameraConfigs[static_cast<std::size_t>(GetState()->mode)].Get();
}

void WorldCameraStore::ReapplyConfigToCameraDirector() {
  if (const GroundCameraConfig* config = GetCurrentConfig()) UpdateCameraDirectorConfig(*config);
}

void WorldCameraStore::UpdateCameraDirectorConfig(const GroundCameraConfig& config) {
  using Settings = GroundCameraSettings;
  // Takes pointers to members and assigns them one by one from the config to the director. A
  // setting that differs between modes must be in the list below, or the director keeps its value
  // from the previous mode.
  const auto copy = [&](auto... settings) { ((cameraDirector.Get()->*settings = config.*settings), ...); };
  copy(&Settings::MinDistance, &Settings::MaxDistance, &Settings::MinAngle, &Settings::MaxAngle,
       &Settings::ZoomDistancePerDelta, &Settings::ZoomInPenDistance, &Settings::ZoomOutPenDistance,
       &Settings::LevelOutMinAngle, &Settings::LevelOutMaxAngle, &Settings::m_zoomLerpFactor,
       &Settings::IconDistanceThreshold, &Settings::TreeDistanceThreshold, &Settings::CloudDistanceThreshold,
       &Settings::ObjectStratDistanceThreshold, &Settings::ObjectOverviewDistanceThreshold);
}

// ---- Each frame

void WorldCameraStore::OnUpdate() {
  if (!camera_ || !cameraDirector) return;
  MeasureSpeed();
  UpdateObjectLOD();
  UpdateDetailFlags();
  // Detail keeps following the distance during a transition, but the steps below must wait: the
  // director already has the target's settings while GetCurrentConfig still returns the old ones,
  // and a distance check could start a second change.
  if (GetState()->isTransitioningModes()) return;
  SlowZoomInPens();
  ChangeModeByDistance();
}

void WorldCameraStore::MeasureSpeed() {
  const Vector3 position = camera_->Owner().Position();
  const float seconds = engine::time::FrameTime();
  // With a frame time of 0 the last speed is kept, which avoids dividing by zero.
  if (seconds > 0) cameraSpeed_ = glm::distance(position, lastPosition_) / seconds;
  lastPosition_ = position;
}

void WorldCameraStore::UpdateObjectLOD() {
  const WorldCameraMode mode = GetLODMode();
  // Objects are visited just when the mode has changed, so a still camera costs nothing here.
  if (!engine::SetIfChanged(prevLODMode, mode)) return;
  std::vector<engine::Ref<WorldObjectComponent>> objects;  // a copy: activated parts may register other objects
  objects.reserve(objectRegistry.size());
  for (const auto& [id, object] : objectRegistry) objects.push_back(object);
  for (const auto& object : objects) {
    // A reference in the copy can have become null if an earlier update destroyed its object.
    if (object) object->UpdateLOD(mode);
  }
}

void WorldCameraStore::UpdateDetailFlags() {
  // Two separate statements, because joining the calls with || would skip the second update
  // whenever the first reports a change.
  const bool haveTreesChanged = engine::SetIfChanged(wantsHighTreeLOD, WantsHighTreeLOD());
  const bool haveCloudsChanged = engine::SetIfChanged(wantsClouds, WantsClouds());
  if (haveTreesChanged || haveCloudsChanged) Notify();
}

float WorldCameraStore::InnerOvershoot() const {
  // Positive when the camera is nearer than allowed: a MinDistance of 100 and a distance of 90
  // give 10. Within the range it is zero or negative, as is its counterpart below.
  return cameraDirector->MinDistance - cameraDirector->CurrentDistance();
}
float WorldCameraStore::OuterOvershoot() const {
  return cameraDirector->CurrentDistance() - cameraDirector->MaxDistance;
}

void WorldCameraStore::SlowZoomInPens() {
  const GroundCameraConfig* config = GetCurrentConfig();
  if (!config) return;
  const bool isDeepInPen = OuterOvershoot() > kPenSlowThrehold * cameraDirector->ZoomOutPenDistance ||
                           InnerOvershoot() > kPenSlowThrehold * cameraDirector->ZoomInPenDistance;
  // Computed from the config's value each time instead of scaling the director's own, so the
  // slowdown doesn't build up and ends as soon as the camera leaves the deep part.
  cameraDirector->ZoomDistancePerDelta = config->ZoomDistancePerDelta * (isDeepInPen ? kSlowZoomDeltaScaler : 1);
}

void WorldCameraStore::ChangeModeByDistance() {
  using enum WorldCameraMode;
  GroundCameraDirector& director = *cameraDirector;
  const WorldCameraMode mode = GetState()->mode;
  const bool isFar = IsBeyond(director, director.IconDistanceThreshold);
  const bool isUpInPen = OuterOvershoot() > kPenTransitionThreshold * director.ZoomOutPenDistance;
  const bool isDownInPen = InnerOvershoot() > kPenTransitionThreshold * director.ZoomInPenDistance;
  // Relies on the modes being declared from near to far. Local gives way at the icon distance,
  // while Strategy needs the player to push past MaxDistance by a share of the outer pen.
  if (mode < GetState()->maxMode && ((mode == Local && isFar) || (mode == Strategy && isUpInPen))) {
    if (mode == Local) return SetCameraModeInternal(Strategy);
    // On the tutorial's continent nothing happens, and the camera stays in Strategy.
    if (!IsOnTutorialIsland()) CameraModeTransition::Transition(director, Strategy, Overview);
  } else if (mode == Strategy && !isFar) {
    // The switch to Strategy also loaded its config, so the way back is judged by that config's
    // IconDistanceThreshold, not by the one that led here.
    SetCameraModeInternal(Local);
  } else if (mode == Overview && isDownInPen) {
    CameraModeTransition::Transition(director, Overview, Strategy);
  }
}

// ---- Modes

void WorldCameraStore::SetCameraModeInternal(WorldCameraMode newMode) {
  // Compares with the target, so a request for the mode that a transition is already heading for
  // is ignored.
  if (newMode == GetState()->targetMode) return;
  // Must come before the config is applied, because GetCurrentConfig reads the mode from the
  // state. Setting both modes at once leaves no transition pending.
  SetState({newMode, newMode, GetState()->maxMode});
  ReapplyConfigToCameraDirector();
}

void WorldCameraStore::OnSetCameraMode(const SetCameraMode& action) {
  const GroundCameraConfig* config = cameraConfigs[static_cast<std::size_t>(action.mode)].Get();
  if (!cameraDirector || !config) return;
  // A request during a transition is dropped, not queued.
  if (GetState()->isTransitioningModes() || action.mode == GetState()->targetMode) return;
  const float distance = cameraDirector->CurrentDistance();
  UpdateCameraDirectorConfig(*config);
  // Picks the end of the new range by where the camera is now: at a distance of 400, a MinDistance
  // of 600 gives zoom 0 and one of 300 gives zoom 1. Local ignores this and uses the director's
  // InitialZoom.
  float zoom = config->MinDistance > distance ? 0 : 1;
  if (action.mode == WorldCameraMode::Local) zoom = cameraDirector->InitialZoom;
  // Input stays off until HandleTransitionComplete turns it on again, so a drag can't disturb the
  // move.
  cameraDirector->DisableInput();
  SetState({GetState()->mode, action.mode, GetState()->maxMode});
  // Both callbacks are the same method, so whichever one the director calls, input returns and the
  // transition ends.
  cameraDirector->MoveTo(action.lookAtPos.value_or(cameraDirector->CurrentLookAtPoint()), zoom, kTransitionDuration, {},
                         {}, {this, &WorldCameraStore::HandleTransitionComplete},
                         {this, &WorldCameraStore::HandleTransitionComplete});
}

void WorldCameraStore::HandleTransitionComplete() {
  if (cameraDirector) {
    cameraDirector->EnableInput();
    cameraDirector->RecalculateCurrentDistanceAnchor();
  }
  // Makes the target the current mode, even if the director is gone, so that the store doesn't
  // stay in transition. The config needs no reloading, since OnSetCameraMode applied it before the
  // move.
  SetState({GetState()->targetMode, GetState()->targetMode, GetState()->maxMode});
}

// ---- Level of detail

WorldCameraMode WorldCameraStore::GetLODMode() const {
  if (!cameraDirector) return WorldCameraMode::Local;
  const GroundCameraDirector& director = *cameraDirector;
  // The farther threshold is tested first, because a distance beyond it would normally pass the
  // nearer one too. On the tutorial's continent the result is Strategy at most.
  if (IsBeyond(director, director.ObjectOverviewDistanceThreshold) && !IsOnTutorialIsland()) {
    return WorldCameraMode::Overview;
  }
  return IsBeyond(director, director.ObjectStratDistanceThreshold) ? WorldCameraMode::Strategy : WorldCameraMode::Local;
}

bool WorldCameraStore::WantsHighTreeLOD() const {
  // Without a director the answer is yes, as if the camera were close; WantsClouds does the same.
  return !cameraDirector || !IsBeyond(*cameraDirector, cameraDirector->TreeDistanceThreshold);
}

bool WorldCameraStore::WantsClouds() const {
  return !cameraDirector || !IsBeyond(*cameraDirector, cameraDirector->CloudDistanceThreshold);
}

void WorldCameraStore::RegisterWorldObject(WorldObjectComponent& object) {
  // Registering an object again under the same id replaces the entry instead of adding a second
  // one.
  objectRegistry.insert_or_assign(object.InstanceId(), &object);
  // A new object gets its level now, because UpdateObjectLOD would not reach it until the mode
  // next changes.
  if (cameraDirector) object.UpdateLOD(GetLODMode());
}

void WorldCameraStore::UnregisterWorldObject(WorldObjectComponent& object) {
  objectRegistry.erase(object.InstanceId());
}

// ---- Moving and following

void WorldCameraStore::MoveToGround(const Vector3& position, float zoom) {
  constexpr float kSeconds = 1.5f;
  if (!cameraDirector) return;
  // A zoom of -1 means keeping the current one; other values are passed on unchanged.
  cameraDirector->MoveTo(BesideRadialMenu(position), zoom == -1 ? cameraDirector->CurrentZoom() : zoom, kSeconds,
                         CurveManager::Instance().AutoPanMotionCurve);
}

void WorldCameraStore::CenterOn(const WorldShared::EntityData& entity) {
  MoveToGround(HexGrid::HexToWorld(HexGrid::GetClosestHex(*context, entity)), /*zoom=*/-1);
}

void WorldCameraStore::OnCenterOnHex(const CenterOnHex& action) {
  MoveToGround(HexGrid::HexToWorld(action.pos), action.zoom);
}

void WorldCameraStore::OnCenterOnAvEHex(const CenterOnAvEHex& action) {
  MoveToGround(AvEUtils::HexToWorld(action.pos), action.zoom);
}

void WorldCameraStore::OnCenterOnEntity(const CenterOnEntity& action) {
  // There may be no context yet, or the entity may have left the continent; in both cases the
  // camera stays where it is.
  const auto entity = context ? context->continent().TryGetEntity(action.eid) : nullptr;
  if (!entity) return engine::log::Info("HandleCenterOnEntity failed for entity: {}", action.eid);
  CenterOn(*entity);
}

void WorldCameraStore::OnCenterCameraOnCommander(const CenterCameraOnCommander& action) {
  const auto entity = context ? context->GetCommanderEntity(action.commanderId) : nullptr;
  if (entity) CenterOn(*entity);
}

void WorldCameraStore::OnFollowEntity(const FollowEntity& action) {
  if (!followController) return;
  if (action.eid.empty()) return followController->SetFollowTarget({});
  // Captures a copy of the id and looks the entity up on each call, so no pointer to an entity is
  // held between calls and its removal is noticed. Once it no longer moves or exists, following
  // ends by itself.
  followController->SetFollowTarget([this, eid = action.eid] {
    const auto entity = context ? context->continent().TryGetEntity(eid) : nullptr;
    if (entity && WorldShared::MovementUtils::IsMoving(*entity)) {
      return BesideRadialMenu(PathUtils::CalcCurrentWorldPosition(*context, *entity));
    }
    followController->SetFollowTarget({});  // the army has arrived or disappeared
    return Vector3(0);
  });
}

void WorldCameraStore::OnDisableDragCamera(const DisableDragCamera& action) {
  // The request says "disabled" and the handler "enabled", hence the negation. Without a handler
  // the request is lost, not remembered.
  if (inputHandler) inputHandler->IsDragCameraEnabled = !action.disabled;
}

// ---- Backgrounds of screens

void WorldCameraStore::ShowBackground(HUDVisibilityFlags flag) {
  BackgroundManager* background = BackgroundManager::Instance();
  engine::Camera* camera = Instance().Camera();
  // Skipped when the manager or the map's camera is absent, so screens can call this without
  // checking for either; HideBackground has the same condition.
  if (background && camera) background->FadeInBackground(flag, kBackgroundFadeSeconds, camera);
}

void WorldCameraStore::HideBackground() {
  BackgroundManager* background = BackgroundManager::Instance();
  if (background && Instance().Camera()) background->HideBackground();
}
