#pragma once

#include <functional>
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

class CostButton;
class SkyreaverRoostController;
class SkyreaverUnlockCelebrationController;
class VistaViewCameraController;
struct BuildingConfig;
struct NewEnvArtHelper;
struct TerrainToggleMaterialManager;
namespace Wyl::UI::Region::Components {
class ChallengerUnlockCelebrationController;
class StrongholdUnlockCelebrationController;
}  // namespace Wyl::UI::Region::Components

// Runs the scene of the home base while its mode is active: the camera, touch input and the placement of buildings.
class RegionManager : public engine::Component {
 public:
  using Model = engine::Ref<engine::SceneObject>;

  static RegionManager* Instance() { return m_instance.Get(); }  // null outside the home base
  // Returns the director of the camera over the home base; null elsewhere.
  static GroundCameraDirector* ActiveCameraDirector() { return m_instance ? m_instance->CameraDirector() : nullptr; }

  engine::Held<GroundCameraConfig> CameraConfig;
  engine::Ref<engine::SceneObject> CamMount;  // carries the camera; without it the camera itself moves
  engine::Ref<HomeMapController> MapController;
  engine::Ref<RegionMapLoader> RegionMap;

  bool StateReady = false;  // the base is set up and the camera has arrived
  float DebugMouseZoomDeltaFactor = 1;
  const GameModePropertiesConfig* ModeProperties() const { return m_modeProperties.Get(); }
  GroundCameraDirector* CameraDirector() const { return m_cameraDirector.Get(); }
  VistaViewCameraController* VistaView() const { return m_vistaViewController.Get(); }
  ::SkyreaverRoostController* SkyreaverRoostController() const;  // null until its scene is loaded
  void RegisterSkyreaverRoostController(::SkyreaverRoostController& controller);
  NewEnvArtHelper* EnvHelper() const;  // null where the scene has none
  void InitBlobLight(NewEnvArtHelper& helper);
  TerrainToggleMaterialManager* TerrainManager() const;  // the component on the same object, or null
  // Cinematics for what the player unlocks; null before `RefreshMapPre`.
  ::SkyreaverUnlockCelebrationController* SkyreaverUnlockCelebrationController() const;
  Wyl::UI::Region::Components::StrongholdUnlockCelebrationController* StrongholdUnlockCelebrationController() const;
  Wyl::UI::Region::Components::ChallengerUnlockCelebrationController* ChallengerUnlockCelebrationController() const;
  engine::Camera* GUICamera();
  bool BeingDestroyed() const { return m_beingDestroyed; }
  bool IsLeaving() const { return m_isLeaving; }  // whether the base is closing, which ends camera flights early

  // ---- Called by the region mode
  // Prepares the scene before it is shown. `fromMode`: the mode that the player has left.
  void RefreshMapPre(std::string_view fromMode);
  void SetInitialCameraPosition(std::string_view fromMode);  // looks at something that needs the player's attention
  void ProcessInitData(const RegionModeInitData& rmid);
  void RefreshMapPost(std::string_view fromMode);  // called after the camera has arrived
  void RegionShutdown();

  // ---- Input modes
  // Puts a mode on top of the stack, where it alone receives input. With `preventSame`, returns false if a mode of the
  // same class is already on top.
  bool PushGameMode(std::shared_ptr<RegionGameMode> newGameMode, bool preventSame);
  void PopGameMode(bool allowEmptyStack);  // `allowEmptyStack`: removes even the last mode
  void ExitCurrentGameMode() { PopGameMode(false); }
  static void TransitionToWorldMap();

  // ---- Placing buildings
  // Lets the player place a new building, beginning at `startTouchPos` on the screen.
  void BeginBuildingPlacement(const BuildingConfig& buildingConfig, engine::Vector2 startTouchPos, bool buyMissing);
  bool IsBuildingPlacementModeActive() const;
  // Lets the player move a building, beginning at `startTouchPos` on the screen.
  void BeginBuildingMove(const std::shared_ptr<BuildingData>& buildingData, engine::Vector2 startTouchPos);
  void ConfirmBuildingMove();  // also confirms a new building
  void CancelBuildingMode();
  void RequestBuildingPlacement(const BuildingConfig& buildingConfig, RegionPos gridPos, bool buyMissing);
  static void ShowPlacementError(const std::string& message);

