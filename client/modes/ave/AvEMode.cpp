/*
 * Runs one visit to an island map, from choosing and fetching its data to destroying its objects.
 * Prepare fills fetchedData and creates the camera, sky and HUD only if that worked; the steps
 * after it check the same pointer, and Update leads to the base when it is null. The flags
 * showReplay and isIntroPlaying_ decide who reveals the HUD: Register itself, or the handlers that
 * hear the end of the intro or of the replay. On the way out, Unregister moves the visit's object
 * to transitioningOutGameObject, from which OnTransitioningOut and Cleanup work.
 */
#include "client/modes/ave/AvEMode.h"

#include <utility>

#include "client/core/runtime/Coroutines.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/hud/AvEHUD.h"
#include "client/modes-extra/ave/map/AvEControllerView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/MapScene.h"
#include "client/progression/tours/TourManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/WorldIntroData.h"
#include "client/startup/ProgressActions.h"
#include "client/store/OffersManager.h"
#include "client/ui/hud/radial/RadialConfig.h"
#include "client/ui/hud/SharedHUD.h"
#include "client/ui/hud/SmallSpinner.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/map/PathUtils.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/SceneSettings.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewStateTracker;
using WylApp::CinematicManager;

static constexpr const char* kIslandSky = "env_ave_sky_01_scn";
static constexpr const char* kCinematicOverlay = "CinematicOverlay";

static std::shared_ptr<const AvEState> IslandState() { return AvEStore::Instance().GetState(); }

// Whether the player is still choosing a team or commanders.
static bool IsChoosing() {
  const AvEViewState state = IslandState()->ViewState();
  return state == AvEViewState::TeamSelect || state == AvEViewState::CommanderSelect;
}

AvEMode::AvEMode() {
  // The handlers live as long as the mode object, not just for one visit, so both can be called
  // while no island is shown. That is why they first check isIntroPlaying_ or Ready.
  Dispatcher::RegisterHandler(this, &AvEMode::OnIntroCinematicComplete);
  Dispatcher::RegisterHandler(this, &AvEMode::OnReplayComplete);
}

AvEMode::~AvEMode() {
  Dispatcher::UnregisterHandler(this, &AvEMode::OnIntroCinematicComplete);
  Dispatcher::UnregisterHandler(this, &AvEMode::OnReplayComplete);
}

// ---- Choosing the map and its initial view

std::string AvEMode::ChooseInstance(const TransitionState& state) {
  // An id from the caller wins even if it is empty; no other map is tried then, and FetchInstance
  // ends with an error.
  if (const auto* initData = state.Data.GetIf<AvEModeInitData>()) return initData->aveInstanceId;
  if (AvEUtils::IsModeActive()) return AvEUtils::ActiveInstanceId();
  const auto run = Hux::Zentro::Hub::Find<AvEManager>()->GetNextEndingAvEData();
  return run ? AvEUtils::GetInstanceIdWithLocalParticipant(*run) : "";
}

engine::Routine AvEMode::FetchInstance(std::string id) {
  // Cleared before the early exits below, so that a failed fetch can't leave the map of the
  // previous visit behind.
  fetchedData = nullptr;
  if (id.empty()) {
    engine::log::Error("AvEMode can't start without an instanceId");
    co_return;
  }
  const auto& hub = *Hux::Zentro::Hub::Instance();
  if (!hub.IsConnected()) co_return;  // no reply would come
  struct Reply {
    bool hasArrived = false;
    AvEManager::Instance instance;
  };
  const auto reply = std::make_shared<Reply>();  // shared: the reply may come after this routine has ended
  const int session = hub.Session();             // once it has ended, no reply comes
  Hux::Zentro::Hub::Find<AvEManager>()->FetchInstance(
      id, [reply](const std::string&, const AvEManager::Instance& instance) {
        *reply = {true, instance};
      });
  while (!reply->hasArrived && hub.Session() == session) co_await engine::NextFrame();
  // If the session ended before the reply came, the instance was never filled, and fetchedData
  // stays null just as after the early exits.
  fetchedData = reply->instance;
}

