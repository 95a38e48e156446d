/*
 * Posts touches and turns of the wheel to the input system, runs real frames of a world and
 * compares the events that the manager raises. Listeners write each event as a name followed by
 * its arguments, and Frame returns the texts of one frame in the order in which they were raised.
 * Thresholds, screen and frame time are round numbers, so the expected positions and amounts can
 * be worked out by hand.
 */
#include "client/world/input/InputManager.h"

#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

using engine::Vector2;
using Kind = engine::input::Event::Kind;
using testing::ElementsAre;
using testing::IsEmpty;

// The leading space lets texts be appended directly to the name of an event.
std::string At(Vector2 position) { return fmt::format(" {:g},{:g}", position.x, position.y); }

// Eight frames a second on a screen of 1000 pixels; widgets cover its left half.
struct InputManagerTest : testing::Test {
  InputManagerTest() {
    engine::input::Reset();
    engine::screen::SetSize(1000, 500);
    // A tap may move about 22 pixels and a drag begins beyond 10, so one touch can cause both.
    manager.TapSqrThreshold = 500;
    manager.DragSqrThreshold = 100;
    // Needs both the manager and the global values, which exist by now because they are members.
    InputManager::ConfigureFromConfig();
    InputManager::SetGlobalTouchFilter([](int, Vector2 at) { return at.x >= 500; });
    Subscribe("press", events.OnPress);
    Subscribe("hint", events.OnLongPressHint);
    Subscribe("long", events.OnLongPress);
    Subscribe("release", events.OnRelease);
    Subscribe("tap", events.OnTap);
    Subscribe("start", events.OnDragStart);
    Subscribe("drag", events.OnDrag);
    Subscribe("end", events.OnDragEnd);
    Subscribe("two", events.OnTwoPress);
    Subscribe("lift", events.OnTwoRelease);
    Subscribe("zoom", events.OnMouseWheel);
  }
  ~InputManagerTest() override { engine::input::Reset(); }

  template <class... Args>
  void Subscribe(const char* name, engine::Action<Args...>& event) {
    event += [this, name](Args... args) {
      // Appends the arguments in order, as in "start 608,100 620,100". While isNoting is false
      // nothing is built, so the listeners don't allocate.
      if (isNoting) heardEvents.push_back((name + ... + Text(args)));
    };
  }
  static std::string Text(Vector2 position) { return At(position); }
  static std::string Text(float amount) { return fmt::format(" {:.2g}", amount); }

  std::vector<std::string> Frame(std::vector<engine::input::Event> posted = {}) {
    heardEvents.clear();
    // Events must be posted before BeginFrame to count in this frame.
    for (auto& event : posted) engine::input::Post(event);
    engine::input::BeginFrame();
    world.RunFrame();
    return heardEvents;
  }
  auto Down(Vector2 at, int finger = 0) { return Frame({{Kind::TouchDown, finger, at}}); }
  auto Move(Vector2 to, int finger = 0) { return Frame({{Kind::TouchMove, finger, to}}); }
  auto Up(Vector2 at, int finger = 0) { return Frame({{Kind::TouchUp, finger, at}}); }

  const DataForTest data{{"global_values.json", R"({"LongPressHintThreshold": 0.25, "LongPressThreshold": 0.5})"}};
  engine::World world;
  InputManager& manager = *engine::SceneObject::Create("Input")->Add<InputManager>();
  InputEventDispatcher& events = manager.EventDispatcher();
  std::vector<std::string> heardEvents;
  bool isNoting = true;
  // 0.125 and its sums are exact in binary, so comparisons with 0.25 and 0.5 don't depend on
  // rounding.
  const engine::time::FixedStep step{0.125f};
};

