/*
 * Plays gestures into a GroundCameraDirector by hand and checks where the view ends up. The
 * fixture builds a world, a camera and a director, and frames advance by a fixed 0.02 seconds, so
 * frame counts stand for times: 7 frames outlast a move of 0.1 seconds. Gestures call the
 * director's methods directly; engine::input matters for the number of fingers that
 * StopZoomDelta() reads. Results are read from the look-at point, the distance, the camera's pose
 * and counted callbacks. The expected distances rest on a zoom range of 80 to 200 with a start at
 * 140.
 */
#include "client/world/camera/GroundCameraDirector.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>

#include "client/world/camera/CameraUtils.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using Stop = GroundCameraDirector::StopFollowTrigger;

// A camera over open ground with the default settings, at 50 frames a second.
struct GroundCameraTest : testing::Test {
  GroundCameraTest() {
    engine::screen::SetSize(1000, 500);
    world.RunFrame();
    director.Initialize(camera, nullptr, nullptr, 800);
    world.RunFrame();
  }
  ~GroundCameraTest() override { engine::input::Reset(); }

  // World point under a screen position, on the default ground plane. A miss fails the test but
  // still returns.
  Vector3 Ground(Vector2 screenPos) const {
    Vector3 ground;
    EXPECT_TRUE(CameraUtils::ScreenToPlanePosition(*camera, screenPos, {}, ground));
    return ground;
  }
  // Sends one equal move per frame without pressing or lifting. Equal ends simulate a resting
  // finger, with moves of length zero.
  void Drag(Vector2 from, Vector2 to, int steps) {
    for (int i = 0; i < steps; ++i) {
      const Vector2 step = (to - from) / static_cast<float>(steps);
      director.OnDragGround(from + step * static_cast<float>(i), from + step * static_cast<float>(i + 1));
      world.RunFrame();
    }
  }
  void StartDrag(Vector2 at) {
    director.OnPressGround(at);
    director.OnDragStartGround(at, at);
  }
  void Lift(Vector2 at) {
    director.OnReleaseGround(at);
    director.OnDragEndGround(at, at);
  }
  // Puts touches into the global input state; the fixture's destructor resets it so they don't
  // leak into the next test.
  static void PutFingersDown(int count) {
    for (int i = 0; i < count; ++i) engine::input::Post({engine::input::Event::Kind::TouchDown, i, {500, 250}});
    engine::input::BeginFrame();
  }
  GroundCameraDirector::VoidDelegate Count(int& calls) {
    return [&calls] { ++calls; };
  }

  // Members are built in this order: the world comes before the objects created in it, and the
  // fixed step is set before the constructor's body runs its first frame.
  engine::World world;
  engine::Camera* camera = SceneObject::Create("Camera")->Add<engine::Camera>();
  GroundCameraDirector& director = *SceneObject::Create("Director")->Add<GroundCameraDirector>();
  const engine::time::FixedStep step{0.02f};
};

void ExpectNear(const Vector3& actual, const Vector3& expected, float tolerance = 0.05f) {
  EXPECT_LT(glm::distance(actual, expected), tolerance) << actual.x << ", " << actual.y << ", " << actual.z;
}

TEST_F(GroundCameraTest, DragKeepsGroundUnderFingerAndFlickGlides) {
  const Vector3 heldPoint = Ground({500, 250});
  ExpectNear(heldPoint, {0, 0, 0});
  StartDrag({500, 250});
  // The point first touched must still lie under the finger after a move of 120 by 50 pixels, and
  // the six frames of dragging must not allocate memory.
  EXPECT_EQ(engine::CountAllocations([&] { Drag({500, 250}, {620, 200}, 6); }), 0);
  ExpectNear(Ground({620, 200}), heldPoint);

  Lift({620, 200});
  EXPECT_TRUE(director.IsGliding());
  const Vector3 atLift = director.CurrentLookAtPoint();
  world.RunFrames(20);
  EXPECT_GT(glm::distance(director.CurrentLookAtPoint(), atLift), 5);
  EXPECT_TRUE(director.IsMoving());
  // A press alone has to end the glide; the two frames after it would show any leftover motion.
  director.OnPressGround({300, 300});
  const Vector3 stopped = director.CurrentLookAtPoint();
  world.RunFrames(2);
  ExpectNear(director.CurrentLookAtPoint(), stopped);
  EXPECT_FALSE(director.IsMoving());
}

