/*
 * Runs the visit to a base, from loading its scenes to unloading them. Prepare builds the base
 * object and the HUD, then loads a shared scene and one for the player's faction while the game
 * camera is off. OnTransitioningIn switches the camera on and starts the flight in, and Register
 * starts the music and removes the loading screen. Unregister shuts the region down and closes the
 * windows, OnTransitioningOut may fly the camera away, and Cleanup destroys the base object. The
 * scenes stay loaded if another base is visited next.
 */
#include "client/modes/region/RegionMode.h"

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/GameModePropertiesInitializer.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/data/BaseData.h"
#include "client/region/RegionActions.h"
#include "client/region/RegionControllerView.h"
#include "client/region/RegionGameplayOverlay.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/hud/SharedHUD.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/MainGameCamera.h"
#include "client/world/finder/LocateUtils.h"
#include "client/world/render/PerformanceManager.h"
#include "client/world/render/SceneHelper.h"
#include "engine/assets/Resources.h"
#include "engine/core/Time.h"
#include "engine/render/Surroundings.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewStateTracker;

// ---- Scenes and base

std::string_view RegionMode::GetFactionSceneName(bool isKovant) {
  return isKovant ? "env_rgn_jungle_01Kovant_scn" : "env_rgn_jungle_01TEHLANI_scn";
}

std::string_view RegionMode::GetFactionSceneName() { return GetFactionSceneName(LocalPlayerUtils::IsKovant()); }
std::string_view RegionMode::GetOtherFactionSceneName() { return GetFactionSceneName(!LocalPlayerUtils::IsKovant()); }

// Has to name the root inside the scene that GetFactionSceneName() returns, since ActivateScene
// loads by the one and waits for the other. A mismatch would keep Prepare waiting.
std::string_view RegionMode::GetFactionSceneRootName() { return BySide("SceneRoot_01TEHLANI", "SceneRoot_01Kovant"); }

// A transition without RegionModeInitData leads to the player's home base, which must be known by
// then.
RegionModeInitData RegionMode::GetInitData(const TransitionState& state) {
  if (const auto* initData = state.Data.GetIf<RegionModeInitData>()) return *initData;
  return {.currentBaseId = LocalPlayerUtils::HomeBase()->baseId};
}

// ---- Camera flights

static constexpr float kFlightLength = 100;
static constexpr float kFlightSeconds = 0.5f;

// Null while there is no MainGameCamera, which SwitchGameCamera tolerates.
static engine::Camera* GameCamera() {
  const auto* camera = MainGameCamera::Instance();
  return camera ? camera->Camera() : nullptr;
}

static void SwitchGameCamera(bool on) {
  if (auto* camera = GameCamera()) camera->SetEnabled(on);
}

// Moves the camera to `position`, without interference from the player. `onEnded` is called once, however the flight
// ends.
static void FlyTo(const engine::Vector3& position, const engine::Action<>& onEnded = {}) {
  GroundCameraDirector& director = *RegionManager::Instance()->CameraDirector();
  const auto ease = engine::Curve::EaseInOut(0, 0, 1, 1);
  // FlyTo does not give the input back; OnArrival does. The flights out of the base pass no
  // callback, so the input stays off after them.
  director.DisableInput();
  director.MoveToGuides(position, director.CurrentLookAtPoint(), kFlightSeconds, kFlightSeconds, ease, ease, onEnded,
                        onEnded);
}

static engine::SceneObject& CameraRig() { return *RegionManager::Instance()->CameraDirector()->CameraRigTransform(); }

static void OnArrival(const std::string& fromMode) {
  RegionManager& region = *RegionManager::Instance();
  region.CameraDirector()->EnableInput();
  // The player may leave while the camera is still flying in; the second part of the map refresh
  // is then skipped.
  if (!region.IsLeaving()) region.RefreshMapPost(fromMode);
}

