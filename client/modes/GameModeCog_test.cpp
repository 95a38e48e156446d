/*
 * Tests mode changes at two levels. ChangeTest drives a small state machine of its own with modes
 * that log their hooks, to check the order of calls, the wait for the cover and the handling of
 * failures. The tests on ModesTest use the real GameModeCog and VisualTransitionCog, and advance
 * both the engine and the cogs through Frame. Changes take several frames, so these tests run
 * frames until a state is reached or a limit is hit.
 */
#include "client/modes/GameModeCog.h"

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/modes/DebugModes.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/progression/tours/PlaceTours.h"
#include "client/region/RegionManager.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/MovieCog.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowTest.h"
#include "client/world/camera/BackgroundManager.h"
#include "client/world/camera/CameraCapture.h"
#include "client/world/input/InputEventDispatcher.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Time.h"

namespace WylGameplay {
namespace {

using WylCommon::WANT_MainUpdates;

// Serves as the apparatus itself: cogs that look each other up are found in `cogs` through
// Apparatus_FindModule.
struct ModesTest : Hux::WindowTest, WylCommon::ApparatusForTest {
  WylCommon::CogManager cogs{*this};
  GameModeCog* modes;

  ModesTest() {
    SetLive(this);
    cogs.CogMgr_RegisterCog<WylApp::MovieCog>(WylCommon::WANT_None);
    cogs.CogMgr_RegisterCog<WylApp::StartupSequencer>(WylCommon::WANT_None);
    // Comes before GameModeCog, whose constructor already needs it.
    cogs.CogMgr_RegisterCog<VisualTransitionCog>(WANT_MainUpdates);
    cogs.CogMgr_RegisterCog<GameModeCog>(WANT_MainUpdates, *this);
    modes = GameModeCog::GetInstance();
    VisualTransitionCog::GetInstance()->Cog_Prepare(cogs);
  }
  ~ModesTest() override {
    cogs.AbandonCampaign();
    SetLive(nullptr);
  }

  void Frame() {
    game.RunFrame();
    cogs.UpdateCogs_PostRender(1.0f / 60);
  }
  // Gives up after 100 frames. A failed change also ends the loop, but in None, so the comparison
  // then returns false.
  bool Reaches(std::string_view mode) {
    for (int i = 0; i < 100 && modes->IsTransitioning(); ++i) Frame();
    return modes->GetCurrentStateName() == mode;
  }

  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return cogs.CogMgr_FindCog(id); }
};

// Logs the calls of its hooks. Each routine takes two frames.
class LoggingMode : public GameMode {
 public:
  LoggingMode(std::string name, std::string& calls) : name_(std::move(name)), calls_(calls) {}
  // Matches the name passed to Note, such as "prepare". While it is empty, no hook throws.
  std::string failing;  // the hook that throws

  void Unregister(TransitionStatePtr) override { Note("unregister"); }
  Routine Prepare(TransitionStatePtr) override { return Last("prepare"); }
  Routine OnTransitioningOut(TransitionStatePtr) override { return Last("out"); }
  Routine Cleanup(TransitionStatePtr) override { return Last("cleanup"); }
  Routine OnTransitioningIn(TransitionStatePtr) override { return Last("in"); }
  void Register(TransitionStatePtr) override { Note("register"); }

 private:
  // Writes the call down before throwing, so a failing hook still shows up in the log.
  void Note(const std::string& hook) {
    calls_ += name_ + "." + hook + " ";
    if (hook == failing) throw std::runtime_error("no " + hook);
  }
  // Takes the name by value, because a coroutine keeps its parameters for as long as it runs,
  // while a reference could outlive the temporary string.
  Routine Last(std::string hook) {
    Note(hook);
    co_await engine::Seconds(60);  // modes resume in the next frame, whatever they await
    // The bar marks the end of a routine. A log that ends in a hook without one shows that the
    // routine is still waiting.
    calls_ += "| ";
  }

  const std::string name_;
  std::string& calls_;
};

struct ChangeTest : ModesTest {
  // Declared before the modes, which keep a reference to it and so must be destroyed first.
  std::string calls;
  std::shared_ptr<LoggingMode> base = std::make_shared<LoggingMode>("base", calls);
  std::shared_ptr<LoggingMode> map = std::make_shared<LoggingMode>("map", calls);
  std::shared_ptr<TransitionModes> toMap =
      std::make_shared<TransitionModes>(*VisualTransitionCog::GetInstance(), *map, TransitionType::None,
                                        TransitionModes::Types{{"Den", TransitionType::Fade}});
  WylStateMachine::StateMachine machine;

