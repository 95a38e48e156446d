/*
 * Tests how cinematics start, play, end and are skipped, and how the skip button and a touchable
 * prop behave. CinematicTest writes a clip of one second, builds a scene template around it and
 * hands that template to the world through findScene, so that loading the scene needs no scene
 * file. In its tests, time moves on by 0.1 seconds with each call of Frame. CinematicEndingTest
 * runs the same checks for each row of Ending, with a controller that logs its calls.
 */
#include <gmock/gmock.h>

#include "client/startup/cinematics/CinematicController.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/startup/cinematics/CinematicTracks.h"
#include "client/startup/cinematics/SceneParts.h"
#include "client/startup/cinematics/SkipOverlay.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/KitTest.h"
#include "engine/anim/Animated.h"
#include "engine/assets/ContentTest.h"
#include "engine/core/Time.h"

namespace WylApp {
namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;

// Records which of its functions are called.
struct CinematicForTest : CinematicController {
  // Static, because the test has no pointer to the controller that runs, and because the log has
  // to outlive it. The test clears it before each run.
  static inline std::string calls;
  void Begin() override { calls += "begin "; }
  // Reports the end at once but calls End 0.2 seconds later, so that the test can see that End
  // does not report it a second time.
  void Skip() override {
    calls += "skip ";
    NotifyEnded(sceneName);
    After(0.2f, [this] {
      calls += "later ";
      End();
    });
  }
  void Finish() override {
    calls += "finish ";
    End();
  }
};
REGISTER_CLASS(CinematicForTest, CinematicController);

// A cinematic of one second, in steps of 0.1 seconds.
struct CinematicTest : engine::ContentTest {
  CinematicTest() {
    Write("animations/Flight.json", R"({ "tracks": {
        "Camera": { "pos.x": [[0, 0], [1, 10]], "Camera.fieldOfView": [[0, 40], [1, 20]] } },
      "events": [{ "time": 0.45, "call": "Show", "with": "Flag" }] })");
    CinematicStore::EnsureInstance();
    world.findScene = [this](std::string_view name) { return name == "cinematic" ? cinematic : nullptr; };
    Frame();
    SceneObject* object = SceneObject::Create("Cinematic", cinematic);
    SceneObject::Create("Camera", object)->Add<engine::Camera>()->SetEnabled(false);
    SceneObject::Create("Flag", object)->SetActive(false);
    auto* animation = object->Add<engine::Animation>();
    animation->clips = {engine::resources::Load<engine::AnimationClip>("Flight")};
    animation->playAutomatically = false;
    object->Add<CinematicTracks>();
  }
  // The store outlives the fixture, so a name or a skip request left in it would leak into the
  // next test.
  ~CinematicTest() override { ReactiveViewLayer::Dispatcher::Dispatch(ResetCinematicData()); }

  void Frame() {
    engine::time::BeginFrame();
    world.Update();
    world.ResumeRoutines();
    engine::Animated::AdvanceAll();
    world.LateUpdate();
    world.CarryOutDestructions();
    world.EndFrame();
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
  }
  static void Skip() { ReactiveViewLayer::Dispatcher::Dispatch(SkipCinematic()); }

  SceneObject* cinematic = SceneObject::CreateTemplate("cinematic");
  const engine::time::FixedStep step{0.1f};
};

TEST_F(CinematicTest, BoundObjectFollowsItsTrackRelativeToItsParent) {
  world.LoadScene("cinematic", engine::World::Mode::Additive);
  Frame();
  auto* tracks = world.FindComponent<CinematicTracks>();
  SceneObject* town = SceneObject::Create("Town");
  town->SetPosition({100, 0, 0});
  SceneObject* rig = SceneObject::Create("Rig", town);
  auto* camera = SceneObject::Create("Eye", rig)->Add<engine::Camera>();
  camera->fieldOfView = 55;
  rig->SetLocalPosition({0, 7, 0});
  // Binds the parent of the camera rather than the camera itself: the track moves the rig, and its
  // field of view goes to the camera found below it.
  tracks->Bind("Camera", rig);
  Frames(2);
  EXPECT_EQ(rig->LocalPosition(), Vector3(0, 7, 0));  // not playing yet

  tracks->Play();
  // Three frames are 0.3 seconds. The track's pos.x goes from 0 to 10 in one second and is 3 by
  // now, which with Town at 100 gives 103. The field of view falls from 40 to 20 and is 40 - 6 =
  // 34. The event at 0.45 seconds is still ahead, so Flag stays hidden.
  Frames(3);
  EXPECT_NEAR(rig->Position().x, 103, 1e-3);
  EXPECT_NEAR(camera->fieldOfView, 34, 1e-3);
  EXPECT_FALSE(world.Find("Flag"));
  Frames(10);
  EXPECT_NEAR(rig->Position().x, 110, 1e-3);  // the last frame is applied, too
  EXPECT_TRUE(world.Find("Flag"));
  EXPECT_FALSE(tracks->IsPlaying());
  // Releasing the binding gives the camera back the 55 it had before, not the track's last value
  // of 20.
  tracks->Bind("Camera", nullptr);
  EXPECT_EQ(camera->fieldOfView, 55);
}

