/*
 * Plays the town's celebrations and films and checks that the player gets the town back however
 * they end. The fixture appends a word to one string for each event it hears, so a single
 * comparison checks both which events came and in what order. Tests move time on by running frames
 * of a fixed length, and they end a film by watching it, skipping it or shutting the region down.
 * Whether the queue of screens is paused is found out by adding a screen and seeing if it opens.
 */
#include "client/kernel/CogManager.h"
#include "client/kernel/NoApparatus.h"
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

// A town with the game's own films. A frame takes 1/20 of a second.
struct TownFilmsTest : KitTest, WylCommon::NoApparatus {
  // The handlers are registered last, so events from setting up the region do not end up in
  // `heard`.
  TownFilmsTest() {
    WylApp::CinematicStore::EnsureInstance();
    engine::SceneObject* camera = engine::SceneObject::Create("Camera");
    camera->tag = "MainCamera";
    camera->Add<engine::Camera>();
    camera->Add<MainGameCamera>();
    region = engine::SceneObject::Create("BaseRegion")->Add<RegionManager>();
    game.Frames(2);
    region->RefreshMapPre({});
    game.Frames(2);
    Dispatcher::RegisterHandler(this, &TownFilmsTest::OnStarted);
    Dispatcher::RegisterHandler(this, &TownFilmsTest::OnEnded);
    Dispatcher::RegisterHandler(this, &TownFilmsTest::OnBlocked);
    Dispatcher::RegisterHandler(this, &TownFilmsTest::OnClosed);
    Dispatcher::RegisterHandler(this, &TownFilmsTest::OnComplete);
  }
  // Handlers are bound to this object, so each one registered in the constructor must be removed
  // here. A new handler needs a line in both places.
  ~TownFilmsTest() override {
    Dispatcher::UnregisterHandler(this, &TownFilmsTest::OnStarted);
    Dispatcher::UnregisterHandler(this, &TownFilmsTest::OnEnded);
    Dispatcher::UnregisterHandler(this, &TownFilmsTest::OnBlocked);
    Dispatcher::UnregisterHandler(this, &TownFilmsTest::OnClosed);
    Dispatcher::UnregisterHandler(this, &TownFilmsTest::OnComplete);
    Dispatcher::Dispatch(WylApp::ResetCinematicData());
  }

  void OnStarted(const CinematicStarted&) { heard += "start "; }
  void OnEnded(const CinematicEnded&) { heard += "end "; }
  void OnBlocked(const BlockNUE& action) { heard += action.blocked ? "block " : "free "; }
  void OnClosed(const OnNewArmyPopupClosed&) { heard += "closed "; }
  void OnComplete(const CommanderUnlockSequenceComplete&) { heard += "complete "; }

  // Relies on the 1/20 second of `step`: 0.5 seconds are 10 frames. Fractions of a frame are
  // dropped.
  void Seconds(float seconds) { game.Frames(static_cast<int>(seconds * 20)); }
  // Returns true if queued screens may open.
  bool IsQueueFree() {
    bool isShown = false;
    surfaces.Add([&isShown](const engine::Value&, const engine::Action<>&) { isShown = true; }, 0, 1);
    // Ticks the queue directly instead of running frames, so that asking does not move the
    // celebration forward.
    for (int i = 0; i < 3; ++i) surfaces.Cog_UpdateTickMain(cogs, 0);
    return isShown;
  }

  WylCommon::CogManager cogs{*this};
  UISurfaceQueueManager surfaces;
  RegionManager* region = nullptr;
  std::string heard;
  const engine::time::FixedStep step{0.05f};
};

// Goes through the dispatcher, not to the celebration itself, so that the tests also cover how a
// celebration learns of the skip.
void Skip() { Dispatcher::Dispatch(WylApp::SkipCinematic()); }

// One way for a film to end. The name becomes part of the test's name, so it must be unique and
// free of spaces and punctuation.
struct TownFilmEnding {
  const char* name;
  std::function<void(TownFilmsTest&)> end;
};
struct TownFilmEndingTest : TownFilmsTest, testing::WithParamInterface<TownFilmEnding> {};