  ChangeTest() {
    machine.AddState("Base", base);
    machine.AddState("Map", map);
    // A plain GameMode is enough here, as this state only has to receive failed changes.
    machine.AddState("None", std::make_shared<GameMode>());
    machine.AddState("to map", toMap, "Map", "None");
    machine.Initialize();
  }
  // `from` is just the name that selects the effect: "Den" gives Fade, and "Base" gives None. The
  // mode being left is `base` in both cases.
  void Begin(std::string from = "Base") {
    toMap->InitTransition({}, *base, std::move(from), "Map");
    machine.SetState("to map");
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) {
      game.RunFrame();
      machine.Update(0);
    }
  }
};

TEST_F(ChangeTest, CallsHooksOfBothModesInOrder) {
  Begin();
  // Unregister has run although no frame has passed yet.
  EXPECT_EQ(calls, "base.unregister ");
  Frames(1);
  EXPECT_EQ(calls, "base.unregister map.prepare ");
  Frames(10);
  // Each bar comes before the next hook, so no routine overlaps another, and the old mode is
  // cleaned up before the new one comes in.
  EXPECT_EQ(calls, "base.unregister map.prepare | base.out | base.cleanup | map.in | map.register ");
  EXPECT_EQ(machine.GetCurrentState(), "Map");
}

TEST_F(ChangeTest, KeepsTheOldModeUntilTheScreenIsCovered) {
  auto* cover = VisualTransitionCog::GetInstance();
  // Makes the cover count as still moving for as long as the test wants.
  cover->SetTransitioningOverride(true);
  Begin("Den");
  Frames(10);
  // The next hook would be base.cleanup. Without a cover, the whole change fits into about as many
  // frames.
  EXPECT_TRUE(calls.ends_with("base.out | "));
  cover->SetTransitioningOverride(false);
  Frames(100);
  EXPECT_TRUE(calls.ends_with("map.register ")) << calls;
}

TEST_F(ChangeTest, EndsInNoneModeIfAHookFails) {
  const engine::LogForTest log;
  // Only hooks of the new mode are made to fail. After the first round the machine is in None, but
  // Begin can still name Base as the mode to leave.
  for (const auto* hook : {"prepare", "in", "register"}) {
    map->failing = hook;
    Begin();
    Frames(10);
    EXPECT_EQ(machine.GetCurrentState(), "None") << hook;
  }
  EXPECT_TRUE(Until(WylApp::NoxCriticalError::Instance));  // the error message lets the player restart
  WylApp::NoxCriticalError::Close();
}

TEST_F(ModesTest, IgnoresChangesDuringAChange) {
  EXPECT_EQ(modes->GetCurrentStateName(), "None");
  // None is a mode without a transition, while Maintenance is not a mode at all; both throw.
  EXPECT_THROW(modes->TransitionTo("None"), std::runtime_error);
  EXPECT_THROW(modes->TransitionTo(GameModeCog::MODE_MAINTENANCE), std::runtime_error);

  modes->TransitionTo(GameModeCog::MODE_USER_SELECT);
  EXPECT_TRUE(modes->IsTransitioning());
  modes->TransitionTo(GameModeCog::MODE_MODE_SELECT);  // ignored
  EXPECT_TRUE(Reaches("UserSelect"));
  modes->TransitionTo(GameModeCog::MODE_MODE_SELECT);
  EXPECT_TRUE(Reaches("ModeSelect"));
}

TEST_F(ModesTest, ToursToTheTownWaitForTheEndOfTheChange) {
  engine::SceneObject* camera = engine::SceneObject::Create("Camera");
  camera->tag = "MainCamera";
  camera->Add<engine::Camera>();
  // Together with the camera and the view state, this makes the town count as shown. The first
  // Tick therefore succeeds, and only the running change can hold up the second.
  engine::SceneObject::Create("BaseRegion")->Add<RegionManager>()->StateReady = true;
  ReactiveViewLayer::ViewStateTracker::Instance()->Push(ReactiveViewLayer::ViewState::GameMode::Region);
  BT_AutoGoToRegion behavior;
  EXPECT_EQ(behavior.Tick(), BTBehavior::Status::Success);
  modes->TransitionTo(GameModeCog::MODE_USER_SELECT);
  EXPECT_EQ(behavior.Tick(), BTBehavior::Status::Running) << "the mode would show its HUD over a cinematic of the tour";
}

TEST_F(ModesTest, DebugSceneEndsBeforeTheNextModeAndLeavesItsObjectsAlone) {
  engine::World& world = engine::World::Instance();
  engine::SceneObject* meadow = engine::SceneObject::CreateTemplate("Meadow");
  engine::SceneObject::Create("Tree", meadow);
  // Returns the same template for any scene name. It has no ZooMap, so the viewer stays closed.
  world.findScene = [meadow](std::string_view) { return meadow; };
  modes->TransitionTo(GameModeCog::MODE_DEBUG_SCENE, DebugSceneMode::DebugSceneModeData{"Meadow"});
  EXPECT_TRUE(Reaches("DebugScene"));
  Frame();
  EXPECT_TRUE(world.Find("Tree"));
  modes->TransitionTo(GameModeCog::MODE_MODE_SELECT);
  // Created after the old mode's Unregister but before the next frame, like an object of the next
  // mode. It must survive the unloading of the scene.
  engine::SceneObject::Create("Town");
  Frame();
  EXPECT_FALSE(world.Find("Tree"));
  EXPECT_TRUE(world.Find("Town"));
}