TEST_F(GroundCameraTest, RestingFingerMustMoveSomeWayToDragAgain) {
  StartDrag({500, 250});
  Drag({500, 250}, {560, 250}, 3);
  Drag({560, 250}, {560, 250}, 8);  // the finger rests
  const Vector3 restingPoint = director.CurrentLookAtPoint();
  // Four steps of 5 pixels after the rest are too little to move the view. Below, 40 pixels in one
  // frame are enough.
  Drag({560, 250}, {580, 250}, 4);
  ExpectNear(director.CurrentLookAtPoint(), restingPoint);
  Lift({580, 250});
  EXPECT_FALSE(director.IsGliding());
  StartDrag({500, 250});
  Drag({500, 250}, {500, 250}, 5);
  Drag({500, 250}, {540, 250}, 1);
  EXPECT_GT(glm::distance(director.CurrentLookAtPoint(), restingPoint), 1);
}

TEST_F(GroundCameraTest, ViewBeyondTheBorderIsHeldBackAndReturns) {
  director.SetCameraBounds({0, 0}, 0, -10, 10, -10, 10, 0, 0, 0, 0);
  StartDrag({500, 100});
  Drag({500, 100}, {500, 480}, 8);
  // How far the view lies outside the square of -10 to 10, measured to its nearest point: (13, 0,
  // 14) gives 5.
  const auto overshoot = [&] {
    const Vector3 at = director.CurrentLookAtPoint();
    return glm::distance(at, glm::clamp(at, -10.f, 10.f));
  };
  const float distanceWhileHeld = overshoot();
  EXPECT_GT(distanceWhileHeld, 5);
  EXPECT_LE(distanceWhileHeld, 25.01f);

  Lift({500, 480});  // a new drag continues from the current view, even beyond the border
  StartDrag({500, 480});
  // A single pixel hardly moves the view, so a jump back to the border would show up as a large
  // difference.
  Drag({500, 480}, {500, 479}, 1);
  EXPECT_NEAR(overshoot(), distanceWhileHeld, 1);
  Lift({500, 479});
  world.RunFrames(60);
  EXPECT_LT(overshoot(), 0.5f);
}

TEST_F(GroundCameraTest, ViewBeyondTheBorderReturnsAfterEveryKindOfDrag) {
  director.SetCameraBounds({0, 0}, 0, -10, 10, -10, 10, 0, 0, 0, 0);
  const Vector2 from{500, 100}, to{500, 480};
  const auto overshoot = [&] {
    const Vector3 at = director.CurrentLookAtPoint();
    return glm::distance(at, glm::clamp(at, -10.f, 10.f));
  };
  // Ways to begin and end a drag; the steps between are the same for all. Each must still let the
  // view return.
  const struct {
    const char* name;
    std::function<void()> begin, end;
  } cases[] = {
      {"a drag with the finger that a pinch left", [&] { director.OnDragStartGround(from, from); },
       [&] { director.OnDragEndGround(to, to); }},
      {"the same, without OnDragStartGround", [] {}, [&] { director.OnDragEndGround(to, to); }},
      {"a finger that lifts soon after a zoom", [&] { StartDrag(from); },
       [&] {
         director.StartGlideCooldown();
         Lift(to);
       }},
      {"a drag during which the input is disabled", [&] { StartDrag(from); },
       [&] {
         director.DisableInput();
         Lift(to);
       }},
  };
  for (const auto& [name, begin, end] : cases) {
    SCOPED_TRACE(name);
    begin();
    Drag(from, to, 8);
    world.RunFrames(10);
    EXPECT_GT(overshoot(), 5);
    EXPECT_LE(overshoot(), 25.01f);
    end();
    world.RunFrames(60);
    EXPECT_LT(overshoot(), 0.5f);
    // Undo the case's effects before the next: the last one leaves the input disabled, and the
    // view has to start at the origin.
    director.EnableInput();
    director.ForceUpdate({0, 0, 0});
  }
}

