/*
 * Sets up and tears down the scene of the home base and steers its camera, input modes and deep
 * links. OnCreate builds the camera director before the default input mode and the vista
 * controller, which is handed the director. RefreshMapPre then prepares the scene, RefreshMapPost
 * opens it for use once the camera has arrived, and RegionShutdown removes the models, cinematics
 * and listeners they added. Input modes form a stack whose top one is active. A flight to an
 * object that should open keeps its target in m_moveToTarget, which is cleared on arrival or
 * cancellation.
 */
#include "client/region/RegionManager.h"

#include <typeinfo>

#include "client/assets/BundleManager.h"
#include "client/fx/CurveManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/GameModePropertiesInitializer.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/region/celebrations/ChallengerUnlockCelebrationController.h"
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/celebrations/StrongholdUnlockCelebrationController.h"
#include "client/region/input/RegionGameModeDefault.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionActions.h"
#include "client/region/scene/BuildingBlockerManager.h"
#include "client/region/scene/GroundCoverManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/NotificationsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/notifications/NotificationManager.h"
#include "client/session/NoxMOTDManager.h"
#include "client/store/GachaSpinManager.h"
#include "client/store/OffersManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/VistaViewCameraController.h"
#include "client/world/render/scenery/SceneryParts.h"
#include "engine/assets/Resources.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(RegionManager, engine::Component);

// ---- Lifecycle

void RegionManager::OnCreate() {
  // Being a square, 800 stands for a distance of about 28 pixels (28.3 * 28.3). Doubling the
  // distance takes four times the value.
  constexpr float kDragSqrThreshold = 800;  // squared pixels
  m_instance = this;
  m_modeProperties =
      engine::resources::Load<GameModePropertiesConfig>("Config/ScriptableObjects/RegionGameModePropertiesConfig");
  m_cameraDirector = Owner().Add<GroundCameraDirector>();
  const auto* properties = GameModePropertiesInitializer::Instance();
  m_cameraDirector->Initialize(properties ? properties->GameCamera.Get() : nullptr, CamMount.Get(), CameraConfig.Get(),
                               kDragSqrThreshold);
  // Becomes the bottom of the stack. ExitCurrentGameMode stops at one mode, so it leaves this one
  // in place to fall back on.
  PushGameMode(std::make_shared<RegionGameModeDefault>(*this), /*preventSame=*/false);

  m_vistaViewController = Owner().Add<VistaViewCameraController>();
  m_vistaViewController->MountHeight = 40;
  m_vistaViewController->LookAtHeight = 38;
  m_vistaViewController->ForwardDist = 10;
  m_vistaViewController->MountBackDist = 75;
  m_vistaViewController->Initialize(*m_cameraDirector);
}

void RegionManager::OnDestroy() {
  // Set before the pops, so that a mode that asks BeingDestroyed() while it deactivates gets true.
  // Each pop except the last activates the mode underneath before that one is removed in turn.
  m_beingDestroyed = true;
  while (!m_gameModeStack.empty()) PopGameMode(true);
}

void RegionManager::RefreshMapPre(std::string_view fromMode) {
  if (auto* groundCover = GroundCoverManager::Instance()) groundCover->Initialize();
  if (auto* blockers = BuildingBlockerManager::Instance()) blockers->Initialize();
  if (MapController) MapController->Initialize();
  InitUnlockCelebrationControllers();
  SetInitialCameraPosition(fromMode);
  CreateBuildPopupBuildingList();
}

void RegionManager::RefreshMapPost(std::string_view fromMode) {
  // Set before the dispatch, so that listeners to RegionManagerInit find the base ready.
  // BeginBuildingMove ignores calls until then.
  StateReady = true;
  Dispatcher::Dispatch(RegionManagerInit());
  if (auto* notifications = Hux::Zentro::Hub::Find<Hux::Zentro::NotificationsManager>()) {
    // Subscribed before the two calls below, so that a notification they report can already reach
    // the handler. RegionShutdown unsubscribes it.
    notifications->OnLaunchedLocalNotification += {this, &RegionManager::HandleLocalNotification};
    notifications->HandleNotificationCallToAction(true);
    notifications->ProcessLocalNotifications(true);  // forgets the notification, so that it is followed only once
  }
  NotificationManager::Instance().RegionInit();
  NoxMOTDManager::Instance().MaybeShowMOTD();
  GachaSpinManager::OpenUnopenedChests();
  OffersManager::Init();
  OffersManager::EnableOffersListener(true);
  // Arrival from the world map uses the location "region"; any other value of `fromMode` uses
  // "login".
  OffersManager::MaybeShowOfferForLocation(fromMode == "World" ? "region" : "login");
}

