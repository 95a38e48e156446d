/*
 * Plays celebrations in a town and checks that the player gets everything back however they end:
 * the queue of screens, the HUD, and the callbacks and actions that others wait for. The fixture
 * writes each action it hears as a word into `heard`, so one string comparison checks both the
 * order and the number of actions. Time moves in fixed steps, which lets a test stop at a chosen
 * moment of a celebration.
 */
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/quests/screens/QuestingFlavourUIPopup.h"
#include "client/progression/quests/screens/QuestingSummaryUIPopup.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/celebrations/StrongholdUnlockCelebrationController.h"
#include "client/region/RegionManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using WylApp::CinematicEnded, WylApp::CinematicStarted;

// A town with the game's own cinematics. A frame takes 1/20 of a second.
struct TownCinematicsTest : KitTest, WylCommon::ApparatusForTest {
  TownCinematicsTest() {
    WylApp::CinematicStore::EnsureInstance();
    engine::SceneObject* camera = engine::SceneObject::Create("Camera");
    camera->tag = "MainCamera";
    camera->Add<engine::Camera>();
    camera->Add<MainGameCamera>();
    region = engine::SceneObject::Create("BaseRegion")->Add<RegionManager>();
    // Lets the camera and the region start before the map is refreshed.
    game.RunFrames(2);
    region->RefreshMapPre({});
    game.RunFrames(2);
    // Registered last, so that nothing sent while the town is set up gets into `heard`.
    Dispatcher::RegisterHandler(this, &TownCinematicsTest::OnStarted);
    Dispatcher::RegisterHandler(this, &TownCinematicsTest::OnEnded);
    Dispatcher::RegisterHandler(this, &TownCinematicsTest::OnBlocked);
    Dispatcher::RegisterHandler(this, &TownCinematicsTest::OnClosed);
    Dispatcher::RegisterHandler(this, &TownCinematicsTest::OnComplete);
  }
  ~TownCinematicsTest() override {
    // The handlers point to this fixture and must be gone before it is.
    Dispatcher::UnregisterHandler(this, &TownCinematicsTest::OnStarted);
    Dispatcher::UnregisterHandler(this, &TownCinematicsTest::OnEnded);
    Dispatcher::UnregisterHandler(this, &TownCinematicsTest::OnBlocked);
    Dispatcher::UnregisterHandler(this, &TownCinematicsTest::OnClosed);
    Dispatcher::UnregisterHandler(this, &TownCinematicsTest::OnComplete);
    Dispatcher::Dispatch(WylApp::ResetCinematicData());
  }

  void OnStarted(const CinematicStarted&) { heard += "start "; }
  void OnEnded(const CinematicEnded&) { heard += "end "; }
  void OnBlocked(const BlockNUE& action) { heard += action.blocked ? "block " : "free "; }
  void OnClosed(const OnNewArmyPopupClosed&) { heard += "closed "; }
  void OnComplete(const CommanderUnlockSequenceComplete&) { heard += "complete "; }

  // Returns true if queued screens may open.
  bool IsQueueFree() {
    // Queues a screen that does nothing but note that it was opened, and gives the queue three
    // ticks to get to it. While a celebration holds the queue, the note stays false.
    bool isShown = false;
    surfaces.Add([&isShown](const engine::Value&, const engine::Action<>&) { isShown = true; }, 0, 1);
    for (int i = 0; i < 3; ++i) surfaces.Cog_UpdateTickMain(cogs, 0);
    return isShown;
  }

  WylCommon::CogManager cogs{*this};
  UISurfaceQueueManager surfaces;
  RegionManager* region = nullptr;
  std::string heard;
  // As a member, it is in force before the constructor's body runs the first frames.
  const engine::time::FixedStep step{0.05f};
};

void Skip() { Dispatcher::Dispatch(WylApp::SkipCinematic()); }

// One way for a celebration to end; the name becomes the last part of the test's name.
struct TownCinematicEnding {
  const char* name;
  std::function<void(TownCinematicsTest&)> end;
};
struct TownCinematicEndingTest : TownCinematicsTest, testing::WithParamInterface<TownCinematicEnding> {};