// Prefers the place of the active battle, then the player's own hex, then the start node. If none
// of them exists, the middle of the map is used; the integer division rounds down, so a map of 21
// by 15 hexes gives {10, 7}.
HexPos AvEMode::GetAvEInitialLookAt(const AvE::InstanceData& instance) {
  if (IslandState()->ActiveCombatPos != HexPos::Invalid) return IslandState()->ActiveCombatPos;
  const auto* player = AvEUtils::GetParticipant(instance, LocalPlayerUtils::uid());
  if (player && player->pos != HexPos::Invalid) return player->pos;
  const auto* start = AvEUtils::FindStartNode(instance);
  return start ? start->pos : HexPos{instance.mapWidth / 2, instance.mapHeight / 2};
}

// Shows the new data, and prepares a replay of what has happened since the player's last visit. After a battle it does
// neither, because the player first sees the result.
void AvEMode::PrepareReplay(const TransitionState& state) {
  // Reset before the early return, because Register and OnTransitioningIn read the flag on every
  // visit and would otherwise act on the value of the last one.
  showReplay = false;
  if (state.FromModeName == GameModeCog::MODE_COMBAT && AvEUtils::IsModeActive()) return;
  showReplay = AvEUtils::ShouldShowReplay(*fetchedData);
  // Read first, because showing the new data overwrites it.
  const std::int32_t lastObservedTS = AvEUtils::GetLastObservedTS(*fetchedData);
  Dispatcher::Dispatch(AvE::SetInstanceData{fetchedData});
  if (showReplay) Dispatcher::Dispatch(AvE::StartReplay{lastObservedTS});
}

// ---- Entering the mode

engine::Routine AvEMode::Prepare(TransitionStatePtr state) {
  // Listeners must learn that the old map has ended before the next one begins.
  if (state->FromModeName == GameModeCog::MODE_AVE) Dispatcher::Dispatch(AvE::ModeShutdown());
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Push(ViewStateTracker::GameMode::AvE);
  Dispatcher::Dispatch(SmallSpinnerBegin());
  // Stays false until Register has finished the entry. A delayed call from ReturnFromCombat and
  // the handler for the end of a replay do nothing until then.
  Ready = false;
  co_await FetchInstance(ChooseInstance(*state));
  if (!fetchedData) co_return;
  // Must exist before the camera and the views are set up, since InitCameraForAvE and
  // InitViewLayer both hand it on as their owner or root.
  gameObject = engine::SceneObject::Create("AvEModeComponents");
  PrepareReplay(*state);
  InitCameraForAvE();
  constexpr float kPopupPauseSeconds = 2;  // seconds in which no popup opens by itself
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->PauseQueue(kPopupPauseSeconds);
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);

  engine::World& world = engine::World::Instance();
  // Loading begins here but is awaited only after InitViewLayer, so the sky and the HUD load side
  // by side. The pointer is null if the sky is still loaded, as when the player goes from one
  // island map straight to another.
  const auto sky = world.IsLoaded(kIslandSky) ? nullptr : world.LoadScene(kIslandSky, engine::World::Mode::Additive);
  co_await InitViewLayer();
  while (sky && !sky->IsDone()) co_await engine::NextFrame();
  engine::SceneSettings::Instance().reflectionMode = engine::SceneSettings::ReflectionMode::Custom;
  Dispatcher::Dispatch(AvE::ModeReady());
  const auto* initData = state->Data.GetIf<AvEModeInitData>();
  // Text that holds no integer gives no code. Nothing is dispatched then, and the camera keeps the
  // starting point from GetAvEInitialLookAt.
  if (const auto code = initData ? engine::TextToInteger<std::int32_t>(initData->destinationHexPos) : std::nullopt) {
    Dispatcher::Dispatch(CenterOnAvEHex{HexPos::CreateFromHashCode(*code)});
  }
  co_await engine::NextFrame();
}