// Disabled input blocks movement and zoom but still raises the events, one per press and one per
// drag step. Disable() goes further and silences the press event too.
TEST_F(GroundCameraTest, DisabledInputStillNotifiesListeners) {
  int presses = 0, drags = 0;
  director.OnPressGroundEvent = [&](Vector2) { ++presses; };
  director.OnDragGroundEvent = [&](Vector2, Vector2) { ++drags; };
  director.DisableInput();
  StartDrag({500, 250});
  Drag({500, 250}, {600, 250}, 2);
  Lift({600, 250});
  director.StartZoomDelta();
  director.ZoomDelta(1, {500, 250}, /*instant=*/false, /*zoomToMousePos=*/false);
  world.RunFrames(5);
  ExpectNear(director.CurrentLookAtPoint(), {0, 0, 0});
  EXPECT_FLOAT_EQ(director.CurrentDistance(), 140);
  EXPECT_EQ(presses, 1);
  EXPECT_EQ(drags, 2);

  director.EnableInput();
  director.Disable();
  StartDrag({500, 250});
  EXPECT_EQ(presses, 1);
}

TEST_F(GroundCameraTest, PinchCanGoBeyondTheEndsAndReturns) {
  // Moves the far end to 200 + 30 = 230, which leaves 90 above the start of 140.
  director.ZoomOutPenDistance = 30;
  // Ignored, because no pinch has started.
  director.ZoomDelta(1, {500, 250}, /*instant=*/false, /*zoomToMousePos=*/false);
  EXPECT_EQ(director.TargetDistance(), 140);
  director.StartZoomDelta();
  // At 50 units per delta this asks for 450 and gets the 90 available.
  director.ZoomDelta(9, {500, 250}, /*instant=*/false, /*zoomToMousePos=*/false);
  EXPECT_EQ(director.TargetDistance(), 230);
  // The excess was dropped, so -0.2 * 50 = -10 counts from 230.
  director.ZoomDelta(-0.2f, {500, 250}, /*instant=*/false, /*zoomToMousePos=*/false);
  EXPECT_EQ(director.TargetDistance(), 220);
  world.RunFrames(30);
  EXPECT_NEAR(director.CurrentDistance(), 220, 0.1f);
  EXPECT_EQ(director.CurrentZoom(), 1);
  EXPECT_GT(director.CurrentZoomWithPen(), 1);
  PutFingersDown(2);
  director.StopZoomDelta();
  // One frame closes 40% of the gap from 220 to the recapped target of 200.
  world.RunFrame();
  EXPECT_NEAR(director.CurrentDistance(), 212, 0.1f);

  StartDrag({500, 250});  // with the finger that is still on the screen
  Drag({500, 250}, {600, 250}, 2);
  ExpectNear(director.CurrentLookAtPoint(), {0, 0, 0});
  // 13 frames are 0.26 seconds, just past the cooldown of 0.25.
  world.RunFrames(13);
  StartDrag({500, 250});
  Drag({500, 250}, {600, 250}, 2);
  EXPECT_GT(glm::length(director.CurrentLookAtPoint()), 1);
}

TEST_F(GroundCameraTest, MouseWheelDoesNotBlockDrags) {
  // With one finger StopZoomDelta() starts no cooldown, so the drag works straight away.
  PutFingersDown(1);
  StartDrag({500, 250});
  director.StopZoomDelta();
  Drag({500, 250}, {600, 250}, 2);
  EXPECT_GT(glm::length(director.CurrentLookAtPoint()), 1);
}