  // Handles a tap on an object that is not a building, such as a quest giver. Ignores taps on buildings. `hitObject`
  // has the collider; its parent is the tapped object.
  void NotifyGroundObjectTapped(engine::SceneObject& hitObject);

  // ---- The camera
  void MoveToPos(const engine::Vector3& pos, Hux::Action<> completed = {}, Hux::Action<> cancelled = {},
                 float duration = MoveToDuration);
  void MoveTo(engine::SceneObject& target, Hux::Action<> completed = {}, Hux::Action<> cancelled = {});
  // Moves the camera to the object, then acts as if the player had tapped it. `needDelay`: waits if the camera is still
  // returning to its rig.
  void MoveToAndOpen(bool needDelay, engine::SceneObject& moveToTarget);

  engine::Plane GetCollidePlane() const {  // plane of the ground, along which fingers drag objects
    return m_cameraDirector ? m_cameraDirector->GetCollidePlane() : engine::Plane();
  }
  // Called by windows about a building to blur the background. No effect: the picture stays sharp.
  void TurnOnDOFForCraftHut(float /*timeDelay*/) {}
  void TurnOffDOF() {}

  // ---- Building models for the cards of the build menu
  // Calls back with a model of the finished building, or null if there is none. After use, the model must be passed to
  // ReturnToBuildingPoolContainer().
  void GetBuildPopupBuilding(const BuildingConfig& config, Hux::Action<const Model&> callback);
  void ReturnToBuildingPoolContainer(engine::SceneObject& model);
  static void CleanupBuildingForBuildMenu(engine::SceneObject& model);  // hides everything but the building itself

  void HideHudElements();
  void ShowHudElements();
  // For windows that open with a camera flight. The delay has no effect, since the HUD fades by itself.
  void FadeInHudElements(float /*delay*/) { ShowHudElements(); }
  void FadeOutHudElements() { HideHudElements(); }

  static void describe(auto& type) {
    Fields<&RegionManager::CameraConfig, &RegionManager::CamMount, &RegionManager::MapController,
           &RegionManager::RegionMap>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  static constexpr float MoveToDuration = 1.5f;

  void InitUnlockCelebrationControllers();
  void HandleLocalNotification(const std::string& notifId);

  bool CheckForPlacement(const BuildingConfig& buildingConfig) const;
  void DoBuildingPlacement(const BuildingConfig& buildingConfig, RegionPos gridPos, bool buyMissing);
  void OnDeficitGemRush();
  void OnCraftFindButton(CostButton* costButton);

  void DelayedFind(const engine::Vector3& targetPos);
  void CameraDirector_OnReturnToRigComplete();
  void CameraDirector_OnReturnToRigInterrupted();
  void RemoveReturnToRigListeners();
  void ActivateTargetOnceReached();
  void CancelMoveToTarget() { m_moveToTarget = {}; }

  void CreateBuildPopupBuildingList();
  engine::Routine PreloadBuildPopupBuildings(std::vector<const BuildingConfig*> configs);
  void MakeBuildingGeo(const BuildingConfig& config, const engine::SceneObject* source);

  static inline engine::Ref<RegionManager> m_instance;
  engine::Held<GameModePropertiesConfig> m_modeProperties;
  engine::Ref<GroundCameraDirector> m_cameraDirector;
  engine::Ref<VistaViewCameraController> m_vistaViewController;
  engine::Ref<::SkyreaverRoostController> m_skyreaverRoostController;
  Model m_celebrations;
  std::vector<std::shared_ptr<RegionGameMode>> m_gameModeStack;
  bool m_beingDestroyed = false;
  bool m_isLeaving = false;

  const BuildingConfig* m_requestBuildingConfig = nullptr;  // building of the latest request with a valid position
  RegionPos m_requestPos;
  engine::Ref<engine::SceneObject> m_moveToTarget;  // object to open once the camera has arrived
  engine::Vector3 m_delayedFindTargetPos{0};

  engine::Ref<engine::SceneObject> buildPopupBuildingPool;             // parent of the models that are not in use
  std::map<std::string, Model, std::less<>> buildPopupBuildingLookup;  // by the id of the building's row

  engine::Ref<NewEnvArtHelper> m_envHelper;
};