// Flies the camera in from above, or backwards if the player comes from the campaign, which lies beyond the town.
static void regionCameraIntro(const std::string& fromMode) {
  const engine::Vector3 position = CameraRig().Position();
  const float distance = fromMode == GameModeCog::MODE_CAMPAIGN ? kFlightLength : -kFlightLength;
  // The resting position was read above, before the rig jumps away from it. With a rig resting at
  // z = 40 and facing +z, the flight starts at -60, or at 140 when coming from the campaign, and
  // ends at 40 in both cases.
  CameraRig().SetPosition(position + CameraRig().Forward() * distance);
  // Captures a copy of the mode's name, because the callback can run after this function has
  // returned.
  FlyTo(position, [=] { OnArrival(fromMode); });
}

// Used on the way out to the campaign: the rig flies 100 units forward, reversing the path on
// which regionCameraIntro brings it back from there.
static void CameraCampaignIntro() { FlyTo(CameraRig().Position() + CameraRig().Forward() * kFlightLength); }
// Reverses the usual way in: the rig backs off by 100 units along its own line of sight.
void RegionMode::CameraOutro() { FlyTo(CameraRig().Position() - CameraRig().Forward() * kFlightLength); }

// ---- Entering the base

engine::Routine RegionMode::Prepare(TransitionStatePtr state) {
  // Lives until the routine ends, while the braces below limit each further Segment to one stage
  // of the loading.
  const LoadTimeProfiler::Segment total("RegionMode.Prepare");
  engine::log::Info("RegionMode.OnTransitioningInPrepare start");
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Push(ViewStateTracker::GameMode::Region);
  const std::string baseId = GetInitData(*state).currentBaseId;
  {
    const LoadTimeProfiler::Segment segment("RegionMode.Prepare.Misc");
    GameModePropertiesInitializer::Instance()->Initialize(
        *engine::resources::Load<GameModePropertiesConfig>("Config/ScriptableObjects/RegionGameModePropertiesConfig"),
        {}, GameCamera());
    // Stays off until OnTransitioningIn, so this camera does not show the half-loaded base.
    SwitchGameCamera(false);
    // Must exist before InitViewLayer, which renders RegionControllerView into it.
    baseRegion = engine::resources::LoadTemplate("Prefabs/Region/BaseRegion")->Instantiate();
    Dispatcher::Dispatch(RegionInitialized{baseId});
    BookmarkUtils::ApplyFeatureSwitch();
  }
  {
    const LoadTimeProfiler::Segment segment("RegionMode.Prepare.InitViewLayer");
    co_await InitViewLayer(baseId);
  }
  engine::SceneSettings::Instance().reflectionMode = engine::SceneSettings::ReflectionMode::Custom;
  // The starting value for the steps of ProgBarDispatch. It has to be set anew here, since those
  // steps only add to it.
  percentProgress = 0.3f;
  {
    const LoadTimeProfiler::Segment segment("RegionMode.Prepare.LoadSharedScene");
    co_await ActivateScene(std::string(GetRegionSceneName()), "SceneRoot_01");
  }
  {
    const LoadTimeProfiler::Segment segment("RegionMode.Prepare.LoadFactionScene");
    SceneHelper::Disable();  // keeps the old mode's lighting until OnTransitioningIn
    co_await ActivateScene(std::string(GetFactionSceneName()), std::string(GetFactionSceneRootName()));
  }
  co_await engine::NextFrame();
  ProgBarDispatch();
  engine::log::Info("RegionMode.OnTransitioningInPrepare done");
}

static void SetTownHud() { NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default, HUDCurrencyFlags::Region); }