TEST_F(GroundCameraTest, PinchContinuesFromTheEndOfAMove) {
  director.StartZoomDelta();
  director.ZoomDelta(0.8f, {500, 250}, /*instant=*/false, /*zoomToMousePos=*/false);
  // Zoom 0 means distance 80. Afterwards 0.1 * 50 adds 5 to that; with the pinch's old anchor it
  // would be 140 + 45 = 185.
  director.MoveTo({0, 0, 0}, 0, 0.1f);
  world.RunFrames(7);
  director.ZoomDelta(0.1f, {500, 250}, /*instant=*/false, /*zoomToMousePos=*/false);
  EXPECT_NEAR(director.TargetDistance(), 85, 0.1f);
}

TEST_F(GroundCameraTest, ZoomKeepsThePointUnderTheFinger) {
  // Off the centre, because the point in the middle of the screen would stay put even without
  // zoomToMousePos.
  const Vector2 finger{700, 350};
  const Vector3 heldPoint = Ground(finger);
  director.StartZoomDelta();
  director.ZoomDelta(-0.8f, finger, /*instant=*/false, /*zoomToMousePos=*/true);
  world.RunFrames(20);
  EXPECT_NEAR(director.CurrentDistance(), 100, 0.1f);
  ExpectNear(Ground(finger), heldPoint, 0.3f);
}

// completed * 10 + canceled packs both counters into one number: 10 is one completion and no
// cancellation, 1 is the reverse.
TEST_F(GroundCameraTest, MoveCallsBackOnceWhenCompletedOrCanceled) {
  int completed = 0, canceled = 0;
  const auto move = [&](const Vector3& to, float zoom) {
    completed = canceled = 0;
    director.MoveTo(to, zoom, 0.1f, {}, {}, Count(completed), Count(canceled));
  };
  move({50, 0, 20}, director.GetMaxBonusPercent());
  world.RunFrames(7);
  ExpectNear(director.CurrentLookAtPoint(), {50, 0, 20});
  EXPECT_NEAR(director.CurrentDistance(), 900, 0.1f);
  director.OnPressGround({500, 250});
  director.OnReleaseGround({500, 250});
  EXPECT_EQ(completed * 10 + canceled, 10);

  // Returns to 140 at once; the negative zoom of the next move keeps that distance.
  director.MoveTo({0, 0, 0}, 0.5f, 0);
  world.RunFrames(2);
  move({50, 0, 20}, -1);
  world.RunFrames(2);
  EXPECT_NEAR(director.CurrentDistance(), 140, 0.1f);
  director.OnPressGround({500, 250});
  world.RunFrames(7);
  EXPECT_EQ(completed * 10 + canceled, 1);

  move({0, 0, 0}, 0);
  director.Disable();  // callers may have disabled something during the move, so they must be notified
  EXPECT_EQ(completed * 10 + canceled, 1);
}

TEST_F(GroundCameraTest, EveryInterruptionCallsTheCanceledCallback) {
  std::string calls;
  const auto note = [&calls](char letter) {
    return GroundCameraDirector::VoidDelegate([&calls, letter] { calls += letter; });
  };
  const auto startNextMove = [&] { director.MoveTo({-20, 0, -20}, 0.5f, 0.1f, {}, {}, note('B'), note('b')); };
  director.MoveTo({10, 0, 0}, 0.5f, 1, {}, {}, {}, startNextMove);
  director.MoveTo({30, 0, 30}, 0.5f, 0.1f, {}, {}, note('C'), note('c'));
  world.RunFrames(10);
  // The move with C cancels the first one, whose callback starts B. C then gives way and reports
  // c, and B runs to its end.
  EXPECT_EQ(calls, "cB") << "the move started by the first move's callback must win";
  ExpectNear(director.CurrentLookAtPoint(), {-20, 0, -20});

  SceneObject* rider = SceneObject::Create("Rider");
  const auto beginAll = [&] {
    calls.clear();
    director.MoveTo({}, 0, 1, {}, {}, {}, note('m'));
    director.MoveToGuides(rider, rider, 1, 1, {}, {}, {}, note('g'));
    director.MoveToAndFollowTarget(rider, 1, 0, {}, {}, {}, note('f'), 1, /*lockZoom=*/false, Stop::None);
  };
  // A disabled director refuses all three and cancels them on the spot. Once enabled, each call
  // displaces the one before, so f stays pending until the camera is destroyed.
  director.Disable();
  beginAll();
  EXPECT_EQ(calls, "mgf");
  director.Enable();
  beginAll();
  EXPECT_EQ(calls, "mg");
  engine::DestroyNow(&camera->Owner());
  world.RunFrames(2);
  EXPECT_EQ(calls, "mgf");

  director.Initialize(SceneObject::Create("Camera")->Add<engine::Camera>(), nullptr, nullptr, 800);
  beginAll();
  engine::DestroyNow(&director.Owner());
  EXPECT_EQ(calls, "mgf");
}