TEST_P(TownCinematicEndingTest, GivesTownBackToPlayer) {
  auto* celebration = region->SkyreaverUnlockCelebrationController();
  // The second call cancels the first during its delay, which is why "start block " is heard once
  // below.
  celebration->DelaySkyreaverUnlockCelebration(1);
  celebration->DelaySkyreaverUnlockCelebration(2);
  game.RunSeconds(2);
  // The delay is over and the celebration runs, but its popup has not come yet: "end " is still
  // missing.
  EXPECT_EQ(heard, "start block ");
  EXPECT_FALSE(IsQueueFree());
  GetParam().end(*this);
  game.RunSeconds(1);
  // "end " comes from the cinematic, "free " and "closed " from the celebration's End. A second
  // End would show up here as repeated words.
  EXPECT_EQ(heard, "start block end free closed ");
  EXPECT_TRUE(IsQueueFree());
}

void CloseWhatOpens(TownCinematicsTest& test) {
  // Waits at most 200 frames, which is 10 seconds, so a popup that never opens fails the test
  // instead of hanging it. The extra second gives the window time to appear fully.
  for (int i = 0; i < 200 && !test.windows->Peek(QueltWindowLayer::Modal()); ++i) test.game.RunFrames(1);
  test.game.RunSeconds(1);
  test.windows->CloseAll(QueltWindowLayer::Modal());  // without the tap that the popup waits for
}

INSTANTIATE_TEST_SUITE_P(
    Each, TownCinematicEndingTest,
    testing::Values(TownCinematicEnding{"Watched", CloseWhatOpens},
                    TownCinematicEnding{"Skipped",
                                        [](TownCinematicsTest& test) {
                                          // Skipping leaves out the camera flight but not the
                                          // popup, which still has to be closed.
                                          Skip();
                                          CloseWhatOpens(test);
                                        }},
                    TownCinematicEnding{"TownIsLeft", [](TownCinematicsTest& test) { test.region->RegionShutdown(); }}),
    [](const auto& info) { return info.param.name; });

TEST_F(TownCinematicsTest, CommonsOpensOnceHoweverCelebrationEnds) {
  int opened = 0;
  const auto open = [&opened] { ++opened; };
  auto* celebration = region->StrongholdUnlockCelebrationController();
  celebration->StartCelebration({}, open);
  // The climax comes 5 seconds after the start, so the skip at 2 seconds has to deliver the
  // callback early.
  game.RunSeconds(2);
  EXPECT_EQ(opened, 0);
  Skip();
  // Long enough for the climax of the skipped routine to pass, which must not open the commons
  // again.
  game.RunSeconds(8);
  EXPECT_EQ(opened, 1);
  celebration->StartCelebration({}, open);
  // Watched past the climax this time, so the routine itself makes the call.
  game.RunSeconds(8);
  EXPECT_EQ(opened, 2);
  celebration->StartCelebration({}, open);
  // No frame runs between start and shutdown, so the callback has to come from within
  // RegionShutdown.
  region->RegionShutdown();
  EXPECT_EQ(opened, 3);
  EXPECT_TRUE(IsQueueFree());
}

TEST_F(TownCinematicsTest, CommanderCinematicWithoutCommanderStillReportsItsEnd) {
  WylApp::CinematicManager& cinematics = WylApp::CinematicManager::Instance();
  const engine::LogForTest log;
  cinematics.Play(cinematics.COMMANDER_UNLOCK_CINE);
  game.RunSeconds(0.5f);
  // No commander was set, so the cinematic ends almost at once. It must still send "complete ", or
  // whoever waits for the end of the sequence would wait forever.
  EXPECT_EQ(heard, "start end complete ");
  EXPECT_TRUE(IsQueueFree());
}

// A window can close while it is still loading or fading in, for example when the player's new alliance opens its chat.
TEST_F(TownCinematicsTest, ElderGivesTownBackEvenIfTheWindowNeverOpens) {
  using ReactiveViewLayer::ViewStateTracker;
  region->Owner().Add<QuestCameraController>();
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Region);
  const auto hud = [] { return MenuStore::Instance().GetState()->HUDVisibilityFlags; };
  for (const bool isNewQuest : {true, false}) {
    // Focus hides the HUD and returns a key. The popup is given this key, and its closing must end
    // the focus and bring the HUD back.
    const std::string key = QuestCameraController::Focus("elder", nullptr);
    EXPECT_EQ(hud(), HUDVisibilityFlags::None);
    if (isNewQuest) {
      QuestingFlavourUIPopup::Open({}, {}, {}, {}, {}, key, {});
    } else {
      QuestingSummaryUIPopup::Open({{}, {}, {}, {}, key});
    }
    // No frame has run since Open, so the window is closed before it could finish opening.
    NoxPopup::CloseAllPopups();
    game.RunFrames(2);
    EXPECT_EQ(hud(), HUDVisibilityFlags::Default) << isNewQuest;
  }
}

}  // namespace