// The finger has rested for 0.125 seconds after its first frame and 0.25 after the second, which
// isn't yet above the threshold of the hint. Then 0.375 / 0.5 gives 0.75, 0.5 / 0.5 gives 1, and
// 0.625 is a long press.
TEST_F(InputManagerTest, RestingFingerCausesALongPressAndStillTaps) {
  EXPECT_THAT(Down({600, 100}), ElementsAre("press 600,100"));
  EXPECT_THAT(Frame(), IsEmpty()) << "the hint of a long press must wait for its threshold";
  EXPECT_THAT(Frame(), ElementsAre("hint 600,100 0.75"));
  EXPECT_THAT(Frame(), ElementsAre("hint 600,100 1"));
  EXPECT_THAT(Frame(), ElementsAre("long 600,100"));
  EXPECT_THAT(Frame(), IsEmpty());
  // 3 pixels from the landing point: 9 is below 500, so the touch still taps.
  EXPECT_THAT(Up({603, 100}), ElementsAre("release 603,100", "tap 603,100"));
  EXPECT_THAT(Frame(), IsEmpty());

  events.OnLongPress += [this](Vector2) { manager.RemoveActivePress(); };
  Down({600, 100});
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_THAT(Up({600, 100}), IsEmpty()) << "a touch that a long press has taken over must not end in a tap";
}

TEST_F(InputManagerTest, DragStartsBeyondItsThreshold) {
  Down({600, 100});
  // 8 pixels squared are 64, not above 100. The next move is 20 pixels from the start, and 400 is
  // enough.
  EXPECT_THAT(Move({608, 100}), IsEmpty());
  EXPECT_THAT(Move({620, 100}), ElementsAre("start 608,100 620,100", "drag 608,100 620,100"));
  isNoting = false;
  // The drag is still active, so this frame raises an event; doing so must not allocate.
  EXPECT_EQ(engine::CountAllocations([this] { world.RunFrame(); }), 0);
  isNoting = true;
  // Together these frames last longer than a long press, which an active drag must prevent.
  for (int i = 0; i < 6; ++i) EXPECT_THAT(Frame(), ElementsAre("drag 620,100 620,100")) << "the drag must go on";
  // The finger returns to 2 pixels from its start, so it taps despite the drag.
  EXPECT_THAT(Up({602, 100}),
              ElementsAre("drag 620,100 602,100", "release 602,100", "tap 602,100", "end 620,100 602,100"));
}

TEST_F(InputManagerTest, WidgetKeepsItsTouchUnlessItClearsTheFilter) {
  std::vector<std::string> all;
  events.OnPressUnfiltered += [&](Vector2 at) { all.push_back(At(at)); };
  EXPECT_THAT(Down({100, 100}), IsEmpty());
  EXPECT_THAT(all, ElementsAre(" 100,100"));
  // The finger is over the scene now, but the widget on which it landed keeps it.
  EXPECT_THAT(Move({700, 100}), IsEmpty());
  EXPECT_THAT(Up({700, 100}), IsEmpty());

  Down({100, 100});
  manager.ClearFilter();
  EXPECT_THAT(Move({150, 100}), IsEmpty())
      << "movement before the scene takes over the finger must not count as a drag";
  // Counted from 150, where the scene took over the finger: 20 pixels. No press was raised for it,
  // so the lift below brings no release.
  EXPECT_THAT(Move({170, 100}), ElementsAre("start 150,100 170,100", "drag 150,100 170,100"));
  EXPECT_THAT(Up({170, 100}), ElementsAre("drag 170,100 170,100", "end 170,100 170,100"));
  EXPECT_THAT(Down({100, 100}), IsEmpty()) << "the next touch must belong to the widget again";
}

TEST_F(InputManagerTest, ASecondFingerEndsTheDragAndZooms) {
  Down({600, 100});
  Move({650, 100});
  // The drag ends at its last position, but the release names the point where the finger landed.
  EXPECT_THAT(Down({950, 100}, 1), ElementsAre("end 650,100 650,100", "release 600,100", "two 650,100 950,100"));
  // The distance grows from 300 to 500 pixels: 200 / 1000 * 3 = 0.6, around the middle at 800.
  EXPECT_THAT(Frame({{Kind::TouchMove, 0, {550, 100}}, {Kind::TouchMove, 1, {1050, 100}}}),
              ElementsAre("zoom 0.6 800,100"));
  EXPECT_THAT(Up({1050, 100}, 1), ElementsAre("lift 550,100 1050,100"));
  // In this frame the remaining finger is taken over at 550, so the next move of 30 pixels starts
  // a drag.
  EXPECT_THAT(Frame(), IsEmpty());
  EXPECT_THAT(Move({580, 100}), ElementsAre("start 550,100 580,100", "drag 550,100 580,100"));
  EXPECT_THAT(Up({580, 100}), ElementsAre("drag 580,100 580,100", "end 580,100 580,100"))
      << "the last finger of a pinch must not cause a release";
}

