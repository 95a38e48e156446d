#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/modes/GameModePropertiesConfig.h"
#include "client/modes/region/RegionModeInitData.h"
#include "client/region/data/BuildingData.h"
#include "client/region/input/RegionGameMode.h"
#include "client/region/scene/HomeMapController.h"
#include "client/region/scene/RegionMapLoader.h"
#include "client/world/camera/GroundCameraConfig.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "engine/scene/SceneObject.h"

class VistaViewCameraController;
struct BuildingConfig;

// Runs the scene of the home base while its mode shows it: the camera over the town, what fingers do there, and the
// placement of buildings.
class RegionManager : public engine::Component {
 public:
  using Model = engine::Ref<engine::SceneObject>;

  static RegionManager* Instance() { return instance_.Get(); }  // null elsewhere

  engine::Held<GroundCameraConfig> CameraConfig;
  engine::Ref<engine::SceneObject> CamMount;  // carries the camera; without it the camera itself moves
  engine::Ref<engine::SceneObject> GroundPlane;
  engine::Ref<HomeMapController> MapController;
  engine::Ref<RegionMapLoader> RegionMap;

  bool StateReady = false;  // the base is there as its player last left it
  float DebugMouseZoomDeltaFactor = 1;
  const GameModePropertiesConfig* ModeProperties() const { return m_modeProperties.Get(); }
  GroundCameraDirector* CameraDirector() const { return cameraDirector_.Get(); }
  VistaViewCameraController* VistaView() const { return m_vistaViewController.Get(); }
  engine::Camera* GUICamera();  // that sees the widgets
  engine::Plane GetCollidePlane() const;  // the ground
  bool BeingDestroyed() const { return beingDestroyed_; }

  // ---- For its mode. `fromMode` is the one that the player has left.
  void ProcessInitData(const RegionModeInitData& rmid);
  void RefreshMapPre(std::string_view fromMode);   // the base is about to be seen
  void RefreshMapPost(std::string_view fromMode);  // its camera has arrived
  void RegionShutdown();
  void SetInitialCameraPosition(std::string_view fromMode);  // where there is something to do

  // ---- What fingers mean: the mode on top of the stack. The lowest one always stays.
  bool PushGameMode(std::shared_ptr<RegionGameMode> newGameMode, bool preventSame);  // false: such a one is on top
  void ExitCurrentGameMode() { PopGameMode(false); }
  void PopGameMode(bool allowEmptyStack);

  // ---- Placing buildings. Points are those of the screen.
  void BeginBuildingPlacement(const BuildingConfig& buildingConfig, engine::Vector2 startTouchPos, bool buyMissing);
  bool IsBuildingPlacementModeActive() const;
  void BeginBuildingMove(const std::shared_ptr<BuildingData>& buildingData, engine::Vector2 startTouchPos);
  void ConfirmBuildingMove();  // of a new building too
  void CancelBuildingMode();
  void RequestBuildingPlacement(const BuildingConfig& buildingConfig, RegionPos gridPos, bool buyMissing);

  // The player has tapped something that is no building. `hitObject` bears the collider; what it belongs to is above.
  void NotifyGroundObjectTapped(engine::SceneObject& hitObject);

  // ---- The camera
  void MoveToPos(const engine::Vector3& pos, float duration, Hux::Action<> completed = {}, Hux::Action<> cancelled = {});
  void MoveTo(engine::SceneObject& target, Hux::Action<> completed = {}, Hux::Action<> cancelled = {});
  void MoveToAndOpen(bool needDelay, engine::SceneObject& moveToTarget);  // as if the player then tapped it

  // ---- Models for the cards of the build menu: what a building looks like once it is built. They are lent.
  void GetBuildPopupBuilding(const BuildingConfig& config, Hux::Action<const Model&> callback);  // absent: there is none
  void ReturnToBuildingPoolContainer(engine::SceneObject& model);
  static void CleanupBuildingForBuildMenu(engine::SceneObject& model);  // leaves the building alone, without its life

  void HideHudElements();
  void ShowHudElements();

  static void describe(auto& type) {
    type.field("CameraConfig", &RegionManager::CameraConfig);
    type.field("CamMount", &RegionManager::CamMount);
    type.field("GroundPlane", &RegionManager::GroundPlane);
    type.field("MapController", &RegionManager::MapController);
    type.field("RegionMap", &RegionManager::RegionMap);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  static constexpr float MoveToDuration = 1.5f;

  static inline engine::Ref<RegionManager> instance_;
  engine::Held<GameModePropertiesConfig> m_modeProperties;
  engine::Ref<GroundCameraDirector> cameraDirector_;
  engine::Ref<VistaViewCameraController> m_vistaViewController;
  std::vector<std::shared_ptr<RegionGameMode>> m_gameModeStack;
  bool beingDestroyed_ = false;
};