void AvEMode::InitCameraForAvE() {
  static const std::string kConfig = "Config/ScriptableObjects/WorldMapAvECameraConfig";
  MainGameCamera::InitForAvE();
  const Vector3 offset(0, 0, RadialConfig::Instance().WorldOffsetZ);
  WorldCameraStore& cameras = WorldCameraStore::Instance();
  // The camera gets the first and the last hex of the map, so a map of 21 by 15 hexes reaches from
  // {0, 0} to {20, 14}. Only the point to look at is shifted by the offset, not these corners.
  cameras.Init(*gameObject, AvEUtils::HexToWorld({0, 0}),
               AvEUtils::HexToWorld({fetchedData->mapWidth - 1, fetchedData->mapHeight - 1}),
               AvEUtils::HexToWorld(GetAvEInitialLookAt(*fetchedData)) + offset, WorldCameraMode::Strategy,
               {kConfig, kConfig, kConfig});
  cameras.Camera()->SetEnabled(false);  // until the map is shown
}

static void SetIslandHud() {
  const auto aveState = IslandState();
  const bool isMember = aveState->InstanceData && AvEUtils::IsLocalPlayerParticipating(*aveState->InstanceData);
  // The later checks override the earlier ones: a participant gets the full HUD even while
  // previewing, and a preview wins over mere viewing. Without instance data nobody counts as a
  // participant.
  auto visibility = HUDVisibilityFlags::AvE_ViewOnly;
  if (aveState->IsPreviewingInstance) visibility = HUDVisibilityFlags::AvE_Preview;
  if (isMember) visibility = HUDVisibilityFlags::AvE;
  NoxPopup::SetHudWithoutPopups(visibility, HUDCurrencyFlags::AvE);
}

engine::Routine AvEMode::InitViewLayer() {
  // Starts with an empty ModeHud, so that nothing from an earlier visit is left in it. The waits
  // below then concern first the two windows and later the views inside them.
  hud_ = {};
  sharedHUD_ = hud_.Open(QueltWindowLayer::Overlay(), "WorldModeOverlay");
  gameplay_ = hud_.Open(QueltWindowLayer::GameplayOverlay(), "HUDOverlay", "HUDOverlayWorld");
  while (!hud_.IsComplete()) co_await engine::NextFrame();

  SetIslandHud();  // otherwise the HUD would fade in with the buttons of the previous mode
  // Needs the camera from InitCameraForAvE, so that method has to run first. The views below are
  // placed in the windows opened above, which is why the wait comes before them.
  const auto hudContext = ModeHud::MakeViewContext(WorldCameraStore::Instance().Camera());
  hud_.Render(ViewContext::Element<AvEControllerView>("AvEControllerView"), gameObject, {});
  hud_.Render(ViewContext::Element<AvEHUD>("AvEHUD"), ModeHud::CreateRoot(*gameplay_, "ViewRootContinentHUD"),
              hudContext);
  hud_.Render(
      ViewContext::Element<SharedHUD>("SharedHUD", {.isWorldMode = true, .homeButtonType = HomeButtonType::Region}),
      ModeHud::CreateRoot(*sharedHUD_, "ViewRootSharedHUD"), hudContext);
  while (!hud_.IsComplete()) co_await engine::NextFrame();
  co_await engine::NextFrame();
}

