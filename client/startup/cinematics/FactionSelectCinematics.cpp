/*
 * Controls the cinematics that follow the choice of a faction: it connects their tracks to the
 * camera, passes from one scene to the next and ends them early on a skip. The first scene loads
 * the second and then ends, and the third unloads the second once it has started itself. Scene
 * names come from CinematicManager, and a missing FactionSelectManager or overlay is tolerated.
 */
#include "client/startup/cinematics/FactionSelectCinematics.h"

#include "client/modes/NUEChooseFactionMode.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/startup/faction/FactionSelectManager.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "engine/scene/World.h"

namespace WylApp {

REGISTER_CLASS(FactionSelectCinematic, CinematicController);
REGISTER_CLASS(FactionSelectCinematic_01, FactionSelectCinematic);
REGISTER_CLASS(FactionSelectCinematic_03, FactionSelectCinematic);

void FactionSelectCinematic::OnStart() {
  CinematicController::OnStart();
  const auto* manager = FactionSelectManager::Instance();
  if (Tracks()) CinematicManager::Instance().InitTimeline(*Tracks(), manager ? manager->CameraWiggler.Get() : nullptr);
}

void FactionSelectCinematic::Skip() {
  constexpr float kSecondsUntilBlack = 0.8f;
  // GoHome comes first and the rest waits 0.8 seconds, until the screen is black. The tutorial is
  // looked at after the wait, so a module that is no longer active by then is not completed.
  WylGameplay::NUEChooseFactionMode::GoHome();
  After(kSecondsUntilBlack, [this] {
    NUEStore& tutorial = NUEStore::Instance();
    if (tutorial.GetState()->NUEActive()) tutorial.SetModuleComplete();
    End();
  });
}

void FactionSelectCinematic_01::OnStart() {
  sceneName = CinematicManager::Instance().FACTION_SELECT_CINE_01;
  FactionSelectCinematic::OnStart();
  if (auto* overlay = TransitionOverlay::Instance()) overlay->TransitionSquint(0.75f);
}

// The second cinematic counts as over immediately, so that the game can go on at any time. It is loaded one frame
// before this scene is unloaded, to avoid a gap between them.
void FactionSelectCinematic_01::Finish() {
  StartRoutine([this]() -> engine::Routine {
    const std::string nextScene = CinematicManager::Instance().FACTION_SELECT_CINE_02;
    engine::World::Instance().LoadScene(nextScene, engine::World::Mode::Additive);
    co_await engine::NextFrame();
    End(nextScene);
  });
}

void FactionSelectCinematic_03::OnStart() {
  FactionSelectCinematic::OnStart();
  // The second cinematic has no controller that could unload it, so its successor does. It may be
  // gone already, hence the check.
  const std::string& previousScene = CinematicManager::Instance().FACTION_SELECT_CINE_02;
  engine::World& world = engine::World::Instance();
  if (world.IsLoaded(previousScene)) world.UnloadScene(previousScene);
}

}  // namespace WylApp
