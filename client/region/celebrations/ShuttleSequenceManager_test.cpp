/*
 * Starts a shuttle that is away, reports two cinematics to the store, and checks that only the one
 * about a new commander puts the hull on its landing place and starts the hatch.
 */
#include "client/region/celebrations/ShuttleSequenceManager.h"

#include "client/session/PlayerTest.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/UiSetup.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::Dispatcher;

using ShuttleTest = PlayerTest;

// After an unlock on the map, the town is loaded only for the cinematic, so the shuttle has not heard of the unlock.
TEST_F(ShuttleTest, HasLandedWhenCinematicAboutNewCommanderBegins) {
  // The shuttle listens to the WindowManager as soon as it starts, so the windows have to exist by
  // then.
  Hux::SetUpWindows();
  Login();
  auto* shuttle = SceneObject::Create("Shuttle")->Add<ShuttleSequenceManager>();
  shuttle->ShuttleHull = SceneObject::Create("Hull");
  shuttle->ShuttleHatch = SceneObject::Create("Hatch");
  shuttle->ShuttleLandingFX = SceneObject::Create("Dust");
  SceneObject* pad = SceneObject::Create("Pad");
  pad->SetPosition({1, 2, 3});
  // One waypoint is enough, and LerpTimes can stay empty, because landing for a cinematic uses
  // just the last waypoint and flies no leg.
  shuttle->ArrivalLocs = {pad};
  world.RunFrames(2);
  Dispatcher::Dispatch(WylApp::CinematicStarted{"another cinematic"});
  EXPECT_EQ(shuttle->CurrentState(), ShuttleSequenceManager::States::Wait);
  Dispatcher::Dispatch(WylApp::CinematicStarted{WylApp::CinematicManager::Instance().COMMANDER_UNLOCK_CINE});
  EXPECT_EQ(shuttle->CurrentState(), ShuttleSequenceManager::States::OpenHatchLerp);
  EXPECT_EQ(shuttle->ShuttleHull->Position(), pad->Position());
  // The store is shared, so the started cinematic must not be left for the next test.
  Dispatcher::Dispatch(WylApp::ResetCinematicData());
}

}  // namespace