engine::Routine AvEMode::OnTransitioningIn(TransitionStatePtr state) {
  if (!fetchedData) co_return;
  MapScene::InitLighting(*gameObject, "UI/SharedComponents/Widgets/AvE_LightSettings");
  GroundCameraDirector& director = *WorldCameraStore::Instance().CameraDirector();
  // A replay begins fully zoomed out, while a normal visit begins close to the ground. Current and
  // target distance get the same value, so that the camera has no distance left to travel.
  const float distance = showReplay ? director.MaxDistance : director.MinDistance;
  director.SetCurrentDistanceImmediate(distance);
  director.SetTargetDistanceImmediate(distance);
  MapScene::SwitchToMapCamera();
  ::OffersManager::EnableOffersListener(true);
  // PlayIntro sets this again if there is an intro. A value left from an earlier visit would keep
  // Register from fading in the HUD.
  isIntroPlaying_ = false;
  if (state->FromModeName != GameModeCog::MODE_COMBAT && IsChoosing()) co_await PlayIntro();
  if (showReplay) {
    // Register fades in nothing during a replay, so the gameplay panel is made visible here. The
    // shared panel follows in OnReplayComplete.
    if (const auto panel = ModeHud::PanelOf(*gameplay_)) panel->alpha = 1;
    Dispatcher::Dispatch(SetCameraMode{WorldCameraMode::Strategy});
  }
  for (int frame = 0; frame < 3; ++frame) co_await engine::NextFrame();
  Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 0.3f});
}

// Starts the intro cinematic, which moves the camera from its current position.
engine::Routine AvEMode::PlayIntro() {
  engine::SceneObject& camera = WorldCameraStore::Instance().Camera()->Owner();
  // Marks the camera's position at the start of the cinematic. It is created under gameObject, so
  // it belongs to this visit.
  engine::SceneObject* transitionParent = engine::SceneObject::Create("AvETransitionParent", gameObject.Get());
  transitionParent->SetPosition(camera.Position());
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), kCinematicOverlay);
  const auto cinematic = CinematicManager::Instance().Play(CinematicManager::AVE_INTRO_TRANSITION,
                                                           WylApp::WorldIntroData{transitionParent, camera.Parent()});
  // Must be set before the dispatch below, because OnIntroCinematicComplete ignores the event
  // while this is false. The overlay window would then stay open and the HUD hidden.
  isIntroPlaying_ = true;
  if (!cinematic)
    Dispatcher::Dispatch(AvE::IntroTransitionComplete());  // nothing else would report the end of the cinematic
  while (cinematic && !cinematic->IsDone()) co_await engine::NextFrame();
}

void AvEMode::Register(TransitionStatePtr state) {
  // Comes before the check for data, because Prepare began the spinner before it fetched anything.
  // After a failed fetch the spinner would otherwise never end.
  Dispatcher::Dispatch(SmallSpinnerEnd());
  if (!fetchedData) return;
  const auto& sounds = BalanceDataFacade::Instance().Section(&BalanceData::audio);
  audio_.startAudio(sounds.AvEMusic, sounds.AvEAmbience, sounds.AvEAmbience, sounds.WorldMix);
  Ready = true;
  SetIslandHud();
  // Three cases reveal the HUD differently. After a battle ReturnFromCombat does it at once; while
  // an intro is running OnIntroCinematicComplete does it later; and a replay leaves the shared HUD
  // to OnReplayComplete. Only a plain visit fades it in here.
  if (state->FromModeName == GameModeCog::MODE_COMBAT) {
    ReturnFromCombat();
  } else if (!isIntroPlaying_ && !showReplay) {
    hud_.FadeIn(1);
  }
  PerformanceManager::Instance().LevelStarted();
  WorldCameraStore::Instance().RegisterHandlers();
  // Also continues a replay that the player has left earlier.
  if (IslandState()->IsReplaying()) Dispatcher::Dispatch(AvE::PlayReplay());
  engine::log::Info("AvEMode transition complete {}", engine::time::Real());
}

void AvEMode::ReturnFromCombat() {
  hud_.FadeIn();
  // The lambda keeps its own reference to the object and a copy of the id, since both members may
  // belong to another visit when the delay is over. Ready alone would not be enough: it may be
  // true again for a later visit, while the captured object is gone by then.
  const auto showCurrentMap = [modeObject = gameObject, id = fetchedData->_id] {
    if (!modeObject || !Ready) return;  // the player has left again
    // Other players may have changed the map during the battle, and listeners have not been notified yet.
    Dispatcher::Dispatch(AvE::TransitionFromCombat{Hux::Zentro::Hub::Find<AvEManager>()->GetInstanceData(id)});
    ::OffersManager::MaybeShowOfferForTrigger("ave_post_battle");
  };
  // The delay is configured in seconds and passed on in whole milliseconds, so 1.5 becomes 1500.
  Hux::Coroutines::SetTimeout(showCurrentMap, static_cast<int>(AvEUIConfig::Instance().PostCombatRevealDelay * 1000));
}