TEST_F(GroundCameraTest, CanceledCallbackMayDestroyTheDirector) {
  // Calls that interrupt the running move. Its callback destroys the director while the call is
  // still on the stack, so the methods must cope with that before they go on.
  const std::function<void(GroundCameraDirector&)> reasons[] = {
      [](auto& it) {
        it.OnPressGround({1, 1});
      },
      [](auto& it) {
        it.OnDragGround({1, 1}, {50, 50});
      },
      [](auto& it) { it.StartZoomDelta(); },
      [](auto& it) { it.MoveTo({}, 0, 1); },
      [](auto& it) {
        it.MoveToGuides({0, 5, 0}, {}, 1, 1);
      },
      [](auto& it) { it.ReturnToRig(-1); },
      [](auto& it) { it.Disable(); },
      [](auto& it) { it.Initialize(nullptr, nullptr, nullptr, 800); },
  };
  for (const auto& reason : reasons) {
    auto* doomed = SceneObject::Create("Doomed")->Add<GroundCameraDirector>();
    doomed->Initialize(camera, nullptr, nullptr, 800);
    doomed->MoveTo({10, 0, 0}, 0, 1, {}, {}, {}, [doomed] { engine::DestroyNow(&doomed->Owner()); });
    EXPECT_NO_THROW(reason(*doomed)) << &reason - reasons;
    world.RunFrame();
  }
}

TEST_F(GroundCameraTest, FollowsToTheLastPositionOfADestroyedTarget) {
  SceneObject* rider = SceneObject::Create("Rider");
  rider->SetPosition({20, 0, 20});
  director.MoveToAndFollowTarget(rider, 0.1f, 0.5f, {}, {}, {}, {}, 1, /*lockZoom=*/false, Stop::None);
  // Destroyed before the first frame, so the follow has just the last known position to go to.
  engine::DestroyNow(rider);
  world.RunFrames(7);
  ExpectNear(director.CurrentLookAtPoint(), {20, 0, 20});
}

TEST_F(GroundCameraTest, OnlyTheChosenGestureStopsFollowing) {
  SceneObject* rider = SceneObject::Create("Rider");
  for (const Stop stop : {Stop::None, Stop::Drag, Stop::Press, Stop::Release, Stop::Zoom}) {
    int events = 0;
    director.OnPressGroundEvent = [&](Vector2) { ++events; };
    director.MoveToAndFollowTarget(rider, 0.1f, 0.5f, {}, {}, {}, {}, 1, /*lockZoom=*/false, stop);
    world.RunFrames(7);
    rider->SetPosition(rider->Position() + Vector3(5, 0, 3));
    world.RunFrame();
    ExpectNear(director.CurrentLookAtPoint(), rider->Position());

    director.OnPressGround({500, 250});
    // Gestures come in the order press, drag, release, zoom. A chosen one ends the follow for the
    // rest of the round, hence the growing conditions.
    EXPECT_EQ(director.IsFollowingTarget(), stop != Stop::Press);
    // The press event is raised when the press has ended the follow, and held back while it goes
    // on.
    EXPECT_EQ(events, stop == Stop::Press);
    director.OnDragStartGround({500, 250}, {500, 250});
    director.OnDragGround({500, 250}, {560, 250});
    EXPECT_EQ(director.IsFollowingTarget(), stop != Stop::Press && stop != Stop::Drag);
    Lift({560, 250});
    EXPECT_EQ(director.IsFollowingTarget(), stop == Stop::None || stop == Stop::Zoom);
    director.StartZoomDelta();
    EXPECT_EQ(director.IsFollowingTarget(), stop == Stop::None);
    director.StopZoomDelta();
    world.RunFrames(15);
    director.InterruptTransition();
  }
}

