#pragma once

#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/region/data/BuildingData.h"
#include "client/region/scene/HomeMapController.h"
#include "client/world/camera/GroundCameraConfig.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "engine/scene/SceneObject.h"

struct BuildingConfig;

// Runs the scene of the home base while its mode shows it: the camera over the town, what fingers do there, and the
// placement of buildings.
class RegionManager : public engine::Component {
 public:
  using Model = engine::Ref<engine::SceneObject>;

  static RegionManager* Instance() { return instance_.Get(); }  // null elsewhere

  engine::Held<GroundCameraConfig> CameraConfig;
  engine::Ref<engine::SceneObject> CamMount;  // carries the camera; without it the camera itself moves
  engine::Ref<HomeMapController> MapController;

  bool StateReady = false;  // the base is there as its player last left it
  GroundCameraDirector* CameraDirector() const { return cameraDirector_.Get(); }
  engine::Camera* GUICamera();  // that sees the widgets

  // ---- For its mode. `fromMode` is the one that the player has left.
  void RefreshMapPre(std::string_view fromMode);   // the base is about to be seen
  void RefreshMapPost(std::string_view fromMode);  // its camera has arrived
  void RegionShutdown();

  // ---- Placing buildings. Points are those of the screen.
  void BeginBuildingPlacement(const BuildingConfig& buildingConfig, engine::Vector2 startTouchPos, bool buyMissing);
  bool IsBuildingPlacementModeActive() const;
  void BeginBuildingMove(const std::shared_ptr<BuildingData>& buildingData, engine::Vector2 startTouchPos);
  void ConfirmBuildingMove();  // of a new building too
  void CancelBuildingMode();

  // ---- The camera
  void MoveToPos(const engine::Vector3& pos, float duration, Hux::Action<> completed = {}, Hux::Action<> cancelled = {});
  void MoveTo(engine::SceneObject& target, Hux::Action<> completed = {}, Hux::Action<> cancelled = {});
  void MoveToAndOpen(bool needDelay, engine::SceneObject& moveToTarget);  // as if the player then tapped it

  // ---- Models for the cards of the build menu: what a building looks like once it is built. They are lent.
  void GetBuildPopupBuilding(const BuildingConfig& config, Hux::Action<const Model&> callback);  // absent: there is none
  void ReturnToBuildingPoolContainer(engine::SceneObject& model);

  void HideHudElements();
  void ShowHudElements();

  static void describe(auto& type) {
    type.field("CameraConfig", &RegionManager::CameraConfig);
    type.field("CamMount", &RegionManager::CamMount);
    type.field("MapController", &RegionManager::MapController);
  }

 protected:
  void OnCreate() override;

 private:
  static inline engine::Ref<RegionManager> instance_;
  engine::Ref<GroundCameraDirector> cameraDirector_;
};
