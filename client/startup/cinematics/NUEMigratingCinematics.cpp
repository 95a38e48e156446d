/*
 * Runs the cinematics in which the player's base moves, and the movies that hide the loading of
 * the map. Each cinematic reads its positions from CinematicManager's cinematicData in OnStart,
 * places camera and props in SetUpScene, and then goes through Begin and either Finish or, where
 * allowed, Skip. The movies fade in, wait for a minimum time and for the world mode, fade out and
 * then dispatch MovieFinished. ProgressFadeAction links the parts: one leaves the screen black,
 * and a later one brings the picture back.
 */
#include "client/startup/cinematics/NUEMigratingCinematics.h"

#include <set>

#include "client/army/loot/LootColorComponent.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NetworkStateManager.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/map/objects/BaseColorComponent.h"
#include "client/world/map/objects/WorldMapConfig.h"
#include "client/world/render/TerrainChunkManager.h"
#include "engine/anim/Animation.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

namespace WylApp {

REGISTER_CLASS(NUEMigratingCinematic_00, WorldPanCinematic);
REGISTER_CLASS(NUEMigratingCinematic_01, WorldPanCinematic);
REGISTER_CLASS(NUEMigratingCinematic_02, WorldPanCinematic);
REGISTER_CLASS(NUEMigratingCinematic_03, WorldPanCinematic);
REGISTER_CLASS(NUEMigratingTransitionMovie, engine::Component);
REGISTER_CLASS(NUEMigratingParallaxCinematic_01, engine::Component);

using engine::SceneObject;
using Fade = ProgressFadeAction::Type;
using ReactiveViewLayer::Dispatcher;

static void Squint() {
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionSquint(0.75f, /*disableInput=*/false);
}

// ---- Common to all

void NUEMigratingCinematic::OnStart() {
  CinematicController::OnStart();
  BindCamera();
  const auto* data = CinematicManager::Instance().cinematicData.GetIf<NUEMigratingCineData>();
  // Without data of the right type and a rootTransform there is nothing to place the scene around,
  // so SetUpScene is left out, and with it NotifyStarted.
  if (data && data->rootTransform) return SetUpScene(*data);
  engine::log::Error("cinematicData for the {} is not of type NUEMigratingCineData or doesn't exist", logName_);
}

void NUEMigratingCinematic::SetUpScene(const NUEMigratingCineData& data) {
  AttachCameraAndProps(*data.rootTransform, data.originalCameraParent);
  NotifyStarted();
}

void NUEMigratingCinematic::Begin() {
  if (groundCamera) groundCamera->Disable();
}

void NUEMigratingCinematic::ShowLoot() {
  if (!stagedProps) return;
  for (const auto& prop : stagedProps->Children()) {
    // A child without a LootColorComponent is passed over, so the staged props can include other
    // things than loot.
    if (auto* loot = prop->GetInChildren<LootColorComponent>()) loot->SetState(1);
  }
}

// Remembers the steps that it has visited, because the rules could link them in a cycle.
bool NUEMigratingCinematic::JumpToMigration(bool alsoToMovie) {
  const auto progress = NUEDataManager::Tutorial();
  if (!progress) return false;
  std::set<std::string> visited;
  // For a step already visited, insert returns false in second, which ends the loop. With A -> B
  // -> A it looks at A and B, then stops and returns false.
  for (std::string stepId = progress->currentStep; visited.insert(stepId).second;) {
    const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(stepId);
    if (!step) return false;
    const std::string_view action = step->exitActionType;
    // With alsoToMovie, an action that merely contains "Migrate" counts as well, so the search can
    // stop at an earlier step than the move itself.
    if (action == "Migrate" || (alsoToMovie && engine::ContainsText(action, "Migrate"))) {
      // Completes an earlier step, not the one found, so that the move still lies ahead in the
      // tutorial. Without such an earlier step nothing changes, and the caller just ends its
      // cinematic.
      const std::string previousStep = NUEUtils::GetAPreviousStepId(stepId, 2);
      if (previousStep.empty()) return false;
      NUEUtils::SetStepComplete(*progress, progress->currentModule, previousStep, /*setModuleComplete=*/false);
      return true;
    }
    stepId = step->nextStepId;
  }
  return false;
}

// ---- 00: Leaving the sacred site

void NUEMigratingCinematic_00::OnStart() {
  NUEMigratingCinematic::OnStart();
  if (SceneObject* clouds = engine::World::Instance().Find("CloudMesh")) clouds->SetActive(false);
  if (auto* terrain = TerrainChunkManager::GetInstance()) terrain->OverrideDimensions(39, 39);
}

void NUEMigratingCinematic_00::Begin() {
  Squint();
  NUEMigratingCinematic::Begin();
}

void NUEMigratingCinematic_00::EndSkipped() {
  // Looks for the move itself, because alsoToMovie is false. If no such step follows, End gets no
  // name of a next scene.
  if (JumpToMigration(/*alsoToMovie=*/false)) {
    End(CinematicManager::Instance().NUE_MIGRATING_CINE_02);
  } else {
    End();
  }
}

// ---- 01: A line to the base

void NUEMigratingCinematic_01::SetUpScene(const NUEMigratingCineData& data) {
  // The base method comes first, so that a cinematic without a line still gets its camera and is
  // reported as started.
  NUEMigratingCinematic::SetUpScene(data);
  if (!commanderLine) return;
  commanderLine->StartPosition = data.rootTransform->Position();
  commanderLine->EndPosition = data.homeBasePos;
  // Without a WorldMapConfig the line keeps its own texture and color.
  if (const auto* config = WorldMapConfig::Instance()) {
    const auto [color, texture] =
        config->GetMarchLineColorAndTexture(WorldMapConfig::LineType::GoHome, WorldMapConfig::LineOwner::Local);
    commanderLine->SetTextureAndColor(texture, color);
  }
}

// Also ends the next cinematic, which may have begun by now.
void NUEMigratingCinematic_01::EndSkipped() {
  // Skip reports this cinematic as ended while the fade still runs, so listeners can start the
  // next one before this method is called.
  if (JumpToMigration(/*alsoToMovie=*/true)) {
    const std::string nextScene = CinematicManager::Instance().NUE_MIGRATING_CINE_02;
    Dispatcher::Dispatch(CinematicEnded{nextScene});
    engine::World& world = engine::World::Instance();
    if (world.IsLoaded(nextScene)) world.UnloadScene(nextScene);
  }
  End();
}

// ---- 02: The player's loot

void NUEMigratingCinematic_02::SetUpScene(const NUEMigratingCineData& data) {
  NUEMigratingCinematic::SetUpScene(data);
  ShowLoot();
}

void NUEMigratingCinematic_02::Begin() {
  constexpr float kLootSeconds = 2.5f;
  NUEMigratingCinematic::Begin();
  // This fade sticks: the screen stays black until something dispatches Fade::In, as
  // PlayUntilMapIsLoaded and NUEMigratingCinematic_03::Begin do.
  After(kLootSeconds, [] { Dispatcher::Dispatch(ProgressFadeAction{Fade::OutAndStick}); });
}

// ---- 03: The base at its new position

void NUEMigratingCinematic_03::SetUpScene(const NUEMigratingCineData& data) {
  // Attaches camera and props itself instead of calling the base method, which would also call
  // NotifyStarted.
  AttachCameraAndProps(*data.rootTransform, data.originalCameraParent);
  ShowLoot();
  // Inactive objects are searched as well, so the town is found even while it is hidden.
  auto* town = stagedProps ? stagedProps->GetInChildren<BaseColorComponent>(engine::Inactive::Included) : nullptr;
  if (town) town->UpdateColor(BaseColorComponent::ColorState::Player);
}

void NUEMigratingCinematic_03::Begin() {
  NUEMigratingCinematic::Begin();
  Dispatcher::Dispatch(ProgressFadeAction{Fade::In});
  Squint();
}

// The map shows the real base only once the cinematic has ended. The staged one stays for another second to bridge the
// gap.
void NUEMigratingCinematic_03::Finish() {
  constexpr float kOverlapSeconds = 1;
  if (stagedProps) {
    // Without a parent, the staged base is not destroyed along with the cinematic's objects. The
    // exchange clears stagedProps before EndAndRestoreCamera runs, so nothing reaches the doomed
    // object through it.
    stagedProps->SetParent(nullptr);
    engine::Destroy(std::exchange(stagedProps, nullptr), kOverlapSeconds);
  }
  EndAndRestoreCamera();
}

// ---- The journey

void NUEMigratingMovie::PlayUntilMapIsLoaded(float minSeconds) {
  Dispatcher::Dispatch(ProgressFadeAction{Fade::In});
  StartRoutine(WaitForMap(minSeconds));
}

// Whether the player has to answer a message, such as one about a lost connection. The movie would cover it.
static bool IsMessageOpen() {
  const auto* network = Hux::Zentro::Hub::Find<NetworkStateManager>();
  return NoxCriticalError::Instance() || (network && network->GetIssueState(NetworkStateManager::Category::Zentro) ==
                                                         NetworkStateManager::IssueState::Disconnected);
}

// Ends without MovieFinished if the game restarts, because the tutorial then plays the movie again.
engine::Routine NUEMigratingMovie::WaitForMap(float minSeconds) {
  // A lower limit, not a length: with 5 seconds, a map that is ready after 2 still leaves the
  // movie running until 5, and one that is ready after 8 keeps it until 8.
  co_await engine::Seconds(minSeconds);
  const auto* modes = WylGameplay::GameModeCog::GetInstance();
  // Without a GameModeCog the loop is skipped, and the movie ends after its minimum time.
  while (modes && modes->GetCurrentStateName() != modes->MODE_WORLD) {
    const std::string_view mode = modes->GetCurrentStateName();
    if (mode == modes->TRANSITION_TO_STARTUP || mode == modes->MODE_STARTUP) {
      Unload();
      co_return;
    }
    // Checked again each frame, so that the movie returns once the message is gone.
    videoCamera->Owner().SetActive(!IsMessageOpen());
    co_await engine::NextFrame();
  }
  Dispatcher::Dispatch(ProgressFadeAction{Fade::OutAndStick});
  // The screen has to be black before End removes the movie, or the change would be visible.
  co_await engine::Seconds(ProgressFadeAction::FADETIME);
  End();
}

void NUEMigratingMovie::End() const {
  // Listeners hear of the end while the screen is still black, and the fade lifts after that. The
  // scene goes last, because this component plays in it.
  Dispatcher::Dispatch(MovieFinished{movieName});
  Dispatcher::Dispatch(ProgressFadeAction{Fade::In});
  Unload();
}

void NUEMigratingMovie::Unload() const {
  engine::World& world = engine::World::Instance();
  if (world.IsLoaded(sceneName)) world.UnloadScene(sceneName);
}

void NUEMigratingTransitionMovie::OnStart() {
  // Both names are set before the camera is checked, because End needs them on the failure path,
  // too. There it still dispatches MovieFinished, so that whoever waits for the movie can go on.
  sceneName = CinematicManager::Instance().NUE_MIGRATE_TRANSITION_MOVIE;
  movieName = moviePath;
  if (!videoCamera) {
    engine::log::Error(
        "Camera reference for NUECompleteTransition movie is null. Open the scene and connect the camera once again.");
    return End();
  }
  videoCamera->background = engine::Color(0, 0, 0, 1);
  if (auto* clip = Owner().Get<engine::Animation>()) clip->Play();
  PlayUntilMapIsLoaded(5);
}

void NUEMigratingParallaxCinematic_01::OnStart() {
  // Both names are copied now, because currentCinematic could change during the seconds that the
  // movie runs.
  sceneName = movieName = CinematicManager::Instance().currentCinematic;
  auto* tracks = Owner().Get<CinematicTracks>();
  if (!videoCamera || !tracks) {
    engine::log::Error(
        "Camera reference for NUEMigratingParallaxCinematic_01 movie is null. Open the scene and connect the camera "
        "once again.");
    return End();
  }
  tracks->Play();
  PlayUntilMapIsLoaded(7);
}

}  // namespace WylApp