TEST_F(GroundCameraTest, CameraFliesToGuidesAndReturnsToTheRig) {
  int arrived = 0, returned = 0, interrupted = 0;
  const Vector3 home = camera->Owner().Position();
  director.OnReturnToRigComplete = Count(returned);
  director.OnReturnToRigInterrupted = Count(interrupted);
  for (int round = 1; round <= 2; ++round) {
    // Stands at the first point and looks at the second, hence the forward direction (1, 0, 0).
    director.MoveToGuides({20, 5, 0}, {30, 5, 0}, 0.1f, 0.2f, {}, {}, Count(arrived));
    world.RunFrames(8);
    EXPECT_EQ(arrived, round);
    ExpectNear(camera->Owner().Position(), {20, 5, 0});
    ExpectNear(camera->Owner().Forward(), {1, 0, 0});

    director.ReturnToRig(-1, {0, 0, 0});
    world.RunFrames(4);
    if (round == 1) {
      // Interrupts the first return after 4 frames; the camera still gets back to the rig, but
      // without the completed callback.
      director.OnPressGround({500, 250});
      director.OnReleaseGround({500, 250});
      EXPECT_EQ(interrupted, 1);
    }
    world.RunFrames(30);
    EXPECT_TRUE(director.IsOnRig());
    EXPECT_EQ(returned, round - 1);  // the first return was interrupted, so only the second one completes
    EXPECT_EQ(interrupted, 1);
    ExpectNear(camera->Owner().Position(), home);
  }
}

TEST_F(GroundCameraTest, ReturnsToTheRigFromWhereOthersLeftTheCamera) {
  director.Disable();
  camera->Owner().SetPosition({-40, 30, 10});
  camera->Owner().SetRotation(engine::FromEuler({40, 30, 0}));
  world.RunFrames(3);
  ExpectNear(camera->Owner().Position(), {-40, 30, 10});
  // Enabling alone must not pull the camera back; it waits for ReturnToRig().
  director.Enable();
  world.RunFrames(3);
  ExpectNear(camera->Owner().Position(), {-40, 30, 10});
  director.ReturnToRig(-1);
  world.RunFrames(40);
  // Height of a camera 140 away that looks down at 52.5 degrees, about 111.1.
  EXPECT_NEAR(camera->Owner().Position().y, 140 * std::sin(glm::radians(52.5f)), 0.1f);
}

TEST_F(GroundCameraTest, RigStartsWithThePoseOfAPlacedCamera) {
  SceneObject* placed = SceneObject::Create("Placed");
  placed->SetPosition({-40, 30, 10});
  placed->SetRotation(engine::FromEuler({40, 30, 0}));
  director.InitFromTransform(*placed, 20, 0.25f, 60, 0, 0);
  world.RunFrames(3);
  ExpectNear(camera->Owner().Position(), placed->Position());
  ExpectNear(camera->Owner().Forward(), placed->Forward());
  // The rig takes over the zoom passed in and the pitch of the placed object.
  EXPECT_NEAR(director.CurrentZoom(), 0.25f, 0.001f);
  EXPECT_NEAR(director.GetCurrentAngle(), 40, 0.01f);
}

}  // namespace
