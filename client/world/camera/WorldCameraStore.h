#pragma once

#include <array>
#include <memory>
#include <string>
#include <unordered_map>

#include "client/ui/hud/HUDFlags.h"
#include "client/ui/view/Store.h"
#include "client/world/camera/GroundCameraConfig.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldActions.h"
#include "engine/render/Camera.h"

class CameraFollowController;
class GroundCameraDirector;
class WorldMapInputHandler;
class WorldObjectComponent;
namespace WorldShared {
struct EntityData;
}

struct WorldCameraState {
  WorldCameraMode mode = WorldCameraMode::Local;        // during a change, the previous mode
  WorldCameraMode targetMode = WorldCameraMode::Local;  // differs from `mode` during a change
  WorldCameraMode maxMode = WorldCameraMode::Local;     // the furthest mode that zooming out can reach
  bool isTransitioningModes() const { return mode != targetMode; }
};

// Controls the camera over the continent and over the islands of alliances, and decides how much detail the map shows
// at its distance. The rig exists as long as its map; before that, Camera() is null and the mode is Local.
class WorldCameraStore : public ReactiveViewLayer::Store<WorldCameraStore, WorldCameraState> {
 public:
  using ConfigPaths = std::array<std::string, 3>;  // by mode

  WorldCameraStore();
  ~WorldCameraStore() override;

  // Creates the rig on and below `root`. The camera stays between minPos and maxPos.
  GroundCameraDirector* Init(engine::SceneObject& root, const engine::Vector3& minPos, const engine::Vector3& maxPos,
                             const engine::Vector3& initialLookAt, WorldCameraMode maxMode,
                             const ConfigPaths& cameraConfigPaths);
  void RegisterHandlers();  // starts the updates each frame
  void UnregisterHandlers();
  void CloseWorldCamera();

  engine::Camera* Camera() const { return camera_.Get(); }
  GroundCameraDirector* CameraDirector() const { return cameraDirector.Get(); }
  engine::SceneObject* OriginalCameraRoot() const { return originalCameraRoot_.Get(); }
  const GroundCameraConfig* GetCurrentConfig() const;  // the settings of the current mode
  void ReapplyConfigToCameraDirector();
  float CameraSpeed() const { return cameraSpeed_; }  // in world units per second, during the last frame

  // ---- Level of detail
  WorldCameraMode GetLODMode() const;
  bool WantsHighTreeLOD() const;  // whether to show detailed trees; the store notifies listeners of changes
  bool WantsClouds() const;       // whether to show clouds; the store notifies listeners of changes
  void RegisterWorldObject(WorldObjectComponent& object);  // lets the store choose which parts of the object to show
  void UnregisterWorldObject(WorldObjectComponent& object);

  // ---- The background of screens that cover the map
  static void ShowBackground(HUDVisibilityFlags flag);  // does nothing without a map
  static void HideBackground();

 private:
  static constexpr float kPenTransitionThreshold = 0.85f;  // fraction of the pen distance at which the mode changes
  static constexpr float kPenSlowThrehold = 0.55f;         // fraction of the pen distance from which the zoom is slower
  static constexpr float kSlowZoomDeltaScaler = 0.55f;
  static constexpr float kTransitionDuration = 0.3f;  // in seconds

  void OnContinentContextChanged(const ContinentContextChanged& action) { context = action.context; }
  void OnSetCameraMode(const SetCameraMode& action);
  void OnCenterOnHex(const CenterOnHex& action);
  void OnCenterOnAvEHex(const CenterOnAvEHex& action);
  void OnCenterOnEntity(const CenterOnEntity& action);
  void OnCenterCameraOnCommander(const CenterCameraOnCommander& action);
  void OnFollowEntity(const FollowEntity& action);
  void OnDisableDragCamera(const DisableDragCamera& action);

  void OnUpdate();
  void MeasureSpeed();
  void UpdateObjectLOD();
  void UpdateDetailFlags();
  void SlowZoomInPens();
  void ChangeModeByDistance();
  void SetCameraModeInternal(WorldCameraMode newMode);
  void HandleTransitionComplete();
  void UpdateCameraDirectorConfig(const GroundCameraConfig& config);
  void MoveToGround(const engine::Vector3& position, float zoom);
  void CenterOn(const WorldShared::EntityData& entity);
  float InnerOvershoot() const;
  float OuterOvershoot() const;

  std::shared_ptr<ClientContinentContext> context;
  std::array<engine::Held<GroundCameraConfig>, 3> cameraConfigs;
  engine::Ref<engine::Camera> camera_;
  engine::Ref<engine::SceneObject> originalCameraRoot_;
  engine::Ref<GroundCameraDirector> cameraDirector;
  engine::Ref<CameraFollowController> followController;
  std::unique_ptr<WorldMapInputHandler> inputHandler;
  std::unordered_map<int, engine::Ref<WorldObjectComponent>> objectRegistry;  // by instance ID
  WorldCameraMode prevLODMode = WorldCameraMode::Local;
  bool wantsClouds = true, wantsHighTreeLOD = true;
  engine::Vector3 lastPosition_{0};
  float cameraSpeed_ = 0;
};