TEST_F(InputManagerTest, FingersThatLandOnWidgetsOneAfterTheOtherZoomTheScene) {
  EXPECT_THAT(Frame({{Kind::TouchDown, 0, {100, 100}}, {Kind::TouchDown, 1, {300, 100}}}), IsEmpty())
      << "both landed on widgets at the same time";
  Frame({{Kind::TouchUp, 0, {100, 100}}, {Kind::TouchUp, 1, {300, 100}}});
  Frame();

  Down({100, 100});
  EXPECT_THAT(Down({300, 100}, 1), ElementsAre("two 100,100 300,100"));
  EXPECT_THAT(Up({300, 100}, 1), ElementsAre("lift 100,100 300,100"));
  EXPECT_THAT(Move({600, 100}), IsEmpty()) << "the finger that remains must still belong to its widget";
}

TEST_F(InputManagerTest, PinchEndsWhenOneFingerReplacesAnother) {
  Down({600, 100});
  // One finger lifts and the other lands in the same frame, which counts as a beginning. The pinch
  // ends a frame later, when a single touch is left.
  EXPECT_THAT(Frame({{Kind::TouchUp, 0, {600, 100}}, {Kind::TouchDown, 1, {700, 100}}}),
              ElementsAre("release 600,100", "two 600,100 700,100"));
  EXPECT_THAT(Frame(), ElementsAre("lift 600,100 700,100"));
  EXPECT_THAT(Up({700, 100}, 1), IsEmpty());
}

TEST_F(InputManagerTest, TheWheelZoomsLikeTwoFingers) {
  manager.ScrollWheelZoomScale = 4;
  const auto turn = [this](float notches, Vector2 at) {
    return Frame({{Kind::Hover, 0, at}, {.kind = Kind::Wheel, .amount = notches}});
  };
  // One notch is 0.1 on the axis, and the scale of 4 makes it 0.4.
  EXPECT_THAT(turn(1, {600, 100}), ElementsAre("two 600,100 600,100", "zoom 0.4 600,100"));
  EXPECT_THAT(Frame(), IsEmpty());
  EXPECT_THAT(turn(-2, {600, 100}), ElementsAre("zoom -0.8 600,100"));
  // The last turn set the timeout to 0.45 seconds. Three idle frames use up 0.375, and the fourth
  // ends the zoom.
  for (int rest = 0; rest < 3; ++rest) EXPECT_THAT(Frame(), IsEmpty());
  EXPECT_THAT(Frame(), ElementsAre("lift 600,100 600,100"));
  EXPECT_THAT(turn(1, {100, 100}), IsEmpty()) << "over a list the wheel must scroll, not zoom";

  turn(1, {600, 100});
  // The zoom of the wheel is still open here and must be released before the fingers press.
  EXPECT_THAT(Frame({{Kind::TouchDown, 0, {600, 100}}, {Kind::TouchDown, 1, {700, 100}}}),
              ElementsAre("lift 600,100 600,100", "two 600,100 700,100"));
}

TEST_F(InputManagerTest, RaisesNoEventsWhileInputIsOff) {
  ReactiveViewLayer::Dispatcher::Dispatch(InputEventDispatcher::SetInputActive{false});
  EXPECT_THAT(Down({600, 100}), IsEmpty());
  ReactiveViewLayer::Dispatcher::Dispatch(InputEventDispatcher::SetInputActive{true});
  // The manager follows the touch even while events are off, so the lift is reported although the
  // press wasn't.
  EXPECT_THAT(Up({600, 100}), ElementsAre("release 600,100", "tap 600,100"));
}

}  // namespace
