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

// Runs the scene of the home base while its mode shows it: the camera over the town, what fingers do there, and the
// placement of buildings.
class RegionManager : public engine::Component {
 public:
  using Model = engine::Ref<engine::SceneObject>;

  static RegionManager* Instance() { return m_instance.Get(); }  // null elsewhere

  engine::Held<GroundCameraConfig> CameraConfig;
  engine::Ref<engine::SceneObject> CamMount;  // carries the camera; without it the camera itself moves
  engine::Ref<HomeMapController> MapController;
  engine::Ref<RegionMapLoader> RegionMap;

  bool StateReady = false;  // the base is there as its player last left it
  float DebugMouseZoomDeltaFactor = 1;
  const GameModePropertiesConfig* ModeProperties() const { return m_modeProperties.Get(); }
  GroundCameraDirector* CameraDirector() const { return m_cameraDirector.Get(); }
  VistaViewCameraController* VistaView() const { return m_vistaViewController.Get(); }
  ::SkyreaverRoostController* SkyreaverRoostController() const;  // null until its scene is there
  void RegisterSkyreaverRoostController(::SkyreaverRoostController& controller);
  NewEnvArtHelper* EnvHelper() const;  // null where the scene has none
  void InitBlobLight(NewEnvArtHelper& helper);
  TerrainToggleMaterialManager* TerrainManager() const;  // the one beside it, if there is one
  // Films for what the player unlocks; null until the town is about to be seen.
  ::SkyreaverUnlockCelebrationController* SkyreaverUnlockCelebrationController() const;
  Wyl::UI::Region::Components::StrongholdUnlockCelebrationController* StrongholdUnlockCelebrationController() const;
  Wyl::UI::Region::Components::ChallengerUnlockCelebrationController* ChallengerUnlockCelebrationController() const;
  engine::Camera* GUICamera();  // that sees the widgets
  bool BeingDestroyed() const { return m_beingDestroyed; }
  bool IsLeaving() const { return m_isLeaving; }  // then the camera counts as arrived, too: its flight is broken off

  // ---- For its mode. `fromMode` is the one that the player has left.
  void RefreshMapPre(std::string_view fromMode);             // the base is about to be seen
  void SetInitialCameraPosition(std::string_view fromMode);  // where there is something to do
  void ProcessInitData(const RegionModeInitData& rmid);
  void RefreshMapPost(std::string_view fromMode);  // its camera has arrived
  void RegionShutdown();

  // ---- What fingers mean: the mode on top of the stack. The lowest one always stays.
  bool PushGameMode(std::shared_ptr<RegionGameMode> newGameMode, bool preventSame);  // false: such a one is on top
  void PopGameMode(bool allowEmptyStack);
  void ExitCurrentGameMode() { PopGameMode(false); }
  static void TransitionToWorldMap();

  // ---- Placing buildings. Points are those of the screen.
  void BeginBuildingPlacement(const BuildingConfig& buildingConfig, engine::Vector2 startTouchPos, bool buyMissing);
  bool IsBuildingPlacementModeActive() const;
  void BeginBuildingMove(const std::shared_ptr<BuildingData>& buildingData, engine::Vector2 startTouchPos);
  void ConfirmBuildingMove();  // of a new building too
  void CancelBuildingMode();
  void RequestBuildingPlacement(const BuildingConfig& buildingConfig, RegionPos gridPos, bool buyMissing);
  static void ShowPlacementError(const std::string& message);

  // The player has tapped something that may be no building. `hitObject` has the collider; what it belongs to is above.
  void NotifyGroundObjectTapped(engine::SceneObject& hitObject);

  // ---- The camera
  void MoveToPos(const engine::Vector3& pos, Hux::Action<> completed = {}, Hux::Action<> cancelled = {},
                 float duration = MoveToDuration);
  void MoveTo(engine::SceneObject& target, Hux::Action<> completed = {}, Hux::Action<> cancelled = {});
  // As if the player then tapped it. `needDelay`: the camera may be on its way back from somewhere.
  void MoveToAndOpen(bool needDelay, engine::SceneObject& moveToTarget);

  // ---- Models for the cards of the build menu: what a building looks like once it is built. They are lent.
  void GetBuildPopupBuilding(const BuildingConfig& config, Hux::Action<const Model&> callback);  // absent: there is none
  void ReturnToBuildingPoolContainer(engine::SceneObject& model);
  static void CleanupBuildingForBuildMenu(engine::SceneObject& model);  // leaves the building alone, fit for a card

  void HideHudElements();
  void ShowHudElements();
  // For windows that come with a flight of the camera. The HUD fades by itself.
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
  void ForgetReturnToRig();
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

  const BuildingConfig* m_requestBuildingConfig = nullptr;  // the latest request, if the place was right
  RegionPos m_requestPos;
  engine::Ref<engine::SceneObject> m_moveToTarget;  // to be opened once the camera is there
  engine::Vector3 m_delayedFindTargetPos{0};

  engine::Ref<engine::SceneObject> buildPopupBuildingPool;        // where they hang while nobody has them
  std::map<std::string, Model, std::less<>> buildPopupBuildingLookup;  // by the row that they show

  engine::Ref<NewEnvArtHelper> m_envHelper;
};
