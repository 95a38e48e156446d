/*
 * Runs a visit to the map from loading to teardown. Prepare builds terrain, camera and views while
 * the map's camera is still off, OnTransitioningIn lights and shows the map, and Register starts
 * sound, HUD and camera handlers. On the way out, Unregister stops these and sets the visit's
 * objects aside, OnTransitioningOut moves their camera, and Cleanup destroys them. When one map
 * follows another, the two visits overlap in the same mode object, so the order of these calls
 * matters and each visit has its own root object.
 */
#include "client/modes/world/WorldMode.h"

#include <stdexcept>

#include "client/kernel/GameFlowEvents.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/MapScene.h"
#include "client/progression/tours/TourManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/hud/radial/RadialConfig.h"
#include "client/ui/hud/SharedHUD.h"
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
#include "client/world/data/HexGrid.h"
#include "client/world/data/SectorDataRequester.h"
#include "client/world/data/WorldActions.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/ContinentControllerView.h"
#include "client/world/map/ContinentHUD.h"
#include "client/world/map/PathUtils.h"
#include "client/world/render/PerformanceManager.h"
#include "client/world/render/TerrainChunkManager.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/SceneSettings.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewStateTracker;

// ---- Initial view

std::pair<HexPos, HexPos> WorldMode::GetMinMaxHex(const ClientContinentContext& context) {
  const auto& continent = context.continent();
  HexPos minHex{0, 0};
  std::int32_t width = continent.Width();
  std::int32_t height = continent.Height();
  if (continent.IsInstancedMap()) {
    // An island's area is the sector around the home base. With sectors of 4 by 4 and a base at
    // (6,13), the sector starts at (4,12), so the result is (4,12) to (7,15).
    if (const auto home = context.GetHomeBaseEntity()) {
      minHex = WorldShared::ContinentUtils::SectorToHex(
          context, WorldShared::ContinentUtils::HexToSector(context, home->pos.next));
      width = continent.SectorWidth();
      height = continent.SectorHeight();
    } else {
      // The bounds then stay those of the whole continent.
      engine::log::Error("No homebase found in NUE mode... camera will not be bounded correctly");
    }
  }
  // Both corners are inclusive, hence the -1: a continent of 16 by 16 gives (0,0) to (15,15).
  return {minHex, {minHex.q + width - 1, minHex.r + height - 1}};
}

HexPos WorldMode::GetInitialLookAtHex(const std::optional<WorldModeInitData>& init,
                                      const ClientContinentContext& context) {
  // Tries the requested hex, then the home base, then the center. Text that is not a number
  // becomes HexPos::Invalid and, like a hex off the map, falls through to the next choice. An
  // "entity" request is not handled here; Register takes care of it once the map is up.
  if (init && init->param1 == "hex") {
    const auto code = engine::TextToInteger<std::int32_t>(init->param2);
    const HexPos hex = code ? HexPos::CreateFromHashCode(*code) : HexPos::Invalid;
    if (WorldShared::ContinentUtils::IsValidPos(context, hex)) return hex;
  }
  if (const auto home = context.GetHomeBaseEntity()) return home->pos.next;
  return {context.continent().Width() / 2, context.continent().Height() / 2};
}

// ---- Entering the map

engine::Routine WorldMode::Prepare(TransitionStatePtr state) {
  const Continent context = WorldManager::PrimaryContinentContext();
  if (!context) throw std::runtime_error("there is no continent yet");  // nobody is signed in
  // Listeners must learn that the old map has ended before the next one begins.
  if (state->FromModeName == GameModeCog::MODE_WORLD) Dispatcher::Dispatch(WorldShutdown());
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Push(ViewStateTracker::GameMode::World);
  // Unregister must already have moved the previous visit's object out of this field, since
  // Cleanup still has to destroy that one.
  gameObject = engine::SceneObject::Create("WorldModeComponents");
  const auto* modeData = state->Data.GetIf<WorldModeInitData>();
  // Kept in the mode because ShowsContinent and Register read it later. A visit without data
  // clears what the last one left.
  initData = modeData ? std::optional(*modeData) : std::nullopt;
  Dispatcher::Dispatch(AvE::SetInstanceData());
  // Has to come before InitViewLayer, which hands the world camera to the HUD views.
  InitTerrainAndCameraForPrimaryContinent(context);
  constexpr float kPopupPauseSeconds = 2;  // seconds in which no popup opens by itself
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->PauseQueue(kPopupPauseSeconds);
  Ready = false;
  WylCommon::GameFlowEvents::GetInstance()->ShoutEvent(WylCommon::GAMEFLOW_HideCombatUI);
  co_await InitViewLayer(context);
  engine::SceneSettings::Instance().reflectionMode = engine::SceneSettings::ReflectionMode::Custom;
  if (ShowsContinent()) SectorDataRequester::GetInstance()->StartRequestingActiveSectors();
  co_await engine::NextFrame();
}