TEST_P(TownFilmEndingTest, GivesTownBackToPlayer) {
  auto* celebration = region->SkyreaverUnlockCelebrationController();
  // The second unlock must join the first: only one "start" and one "block" may be heard.
  celebration->DelaySkyreaverUnlockCelebration(1);
  celebration->DelaySkyreaverUnlockCelebration(2);
  Seconds(2);
  EXPECT_EQ(heard, "start block ");
  EXPECT_FALSE(IsQueueFree());
  GetParam().end(*this);
  Seconds(1);
  // The same string is expected for each ending, so nothing may be missing, doubled or out of
  // order, even when the region shuts down in the middle of the film.
  EXPECT_EQ(heard, "start block end free closed ");
  EXPECT_TRUE(IsQueueFree());
}

void CloseWhatOpens(TownFilmsTest& test) {
  // Waits at most 200 frames, or 10 seconds. If no popup opens, the test goes on and fails at its
  // expectations instead of hanging.
  for (int i = 0; i < 200 && !test.windows->Peek(QueltWindowLayer::Modal()); ++i) test.game.Frames(1);
  test.Seconds(1);
  test.windows->CloseAll(QueltWindowLayer::Modal());  // without the tap that the popup waits for
}

INSTANTIATE_TEST_SUITE_P(Each, TownFilmEndingTest,
                         testing::Values(TownFilmEnding{"Watched", CloseWhatOpens},
                                         TownFilmEnding{"Skipped",
                                                        [](TownFilmsTest& test) {
                                                          Skip();
                                                          // A skip cuts only the film short. The popup still
                                                          // follows and has to be closed.
                                                          CloseWhatOpens(test);
                                                        }},
                                         TownFilmEnding{"TownIsLeft",
                                                        [](TownFilmsTest& test) { test.region->RegionShutdown(); }}),
                         [](const auto& info) { return info.param.name; });

TEST_F(TownFilmsTest, CommonsOpensOnceHoweverCelebrationEnds) {
  int opened = 0;
  const auto open = [&opened] { ++opened; };
  auto* feast = region->StrongholdUnlockCelebrationController();
  feast->StartCelebration({}, open);
  Seconds(2);
  // The callback must wait for the end of the film, which is still playing after two seconds.
  EXPECT_EQ(opened, 0);
  Skip();
  // Eight seconds are enough for a whole film, as the second round shows. A film that kept running
  // after the skip would thus call `open` again and be noticed here.
  Seconds(8);
  EXPECT_EQ(opened, 1);
  feast->StartCelebration({}, open);
  Seconds(8);
  EXPECT_EQ(opened, 2);
  feast->StartCelebration({}, open);
  // No frame runs after the start, so the shutdown itself must call `open` before it returns.
  region->RegionShutdown();
  EXPECT_EQ(opened, 3);
  EXPECT_TRUE(IsQueueFree());
}

TEST_F(TownFilmsTest, CommanderFilmWithoutCommanderStillReportsItsEnd) {
  WylApp::CinematicManager& films = WylApp::CinematicManager::Instance();
  const engine::LogForTest log;
  films.Play(films.COMMANDER_UNLOCK_CINE);
  Seconds(0.5f);
  // Whoever waits for the sequence to complete must hear of it even though there was no commander
  // to show, and within these 10 frames.
  EXPECT_EQ(heard, "start end complete ");
  EXPECT_TRUE(IsQueueFree());
}

// A window can close while it is still loading or fading in, for example when the player's new alliance opens its chat.
TEST_F(TownFilmsTest, ElderGivesTownBackEvenIfTheWindowNeverOpens) {
  using ReactiveViewLayer::ViewStateTracker;
  region->Owner().Add<QuestCameraController>();
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Region);
  const auto hud = [] { return MenuStore::Instance().GetState()->HUDVisibilityFlags; };
  for (const bool isNewQuest : {true, false}) {
    const std::string key = QuestCameraController::Focus("elder", nullptr);
    // Makes sure that the focus really hid the HUD. Otherwise the check at the end of the loop
    // would prove nothing.
    EXPECT_EQ(hud(), HUDVisibilityFlags::None);
    if (isNewQuest) {
      QuestingFlavourUIPopup::Open({}, {}, {}, {}, {}, key, {});
    } else {
      QuestingSummaryUIPopup::Open({{}, {}, {}, {}, key});
    }
    // No frame has run since the popup was requested, so it is closed before it could finish
    // opening. The focus key handed to it must be released all the same.
    NoxPopup::CloseAllPopups();
    game.Frames(2);
    EXPECT_EQ(hud(), HUDVisibilityFlags::Default) << isNewQuest;
  }
}

}  // namespace