void AvEMode::OnIntroCinematicComplete(const AvE::IntroTransitionComplete&) {
  // The exchange lets the event count once, and only for an intro that PlayIntro has started.
  if (!std::exchange(isIntroPlaying_, false)) return;
  if (auto* windows = Hux::WindowManager::Instance()) windows->Close(QueltWindowLayer::Overlay(), kCinematicOverlay);
  hud_.FadeIn();
}

void AvEMode::OnReplayComplete(const AvE::ReplayComplete&) {
  if (Ready) Hux::UIUtils::FadeInPanels({ModeHud::PanelOf(*sharedHUD_)}, 0);
}

WylStateMachine::State::Result AvEMode::Update(float dt) {
  audio_.update();
  // Without data, the player would be stuck on an empty screen. Without a session, they see the message about the lost
  // connection, whose button restarts the game.
  if (!fetchedData && Hux::Zentro::Hub::Instance()->IsConnected()) {
    // Done here rather than where the fetch fails, because that happens inside a transition, and
    // no other one can begin during it.
    GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION);
  }
  return GameMode::Update(dt);
}

// ---- Leaving the mode

void AvEMode::Unregister(TransitionStatePtr state) {
  const std::string& to = state->ToModeName;
  // Needed even if nothing was fetched, since the store may still have the data from before a battle.
  if (to != GameModeCog::MODE_COMBAT) Dispatcher::Dispatch(AvE::SetInstanceData());
  if (!fetchedData) return;
  CinematicManager::Instance().StopCurrentCinematic();
  PerformanceManager::Instance().LevelEnded();
  Ready = false;
  TourManager::Instance().HidePreviousPointer();
  audio_.stopAudio(to == GameModeCog::MODE_COMBAT || to == GameModeCog::MODE_REGION);
  WorldCameraStore::HideBackground();
  // Frees gameObject for the next visit. When one island map follows another, Prepare fills the
  // member again before Cleanup destroys the old object.
  transitioningOutGameObject = std::exchange(gameObject, nullptr);
  PathUtils::OnWorldTransitionOut();
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll();
  WorldCameraStore::Instance().CloseWorldCamera();
  MainGameCamera::ExitForAvE();
}

engine::Routine AvEMode::OnTransitioningOut(TransitionStatePtr) {
  ::OffersManager::EnableOffersListener(false);
  // Looks for the director on the departing object, because Unregister has already closed the
  // camera of WorldCameraStore. There is no object if the visit never had a map.
  auto* director = transitioningOutGameObject ? transitioningOutGameObject->Get<GroundCameraDirector>() : nullptr;
  if (director) MapScene::ZoomToGround(*director);
  co_return;
}

engine::Routine AvEMode::Cleanup(TransitionStatePtr state) {
  if (!transitioningOutGameObject) co_return;
  engine::log::Info("CLEANUP -> DESTROY ");
  engine::Destroy(transitioningOutGameObject);
  const std::string& to = state->ToModeName;
  MapScene::ReleaseCamera(to != GameModeCog::MODE_WORLD);
  // By now fetchedData belongs to the next visit. If its fetch failed, it is null, no new map
  // needs the sky, and the sky is unloaded after all.
  if (to == GameModeCog::MODE_AVE && fetchedData) co_return;  // the next map uses the same sky
  engine::World::Instance().UnloadScene(kIslandSky);
  // For a change to another island map, Prepare has already sent this event, since listeners need
  // it before the new data arrives. Sending it here too would end the new map.
  if (to != GameModeCog::MODE_AVE) Dispatcher::Dispatch(AvE::ModeShutdown());
}

}  // namespace WylGameplay