void WorldMode::InitTerrainAndCameraForPrimaryContinent(const Continent& context) {
  TerrainChunkManager::GetInstance()->Init(context);
  auto [minHex, maxHex] = GetMinMaxHex(*context);
  const bool isOwnIsland = context->continent().IsInstancedMap();
  // The inset takes 14 columns and 12 rows off the area: a sector from (0,0) to (29,29) leaves
  // (5,7) to (20,24). A sector must be larger than that, or the corners would cross.
  if (isOwnIsland) {  // keep neighboring sectors out of sight
    minHex = {minHex.q + 5, minHex.r + 7};
    maxHex = {maxHex.q - 9, maxHex.r - 5};
  }
  InitCamera(minHex, maxHex, GetInitialLookAtHex(initData, *context),
             isOwnIsland ? WorldCameraMode::Local : WorldCameraMode::Overview);
}

void WorldMode::InitCamera(HexPos minHex, HexPos maxHex, HexPos lookAt, WorldCameraMode maxMode) {
  static const WorldCameraStore::ConfigPaths kConfigs{"Config/ScriptableObjects/WorldMapCameraConfig",
                                                      "Config/ScriptableObjects/WorldMapCameraConfig",
                                                      "Config/ScriptableObjects/WorldMapOverviewCameraConfig"};
  engine::log::Info("WorldCameraStore.Init using gameObject: {}", Hux::UIUtils::GetFullGameObjectPath(*gameObject));
  MainGameCamera::InitForWorld();
  // Shifts only the point the camera looks at; the bounds stay on the hexes themselves.
  const Vector3 offset(0, 0, RadialConfig::Instance().WorldOffsetZ);
  WorldCameraStore& cameras = WorldCameraStore::Instance();
  cameras.Init(*gameObject, HexGrid::HexToWorld(minHex), HexGrid::HexToWorld(maxHex),
               HexGrid::HexToWorld(lookAt) + offset, maxMode, kConfigs);
  cameras.Camera()->SetEnabled(false);  // until the map is shown
}

static void SetWorldHud() { NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default, HUDCurrencyFlags::World); }

// The context is taken by value, so the coroutine holds its own share of the continent across
// every wait.
engine::Routine WorldMode::InitViewLayer(Continent context) {
  // Drops the layers of the previous visit, so that IsComplete below speaks only of the ones
  // opened here.
  hud_ = {};
  const auto sharedHUD = hud_.Open(QueltWindowLayer::Overlay(), "WorldModeOverlay");
  const auto gameplay = hud_.Open(QueltWindowLayer::GameplayOverlay(), "HUDOverlay", "HUDOverlayWorld");
  while (!hud_.IsComplete()) co_await engine::NextFrame();

  // The loop above must finish first, because the layer handles are dereferenced from here on.
  SetWorldHud();  // otherwise the HUD would fade in with the buttons of the previous mode
  const auto hudContext = ModeHud::MakeViewContext(WorldCameraStore::Instance().Camera());
  if (ShowsContinent()) {
    hud_.Render(ViewContext::Element<ContinentControllerView>("ContinentControllerView"), gameObject,
                {{"continentContext", context}});
    hud_.Render(ViewContext::Element<ContinentHUD>("ContinentHUD"),
                ModeHud::CreateRoot(*gameplay, "ViewRootContinentHUD"), hudContext);
  }
  hud_.Render(
      ViewContext::Element<SharedHUD>("SharedHUD", {.isWorldMode = true, .homeButtonType = HomeButtonType::Region}),
      ModeHud::CreateRoot(*sharedHUD, "ViewRootSharedHUD"), hudContext);
  while (!hud_.IsComplete()) co_await engine::NextFrame();
  co_await engine::NextFrame();
  // Sent only when all views are complete and a further frame has passed, so the views exist by
  // the time listeners hear of the map.
  Dispatcher::Dispatch(WorldInitialized{gameObject});
  co_await engine::NextFrame();
}

engine::Routine WorldMode::OnTransitioningIn(TransitionStatePtr) {
  const WorldCameraStore& cameras = WorldCameraStore::Instance();
  // Must run after the Cleanup of an earlier map, which turns the map light off, stops the terrain
  // rendering and disables the map camera. The light is created below gameObject and so ends with
  // this visit.
  MapScene::InitLighting(*gameObject, "UI/SharedComponents/Widgets/WorldLightSettings");
  cameras.CameraDirector()->SetCurrentDistanceImmediate(10);  // the camera rises above the map from there
  TerrainChunkManager::GetInstance()->StartRendering(cameras.Camera());
  co_await engine::NextFrame();

  // The terrain has had one frame of rendering by now, before the map's camera takes over from the
  // main one.
  MapScene::SwitchToMapCamera();
  Dispatcher::Dispatch(WorldReady());
}