// Takes the id by value, so that the routine itself holds the string while it is suspended between
// frames.
engine::Routine RegionMode::InitViewLayer(std::string baseId) {
  // Replaces the HUD of an earlier visit before the new windows are opened.
  hud_ = {};
  Hux::WindowInfoPtr sharedHUD, gameplay;
  {
    const LoadTimeProfiler::Segment segment("RegionMode.InitViewLayer.OpenWindows");
    // Both windows are requested before the wait, so they can open side by side. Their objects
    // serve as parents for the elements below, which is why rendering starts only after
    // IsComplete.
    sharedHUD = hud_.Open(QueltWindowLayer::Overlay(), "HomeHUDVell");
    gameplay = hud_.Open(QueltWindowLayer::GameplayOverlay(), "HUDOverlay");
    while (!hud_.IsComplete()) co_await engine::NextFrame();
  }
  const auto render = [this](const ReactiveViewLayer::ElementPtr& element, const ModeHud::Object& parent,
                             const ModeHud::Parameters& context) {
    const LoadTimeProfiler::Segment segment("RegionMode.InitViewLayer.RenderHierarchy." + element->ID);
    hud_.Render(element, parent, context);
  };
  const auto context = ModeHud::MakeViewContext(GameCamera());
  SetTownHud();  // otherwise the HUD would fade in with the buttons of the previous mode
  render(ViewContext::Element<SharedHUD>("SharedHUD", {.homeButtonType = HomeButtonType::World}),
         ModeHud::CreateRoot(*sharedHUD, "ViewRootSharedHUD"), context);
  render(ViewContext::Element<RegionGameplayOverlay>("RegionGameplayOverlay"), gameplay->screenObject, context);
  // Unlike the other two elements, this one hangs below the base object instead of a window, and
  // its parameters carry the base's id instead of the camera context.
  render(ViewContext::Element<RegionControllerView>("RegionControllerView"), baseRegion, {{"baseId", baseId}});
  const LoadTimeProfiler::Segment segment("RegionMode.InitViewLayer.RenderHierarchy.WaitForComplete");
  while (!hud_.IsComplete()) co_await engine::NextFrame();
}

// Loads a scene and shows its "Bridge", which holds everything visible.
engine::Routine RegionMode::ActivateScene(std::string sceneName, std::string rootName) {
  constexpr float kSecondsUntilWarning = 10;
  engine::World& world = engine::World::Instance();
  // After a move from one base to another the scenes are still loaded, and loading additively
  // again would add a second copy.
  if (!world.IsLoaded(sceneName)) world.LoadScene(sceneName, engine::World::Mode::Additive);
  ProgBarDispatch();
  const float begin = engine::time::Real();
  bool isLate = false;
  // The root may appear some frames after the request. After ten seconds one warning is logged,
  // and the polling goes on because the code below needs the root.
  while (!world.Find(rootName)) {
    if (!isLate && engine::time::Real() - begin > kSecondsUntilWarning) {
      isLate = true;
      engine::log::Warning("The scene {} still lacks its root {}", sceneName, rootName);
    }
    co_await engine::NextFrame();
  }
  if (engine::SceneObject* bridge = world.Find(rootName)->Find("Bridge")) {
    bridge->SetActive(true);
    // After the choice of a faction this scene is already active, but its sky has been removed. Enabling the
    // surroundings again restores it.
    if (auto* surroundings = bridge->GetInChildren<engine::Surroundings>()) {
      surroundings->SetEnabled(false);
      surroundings->SetEnabled(true);
    }
  } else {
    // A missing "Bridge" does not stop the loading: the error is logged and the bar moves on.
    engine::log::Error("Bridge not found in scene with id={}", rootName);
  }
  ProgBarDispatch();
}

// Adds one step and reports the sum. In Prepare each ActivateScene takes two steps, at its start
// and its end, and the last one follows after both scenes. From 0.3 the bar thus goes through
// 0.42, 0.54, 0.66 and 0.78 to 0.9.
void RegionMode::ProgBarDispatch() {
  constexpr float kFractionPerStep = 0.12f;  // of the loading bar; there are five steps
  percentProgress += kFractionPerStep;
  Dispatcher::Dispatch(WylApp::ProgressBarUpdateAction{percentProgress});
}