void RegionManager::RegionShutdown() {
  m_isLeaving = true;
  QuestCameraController::RegionShutdown();
  if (m_celebrations) engine::DestroyNow(m_celebrations);
  m_cameraDirector->InterruptTransition();  // notifies listeners while the base still exists
  // Destroys the models one by one, because a model lent to a card may have left the pool and
  // would outlive it if only the pool were destroyed.
  for (const auto& [id, model] : buildPopupBuildingLookup) engine::Destroy(model);
  buildPopupBuildingLookup.clear();
  engine::Destroy(buildPopupBuildingPool);
  StateReady = false;
  OffersManager::EnableOffersListener(false);
  if (auto* notifications = Hux::Zentro::Hub::Find<Hux::Zentro::NotificationsManager>()) {
    notifications->OnLaunchedLocalNotification -= {this, &RegionManager::HandleLocalNotification};
  }
}

engine::Camera* RegionManager::GUICamera() { return CameraUtils::UICamera(); }

::SkyreaverRoostController* RegionManager::SkyreaverRoostController() const { return m_skyreaverRoostController.Get(); }

void RegionManager::RegisterSkyreaverRoostController(::SkyreaverRoostController& controller) {
  // Stored before the dispatch, so that listeners can already fetch the controller through the
  // getter.
  m_skyreaverRoostController = &controller;
  Dispatcher::Dispatch(SkyreaverRoostRegistered());
}

NewEnvArtHelper* RegionManager::EnvHelper() const { return m_envHelper.Get(); }
void RegionManager::InitBlobLight(NewEnvArtHelper& helper) { m_envHelper = &helper; }
TerrainToggleMaterialManager* RegionManager::TerrainManager() const {
  return Owner().Get<TerrainToggleMaterialManager>();
}

void RegionManager::InitUnlockCelebrationControllers() {
  // Removes the set from an earlier RefreshMapPre, so that repeated calls do not pile up copies
  // under this object.
  engine::Destroy(m_celebrations);
  const auto* source =
      BundleManager::Load(BySide("tl_unlock_celebration_controller_pre", "kovant_unlock_celebration_controller_pre"));
  m_celebrations = source ? source->Instantiate(&Owner()) : nullptr;
}

// The three getters below share one instantiated object and look up their component on each call.
// They return null if the bundle did not load or the object lacks that component.
template <class T>
static T* ControllerOf(const RegionManager::Model& celebrations) {
  return celebrations ? celebrations->Get<T>() : nullptr;
}

namespace Components = Wyl::UI::Region::Components;

::SkyreaverUnlockCelebrationController* RegionManager::SkyreaverUnlockCelebrationController() const {
  return ControllerOf<::SkyreaverUnlockCelebrationController>(m_celebrations);
}
Components::StrongholdUnlockCelebrationController* RegionManager::StrongholdUnlockCelebrationController() const {
  return ControllerOf<Components::StrongholdUnlockCelebrationController>(m_celebrations);
}
Components::ChallengerUnlockCelebrationController* RegionManager::ChallengerUnlockCelebrationController() const {
  return ControllerOf<Components::ChallengerUnlockCelebrationController>(m_celebrations);
}

void RegionManager::HideHudElements() { NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::None); }
void RegionManager::ShowHudElements() { NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default); }

// ---- Deep links

void RegionManager::ProcessInitData(const RegionModeInitData& rmid) {
  // An empty `findItem` means that the base was opened without anything to look for.
  if (!rmid.findItem.empty()) HomeMapController::RegionFindItem(rmid.findItem, rmid.findType);
}

// Ids such as "1001:Collect:wood" hold the user id, the action and the item.
void RegionManager::HandleLocalNotification(const std::string& notifId) {
  // For "1001:Collect:wood", `uid` is "1001", `type` is "Collect" and `item` is "wood", so player
  // 1001 is led to wood. The id is ignored if it belongs to another user, for instance after a
  // change of account on the device, or if its item is empty.
  std::string_view rest = notifId;
  const std::string_view uid = engine::TakeUntil(':', rest);
  const std::string_view type = engine::TakeUntil(':', rest);
  const std::string_view item = engine::TakeUntil(':', rest);
  if (uid == std::to_string(LocalPlayerUtils::uid()) && !item.empty()) HomeMapController::RegionFindItem(item, type);
}

// ---- Input modes