// Moves the camera to the requested entity. A requested hex needs no move, because the camera starts there.
static void PanCameraToSearchTarget(const std::string& kind, const std::string& targetId) {
  engine::log::Info("pan camera on enter world {} type {}", targetId, kind);
  // Any other kind, or an entity without an id, leaves the camera where InitCamera pointed it.
  if (kind == "entity" && !targetId.empty()) Dispatcher::Dispatch(CenterOnEntity{targetId});
}

void WorldMode::Register(TransitionStatePtr) {
  BookmarkUtils::Fetch();
  Hux::Zentro::Hub::Find<WorldManager>()->WorldStart();
  const auto& sounds = BalanceDataFacade::Instance().Section(&BalanceData::audio);
  audio_.startAudio(sounds.WorldMusic, sounds.WorldDayAmbience, sounds.WorldNightAmbience, sounds.WorldMix);
  if (initData) PanCameraToSearchTarget(initData->param1, initData->param2);
  // Set only here, at the end of the way in; Prepare and Unregister both clear it, so it is false
  // throughout a transition.
  Ready = true;
  Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 1});
  PerformanceManager::Instance().LevelStarted();
  SetWorldHud();
  hud_.FadeIn();
  WorldCameraStore::Instance().RegisterHandlers();
  engine::log::Info("WorldMode transition complete {}", engine::time::Real());
}

WylStateMachine::State::Result WorldMode::Update(float dt) {
  audio_.update();
  return GameMode::Update(dt);
}

// ---- Leaving the map

void WorldMode::Unregister(TransitionStatePtr state) {
  const std::string& to = state->ToModeName;
  WylApp::CinematicManager::Instance().StopCurrentCinematic();
  PerformanceManager::Instance().LevelEnded();
  Ready = false;
  TourManager::Instance().HidePreviousPointer();
  SectorDataRequester::GetInstance()->StopRequestingActiveSectors();
  // The flag is true on the way to combat, the region or AvE, and false for any other mode,
  // including another map.
  audio_.stopAudio(to == GameModeCog::MODE_COMBAT || to == GameModeCog::MODE_REGION || to == GameModeCog::MODE_AVE);
  WorldCameraStore::HideBackground();
  // Frees gameObject for the Prepare of a following map while the old objects live on for
  // OnTransitioningOut and Cleanup. If Prepare ran first, this would set the new visit's objects
  // aside instead.
  transitioningOutGameObject = std::exchange(gameObject, nullptr);
  PathUtils::OnWorldTransitionOut();
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll();
  WorldCameraStore::Instance().CloseWorldCamera();
  MainGameCamera::ExitForWorld();
}

static void PullCameraOut(GroundCameraDirector& director) {
  constexpr float kDistance = 100, kSeconds = 0.5f;
  const engine::SceneObject& rig = *director.CameraRigTransform();
  const auto ease = engine::Curve::EaseInOut(0, 0, 1, 1);
  director.DisableInput();
  // Backs away along the line of sight while still facing the same point: a rig at height 50 that
  // looks straight down ends at height 150. Input is off so that the player cannot steer against
  // the move.
  director.MoveToGuides(rig.Position() - rig.Forward() * kDistance, director.CurrentLookAtPoint(), kSeconds, kSeconds,
                        ease, ease);
}

// Moves the camera down to the map, or away from it.
engine::Routine WorldMode::OnTransitioningOut(TransitionStatePtr state) {
  // The director is looked up on the ending visit's object, as gameObject may be null or belong to
  // the next map. Without one there is nothing to move.
  auto* director = transitioningOutGameObject ? transitioningOutGameObject->Get<GroundCameraDirector>() : nullptr;
  if (!director) co_return;
  if (state->TransitionType == TransitionType::PushIn) {
    // Neither branch waits for the camera, so the routine ends while the move may still be
    // running. Other transition types leave the camera alone.
    MapScene::ZoomToGround(*director);
  } else if (state->TransitionType == TransitionType::PullOut) {
    PullCameraOut(*director);
  }
}

engine::Routine WorldMode::Cleanup(TransitionStatePtr state) {
  const bool isAnotherMap = state->ToModeName == GameModeCog::MODE_WORLD;  // Prepare has already notified listeners
  Hux::Zentro::Hub::Find<WorldManager>()->Shutdown();
  TerrainChunkManager::GetInstance()->StopRendering();
  // Only the ending visit's objects go; those that Prepare made for a following map are in
  // gameObject.
  engine::Destroy(transitioningOutGameObject);
  // AvE is the one destination for which the main camera is not switched back on here.
  MapScene::ReleaseCamera(state->ToModeName != GameModeCog::MODE_AVE);
  if (auto* camera = WorldCameraStore::Instance().Camera()) camera->SetEnabled(false);
  // Keeps WorldShutdown to one per map: on the way to the region it is sent here, on the way to
  // another map Prepare has sent it.
  if (!isAnotherMap) Dispatcher::Dispatch(WorldShutdown());
  co_return;
}

}  // namespace WylGameplay