engine::Routine RegionMode::OnTransitioningIn(TransitionStatePtr state) {
  const LoadTimeProfiler::Segment segment("RegionMode.OnTransitioningIn");
  SwitchGameCamera(true);
  MainGameCamera::InitForRegion();
  // First part of the map refresh. The second, RefreshMapPost, waits until the camera has arrived.
  RegionManager::Instance()->RefreshMapPre(state->FromModeName);
  // Ends the pause that Prepare began with SceneHelper::Disable.
  SceneHelper::Enable();
  co_await engine::NextFrame();
  if (auto* sceneHelper = SceneHelper::Instance()) sceneHelper->Reinit();
  // Only starts the flight. The routine ends without waiting for it, so the transition can go on
  // while the camera moves.
  regionCameraIntro(state->FromModeName);
}

void RegionMode::Register(TransitionStatePtr state) {
  engine::log::Info("RegionMode.Register");
  LocateUtils::CheckForRegionUpdatesAndPanTo();  // first, because it closes all popups
  SetTownHud();
  // Only explicit data is processed; the fallback to the home base in GetInitData does not apply
  // here.
  if (const auto* initData = state->Data.GetIf<RegionModeInitData>())
    RegionManager::Instance()->ProcessInitData(*initData);
  const auto& sounds = BalanceDataFacade::Instance().Section(&BalanceData::audio);
  audio_.startAudio(sounds.RegionMusic, sounds.RegionDayAmbience, sounds.RegionNightAmbience, sounds.RegionMix);
  Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 1});
  hud_.FadeIn();
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionFadeIn(1);  // cinematics end in black
  PerformanceManager::Instance().SceneWillActivate(
      fmt::format("Region_{}_{}", GetRegionSceneName(), GetFactionSceneName()));
  // Paired with LevelEnded in Unregister.
  PerformanceManager::Instance().LevelStarted();
  if (LoadTimeProfiler::IsTrackingLoad("ColdBoot")) LoadTimeProfiler::LoadEnd("ColdBoot");  // restarts are not tracked
}

WylStateMachine::State::Result RegionMode::Update(float dt) {
  audio_.update();
  return GameMode::Update(dt);
}

// ---- Leaving the base

void RegionMode::Unregister(TransitionStatePtr state) {
  TourManager::Instance().HidePreviousPointer();
  const std::string& to = state->ToModeName;
  WylApp::CinematicManager::Instance().StopCurrentCinematic();
  PerformanceManager::Instance().LevelEnded();
  if (auto* region = RegionManager::Instance()) region->RegionShutdown();
  // True for these four destinations and false for others, including a move to another base.
  audio_.stopAudio(to == GameModeCog::MODE_COMBAT || to == GameModeCog::MODE_WORLD || to == GameModeCog::MODE_AVE ||
                   to == GameModeCog::MODE_CAMPAIGN);
  MainGameCamera::ExitForRegion();
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll();
  Dispatcher::Dispatch(RegionShutdown());
  // Keeps hold of this visit's object for Cleanup. If another base comes next, Prepare may already
  // have put a new object into baseRegion, and that one must survive.
  leavingRegion_ = baseRegion;
}

engine::Routine RegionMode::OnTransitioningOut(TransitionStatePtr state) {
  // The campaign has its own flight, whatever the type of the transition. Other destinations get
  // one only with PullOut; otherwise the camera stays where it is. The flight is not awaited.
  if (state->ToModeName == GameModeCog::MODE_CAMPAIGN) {
    CameraCampaignIntro();
  } else if (state->TransitionType == TransitionType::PullOut) {
    CameraOutro();
  }
  co_return;
}

engine::Routine RegionMode::Cleanup(TransitionStatePtr state) {
  // Comes before the early return, because each visit creates its own object even when the scenes
  // are kept.
  engine::Destroy(leavingRegion_);
  if (state->ToModeName == GameModeCog::MODE_REGION) co_return;  // the next visit uses the same scenes
  engine::World::Instance().UnloadScene(GetRegionSceneName());
  engine::World::Instance().UnloadScene(GetFactionSceneName());
  co_await engine::NextFrame();
}

}  // namespace WylGameplay