bool RegionManager::PushGameMode(std::shared_ptr<RegionGameMode> newGameMode, bool preventSame) {
  if (!m_gameModeStack.empty()) {
    RegionGameMode& top = *m_gameModeStack.back();
    // Compares the dynamic classes, and only with the top: a mode of the same class further down
    // does not prevent the push. A refused push leaves the current mode active.
    if (preventSame && typeid(top) == typeid(*newGameMode)) {
      engine::log::Warning("Can't add same mode to stack multiple times.");
      return false;
    }
    top.Deactivate();
  }
  m_gameModeStack.push_back(newGameMode);  // before `Activate`, because that may pop the mode
  newGameMode->Activate();
  // True means that the mode was pushed, not that it is still on top, since `Activate` may have
  // popped it.
  return true;
}

void RegionManager::PopGameMode(bool allowEmptyStack) {
  // With one mode left, `false` gives 1 <= 1 and keeps it, while `true` gives 1 <= 0 and lets it
  // go. An empty stack returns here in both cases.
  if (m_gameModeStack.size() <= (allowEmptyStack ? 0u : 1u)) return;
  // Taken off the stack before `Deactivate`, so that code running inside that call already sees
  // the new top. The local pointer keeps the mode alive until the end of the method.
  const auto endedMode = std::move(m_gameModeStack.back());
  m_gameModeStack.pop_back();
  endedMode->Deactivate();
  if (!m_gameModeStack.empty()) m_gameModeStack.back()->Activate();
}

void RegionManager::TransitionToWorldMap() {
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData());
}

// ---- The camera

void RegionManager::MoveToPos(const engine::Vector3& pos, Hux::Action<> completed, Hux::Action<> cancelled,
                              float duration) {
  constexpr float kSameZoom = -1;
  const engine::Curve& curve = CurveManager::Instance().ZoomInToTarget;
  m_cameraDirector->MoveTo(pos, kSameZoom, duration, curve, curve, std::move(completed), std::move(cancelled));
}

void RegionManager::MoveTo(engine::SceneObject& target, Hux::Action<> completed, Hux::Action<> cancelled) {
  MoveToPos(target.Position(), std::move(completed), std::move(cancelled));
}

void RegionManager::MoveToAndOpen(bool needDelay, engine::SceneObject& moveToTarget) {
  m_moveToTarget = &moveToTarget;
  // Read now, so the camera flies to where the object stood at the time of the call, even if it
  // moves or disappears during the wait.
  m_delayedFindTargetPos = moveToTarget.Position();
  // A second call during the wait would otherwise subscribe the listeners twice and start two
  // flights.
  RemoveReturnToRigListeners();
  // Without a wait, runs the same path that the event would take later, so both cases share the
  // code for the flight.
  if (!needDelay || m_cameraDirector->IsOnRig()) return CameraDirector_OnReturnToRigComplete();
  m_cameraDirector->OnReturnToRigComplete += {this, &RegionManager::CameraDirector_OnReturnToRigComplete};
  m_cameraDirector->OnReturnToRigInterrupted += {this, &RegionManager::CameraDirector_OnReturnToRigInterrupted};
}

void RegionManager::RemoveReturnToRigListeners() {
  m_cameraDirector->OnReturnToRigComplete -= {this, &RegionManager::CameraDirector_OnReturnToRigComplete};
  m_cameraDirector->OnReturnToRigInterrupted -= {this, &RegionManager::CameraDirector_OnReturnToRigInterrupted};
}

void RegionManager::CameraDirector_OnReturnToRigComplete() {
  RemoveReturnToRigListeners();
  const auto target = m_moveToTarget;  // MoveToPos cancels the previous move, whose callback clears m_moveToTarget
  MoveToPos(m_delayedFindTargetPos, {this, &RegionManager::ActivateTargetOnceReached},
            {this, &RegionManager::CancelMoveToTarget});
  // Example: during a flight to A, the player is sent to B. MoveToPos cancels A's flight,
  // CancelMoveToTarget clears the field that already holds B, and this line puts B back for the
  // arrival.
  m_moveToTarget = target;
}

void RegionManager::CameraDirector_OnReturnToRigInterrupted() {
  // Both listeners go, whichever event fired, so that a later return to the rig does not start an
  // old request.
  RemoveReturnToRigListeners();
  CancelMoveToTarget();
}

void RegionManager::ActivateTargetOnceReached() {
  // Empties the field before the selection, so that a new MoveToAndOpen started by the selection
  // keeps its own target. After a cancellation the field is empty and nothing opens.
  if (const auto target = std::exchange(m_moveToTarget, {})) MapController->SystemObjectSelected(*target);
}