TEST_F(ModesTest, TheScreenIsCoveredAndUncoveredAgain) {
  auto* cover = VisualTransitionCog::GetInstance();
  const auto covers = [&](std::string_view mode) {
    // Counts only frames in which the cover plays. More than 30 are required, so a cover that
    // merely flashes up fails the test.
    int frames = 0;
    for (modes->TransitionTo(mode); modes->IsTransitioning() && frames < 200; Frame())
      frames += cover->IsTransitionPlaying();
    return modes->GetCurrentStateName() == mode && !cover->IsTransitionPlaying() && frames > 30;
  };
  EXPECT_TRUE(covers("UserSelect"));
  EXPECT_FALSE(windows->IsLoadingScreenOpen());
}

TEST_F(ModesTest, InputReturnsEvenIfNobodyStopsTheTransition) {
  struct Ear {
    bool hears = true;
    void On(const InputEventDispatcher::SetInputActive& action) { hears = action.Active; }
  } ear;
  ReactiveViewLayer::Dispatcher::RegisterHandler(&ear, &Ear::On);
  auto* clouds = VisualTransitionCog::GetInstance();
  const auto pass = [&] {
    // At 1/60 second each, these are about 3.3 seconds for the cogs.
    for (int i = 0; i < 200; ++i) Frame();
  };
  // Started directly, without a change of mode, so nothing here calls StopTransition afterwards.
  clouds->StartTransition(TransitionType::PullOut);
  pass();
  EXPECT_FALSE(ear.hears);  // the screen is covered
  clouds->ContinueTransition();
  pass();
  EXPECT_TRUE(ear.hears);
  // `ear` is a local variable, so the dispatcher must let go of it before the test returns.
  ReactiveViewLayer::Dispatcher::UnregisterHandler(&ear, &Ear::On);
}

TEST_F(ModesTest, LoadingScreenReplacesCloudsCompletely) {
  auto* cover = VisualTransitionCog::GetInstance();
  // Looks for the instantiated copy, whose name ends in "(Clone)".
  const auto isCloudy = [] { return engine::World::Instance().Find("TransitionRoot(Clone)") != nullptr; };
  cover->StartTransition(TransitionType::PullOut);
  EXPECT_TRUE(isCloudy());
  // Starts while the clouds are still up. No frame runs before the check, so they must be gone at
  // once.
  cover->StartTransition(TransitionType::Fade);
  cover->StopTransition();
  EXPECT_FALSE(isCloudy());
}

TEST_F(ModesTest, PageTurnsAsSoonAsThereIsAPictureOfTheCampaign) {
  // With 0.05 seconds per frame, half a second is ten frames.
  const engine::time::FixedStep step(0.05f);
  const auto pass = [&](int frames) {
    for (int i = 0; i < frames; ++i) Frame();
  };
  CameraCapture::Init();
  BackgroundManager::Initialize();
  ASSERT_TRUE(Until([] { return BackgroundManager::Instance() != nullptr; }));
  auto* camera = engine::SceneObject::Create("Camera")->Add<engine::Camera>();
  auto* cover = VisualTransitionCog::GetInstance();
  cover->StartTransition(TransitionType::CampaignIn);
  pass(20);
  BackgroundManager::Instance()->GetBackgroundCapture(camera);  // delays the next picture by half a second
  cover->ContinueTransition();
  // A quarter of a second, so the next picture is still held back and the page must not have
  // turned yet.
  pass(5);
  EXPECT_TRUE(cover->IsTransitionPlaying());
  ReactiveViewLayer::Dispatcher::Dispatch(CampaignPopup::OnReady{camera});
  // Two seconds, enough for both the rest of the delay and the turning of the page.
  pass(40);
  EXPECT_FALSE(cover->IsTransitionPlaying());
}

TEST_F(ModesTest, ModeIsNotEnteredWithoutItsData) {
  const engine::LogForTest log;
  // A plain string is not a DebugWindowModeData. The mode throws in its routine rather than in
  // this call, so the change ends in None.
  modes->TransitionTo(GameModeCog::MODE_DEBUG_WINDOW, "LettersPopup");
  EXPECT_TRUE(Reaches("None"));
  modes->TransitionTo(GameModeCog::MODE_WORLD);  // nobody is signed in, so there is no continent
  EXPECT_TRUE(Reaches("None"));
  EXPECT_TRUE(Until(WylApp::NoxCriticalError::Instance));
  WylApp::NoxCriticalError::Close();
}

}  // namespace
}  // namespace WylGameplay