// However a cinematic ends, listeners hear once that it began and once that it ended, and its scene is unloaded.
struct Ending {
  const char* name;
  int frames;  // played before `end` is called
  std::function<void(engine::World&)> end;
  const char* calls;
};
struct CinematicEndingTest : CinematicTest, testing::WithParamInterface<Ending> {};

TEST_P(CinematicEndingTest, StartAndEndAreReportedOnce) {
  struct EventRecorder {
    std::vector<std::string> events;
    void OnStarted(const CinematicStarted& action) { events.push_back("+" + action.cinematicName); }
    void OnEnded(const CinematicEnded& action) { events.push_back("-" + action.cinematicName); }
  } recorder;
  using ReactiveViewLayer::Dispatcher;
  Dispatcher::RegisterHandler(&recorder, &EventRecorder::OnStarted);
  Dispatcher::RegisterHandler(&recorder, &EventRecorder::OnEnded);
  CinematicForTest::calls.clear();
  // Added to the template, so that the scene loaded by Play has the controller.
  cinematic->Child(0)->Add<CinematicForTest>();

  CinematicManager& cinematics = CinematicManager::Instance();
  EXPECT_TRUE(cinematics.Play("cinematic", 7));
  Frames(GetParam().frames);
  GetParam().end(world);
  // Twenty frames are two seconds, enough for the whole clip or for the 0.2 seconds between a skip
  // and End. The checks below need the scene to be gone.
  Frames(20);
  EXPECT_THAT(recorder.events, ElementsAre("+cinematic", "-cinematic"));
  EXPECT_EQ(CinematicForTest::calls, GetParam().calls);
  EXPECT_FALSE(world.IsLoaded("cinematic"));
  EXPECT_TRUE(cinematics.cinematicData.IsEmpty());
  // The recorder is a local variable, so its handlers must be removed before it goes out of scope.
  Dispatcher::UnregisterHandler(&recorder, &EventRecorder::OnStarted);
  Dispatcher::UnregisterHandler(&recorder, &EventRecorder::OnEnded);
}

const auto nothing = [](engine::World&) {};
const auto skip = [](engine::World&) { CinematicTest::Skip(); };
// Unloading the scene or stopping the cinematic calls neither Skip nor Finish, so the last two
// rows expect just "begin ", although the end is still reported.
INSTANTIATE_TEST_SUITE_P(
    Each, CinematicEndingTest,
    testing::Values(Ending{"Watched", 0, nothing, "begin finish "},
                    Ending{"SkippedAtOnce", 2, skip, "begin skip later "},
                    Ending{"SkippedInItsLastFrame", 10, skip, "begin skip later "},
                    Ending{"SceneUnloaded", 3, [](engine::World& world) { world.UnloadScene("cinematic"); }, "begin "},
                    Ending{"ModeLeft", 3, [](engine::World&) { CinematicManager::Instance().StopCurrentCinematic(); },
                           "begin "}),
    [](const auto& info) { return info.param.name; });

TEST_F(CinematicTest, MissingCinematicCountsAsPlayed) {
  CinematicManager& cinematics = CinematicManager::Instance();
  // Play returns false, but the name still reaches the store with nothing playing, which is how a
  // missing scene counts as played.
  EXPECT_FALSE(cinematics.Play("lost", 7));
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("Scene with name lost could not be found"));
  Frames(2);
  EXPECT_EQ(CinematicStore::CinematicName(), "lost");
  EXPECT_FALSE(CinematicStore::IsPlaying());
}

// The skip button stays visible for a moment after the end.
TEST_F(KitTest, SkippingAfterTheEndChangesNothing) {
  using ReactiveViewLayer::Dispatcher;
  CinematicStore::EnsureInstance();
  SceneObject* overlay = Create("Overlay");
  ASSERT_TRUE(Render(ReactiveViewLayer::ViewContext::Element<SkipOverlay>("SkipButton"), overlay));
  auto* button = overlay->GetInChildren<CTAButton>(engine::Inactive::Included);
  ASSERT_TRUE(button);
  button->SetVisible(true);
  Dispatcher::Dispatch(CinematicStarted{"cinematic"});
  Dispatcher::Dispatch(CinematicEnded{"cinematic"});
  button->TriggerOnClick();
  EXPECT_EQ(CinematicStore::CinematicName(), "cinematic");
  EXPECT_FALSE(CinematicStore::ShouldSkip());
  Dispatcher::Dispatch(CinematicStarted{"cinematic"});
  button->TriggerOnClick();
  EXPECT_TRUE(CinematicStore::ShouldSkip());
  Dispatcher::Dispatch(ResetCinematicData());
}

TEST_F(CinematicTest, TouchedPropIgnoresTouchesWhileItMoves) {
  SceneObject* gate = SceneObject::Create("Gate");
  auto* collider = gate->Add<engine::BoxCollider>();
  auto* animator = gate->Add<engine::Animator>();
  auto* prop = gate->Add<TransitionOnTouch>();
  prop->DoClickAction();
  EXPECT_TRUE(animator->Bool("Touched"));
  EXPECT_FALSE(collider->IsEnabled());
  // 32 frames are 3.2 seconds, just over the 3 that TransitionOnTouch waits before it resets
  // itself.
  Frames(32);
  EXPECT_FALSE(animator->Bool("Touched"));
  EXPECT_TRUE(collider->IsEnabled());
}

}  // namespace
}  // namespace WylApp
