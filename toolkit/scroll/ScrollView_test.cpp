/*
 * Checks ScrollView through simulated touches, wheel turns and frames, together with DragScroll,
 * CenterOnChild and SpringPanel. The fixture builds a list and counts its stops; a typical test
 * adds rows, moves the list, lets it settle and compares its distance from the start. Positive
 * distances mean that the content has moved up, toward its last row. Time advances in fixed steps,
 * so speeds and distances can be calculated beforehand.
 */
#include "toolkit/scroll/ScrollView.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/input/Listener.h"
#include "toolkit/layout/Stack.h"
#include "toolkit/scroll/CenterOnChild.h"
#include "toolkit/scroll/DragScroll.h"
#include "toolkit/scroll/SpringPanel.h"

namespace toolkit {
namespace {

// A list in a region of 200 by 300 in the middle of the screen, with rows of 100 and an area behind them to drag.
struct ScrollViewTest : WidgetTest {
  ScrollViewTest() {
    Widget* area = Make("Area", {0, 0}, {200, 300});
    area->Owner().Add<engine::BoxCollider>()->SetSize({200, 300, 1});
    SceneObject* object = SceneObject::Create("List", &panel->Owner());
    auto* region = object->Add<Panel>();
    region->clipping = Panel::Clipping::SoftClip;
    region->baseClipRegion = {0, 0, 200, 300};
    list = object->Add<ScrollView>();
    area->Owner().Add<DragScroll>()->scrollView = list;
    list->onStoppedMoving += [this] { ++stops; };
  }

  void AddRows(int count) {
    for (int i = 0; i < count; ++i) {
      // Counts the rows that exist already, so a further call continues below them.
      const float y = -100.0f * static_cast<float>(list->Owner().ChildCount());
      Make("Row", {0, y}, {200, 100}, &list->Owner())->Owner().Add<engine::BoxCollider>()->SetSize({200, 100, 1});
    }
    // The first row's top is at 50 and the region's at 150, so this raises the list by 100.
    list->ResetPosition();
    start = Y();
  }
  float Y() const { return list->Owner().LocalPosition().y; }
  float Distance() const { return Y() - start; }
  void Drag(float from, float to, int frames) { game.Drag(PixelAt({0, from}), PixelAt({0, to}), frames); }
  void Settle() {
    // Returns at once if a stop was counted before, so tests that settle again set `stops` to 0
    // first.
    EXPECT_TRUE(game.RunUntil([this] { return stops > 0; }));
  }

  ScrollView* list;
  float start = 0;
  int stops = 0;
  const engine::time::FixedStep step{1 / 60.0f};
};

TEST_F(ScrollViewTest, FollowsTheFingerAndRestsWhereItIsHeld) {
  AddRows(20);
  EXPECT_EQ(start, 100) << "the first row must be at the top";
  game.Press(PixelAt({0, -100}));
  game.RunFrames(1);
  game.Move(PixelAt({0, 50}));
  game.RunFrames(1);
  EXPECT_NEAR(Distance(), 150, 0.1f);
  EXPECT_EQ(list->GetPanel()->FinalClipRegion().y, -Y()) << "the clip region must not move with the content";
  // Half a second at rest fades the recent movement by a factor of e to the -10, so the release
  // starts almost no fling.
  game.RunFrames(30);
  game.Release(PixelAt({0, 50}));
  Settle();
  EXPECT_NEAR(Distance(), 150, 1);
}

TEST_F(ScrollViewTest, FlingStopsAtTheSamePositionAtAnyFrameRate) {
  AddRows(100);
  const auto fling = [this](int framesPerSecond) {
    engine::time::SetFixedStep(1 / static_cast<float>(framesPerSecond));
    list->ResetPosition();
    stops = 0;
    // A fifth of a second at each rate: 12, 6 or 18 frames for 240 units, which is a speed of
    // 1200.
    Drag(-120, 120, framesPerSecond / 5);
    Settle();
    return Distance();
  };
  const float distance = fling(60);
  // The drag itself plus the fling, which is the speed divided by the default damping of 2.
  EXPECT_NEAR(distance, 240 + 1200 / 2.0f, 5);
  EXPECT_NEAR(fling(30), distance, 1);
  EXPECT_NEAR(fling(90), distance, 1);
}

TEST_F(ScrollViewTest, CanBePulledBeyondItsEndsAndSpringsBack) {
  AddRows(20);
  Drag(100, -100, 10);
  // A finger 200 beyond the end moves the content about 80: the ratio is 0.367, and 300 * 0.367 /
  // 1.367 is 80.5.
  EXPECT_LT(Distance(), -30);
  EXPECT_GT(Distance(), -200);
  Settle();
  EXPECT_NEAR(Distance(), 0, 0.01f);

  list->SetDragAmount(0, 1);
  // 20 rows of 100, minus the 300 in view.
  EXPECT_NEAR(Distance(), 1700, 0.01f);
  EXPECT_NEAR(list->DragAmount().y, 1, 1e-4);
  stops = 0;
  Drag(-100, 100, 4);
  Settle();
  EXPECT_NEAR(Distance(), 1700, 0.01f);
}

TEST_F(ScrollViewTest, ShortContentReturnsToItsPivotOrCannotBeDragged) {
  AddRows(1);
  Drag(-100, 100, 10);
  EXPECT_GT(Distance(), 30);
  Settle();
  EXPECT_NEAR(Distance(), 0, 0.01f);
  list->disableDragIfFits = true;
  Drag(-100, 100, 10);
  EXPECT_NEAR(Distance(), 0, 0.01f);
  list->contentPivot = Pivot::Bottom;
  list->ResetPosition();
  // One row of 100 in a region of 300 rests 200 lower at the bottom.
  EXPECT_NEAR(Distance(), -200, 0.01f);
}

TEST_F(ScrollViewTest, TouchStopsAFlingWithoutClicking) {
  AddRows(100);
  int clicks = 0;
  for (const auto& row : list->Owner().Children()) Listener::Get(*row).onClick += [&](SceneObject*) { ++clicks; };
  Drag(-120, 120, 6);
  // The fling of about 2400 units per second is still far above the limit for clicks when the tap
  // comes.
  game.RunFrames(5);
  EXPECT_EQ(stops, 0);
  game.Tap(PixelAt({0, 0}));
  Settle();
  const float distance = Distance();
  EXPECT_EQ(clicks, 0);
  game.Tap(PixelAt({0, 0}));
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(Distance(), distance);
  EXPECT_EQ(stops, 1) << "a click must not count as a motion";
}

TEST_F(ScrollViewTest, RowsMayBeDestroyedWhileTheListMoves) {
  AddRows(50);
  Drag(-120, 120, 3);
  game.RunFrames(10);
  while (list->Owner().ChildCount() > 5) engine::DestroyNow(list->Owner().Children().back().get());
  Settle();
  // Five rows of 100 leave 200 to scroll.
  EXPECT_NEAR(Distance(), 200, 0.01f) << "the last row must be at the bottom";
  Drag(-120, 120, 3);
  engine::DestroyNow(&list->Owner());
  game.RunFrames(10);
  // The area is still there, and its DragScroll must cope with a list that is gone.
  Drag(-120, 120, 3);
}

TEST_F(ScrollViewTest, TheWheelGoesStepByStepToTheEnds) {
  AddRows(20);
  game.TurnWheel(-1, PixelAt({0, 0}));
  game.TurnWheel(-1, PixelAt({0, 0}));
  Settle();
  EXPECT_NEAR(Distance(), 200, 1);
  // Five notches ask for 500, but only 200 are left, so the target stops at the end.
  for (int i = 0; i < 5; ++i) game.TurnWheel(1, PixelAt({0, 0}));
  stops = 0;
  Settle();
  EXPECT_NEAR(Distance(), 0, 0.01f);
}

TEST_F(ScrollViewTest, ListsInTemplatesStayAtTheirStartUntilTheyAreMoved) {
  list->startsAtPivot = true;
  auto* rows = Make("Rows", {0, 0}, {0, 0}, &list->Owner())->Owner().Add<Stack>();
  const auto add = [&](int count) {
    for (int i = 0; i < count; ++i) Make("Row", {0, 0}, {200, 100}, &rows->Owner());
    game.RunFrames(1);
  };
  const auto top = [&] { return rows->Owner().Child(0)->Position().y + 50; };
  add(10);
  EXPECT_NEAR(top(), 150, 0.01f) << "the first row must be at the top from the first frame";
  add(10);
  EXPECT_NEAR(top(), 150, 0.01f);
  // A move away from the stored start position ends the automatic reset in LayOut.
  list->MoveRelative({0, 300});
  const float moved = Y();
  add(2);
  EXPECT_EQ(Y(), moved);
}

TEST_F(ScrollViewTest, SpringMovesContentAnywhereAndAFingerStopsIt) {
  AddRows(20);
  int arrivals = 0;
  const auto go = [&](float strength) {
    // The list starts at 100, so -300 is 400 beyond its first end.
    SpringPanel::Begin(list->Owner(), {0, -300, 0}, strength)->onFinished += [&] { ++arrivals; };
  };
  go(8);
  game.RunFrames(10);
  EXPECT_LT(Distance(), -100);
  EXPECT_EQ(arrivals, 0);
  game.RunFrames(60);
  EXPECT_EQ(Y(), -300) << "a spring must be able to move content beyond its ends";
  EXPECT_EQ(arrivals, 1);
  list->ResetPosition();
  go(999);
  game.RunFrames(1);
  EXPECT_EQ(arrivals, 2);
  list->ResetPosition();
  go(4);
  game.RunFrames(5);
  // The tap interrupts the spring, so it must not count as an arrival, and the content springs
  // back into its range.
  game.Tap(PixelAt({0, 0}));
  Settle();
  EXPECT_NEAR(Distance(), 0, 0.01f);
  EXPECT_EQ(arrivals, 2);
}

TEST_F(ScrollViewTest, CustomMovementOfZeroKeepsTheListInPlace) {
  AddRows(20);
  list->movement = ScrollView::Movement::Custom;
  Drag(-100, 100, 10);
  game.TurnWheel(-1, PixelAt({0, 0}));
  game.RunFrames(30);
  EXPECT_EQ(Distance(), 0);
  list->customMovement = {0, 1};
  Drag(-100, 100, 10);
  EXPECT_GT(Distance(), 150);
}

TEST_F(ScrollViewTest, CentersTheChildNearestToTheEndOfAFling) {
  AddRows(20);
  auto* center = list->Owner().Add<CenterOnChild>();
  // With the list at 100, row 1 is already in the middle.
  EXPECT_EQ(center->CenteredObject(), list->Owner().Child(1)) << "the nearest row must be centered";
  game.RunFrames(60);
  center->CenterOn(list->Owner().Child(0));
  game.RunFrames(90);
  EXPECT_EQ(Y(), 0) << "the first row must reach the middle, too";
  Drag(-50, 50, 10);
  Settle();
  const SceneObject* row = center->CenteredObject();
  // From 0, the drag moves the list by 100, and its speed of 600 would carry it 300 further, to
  // row 4 at -400.
  EXPECT_EQ(row->SiblingIndex(), 4);
  EXPECT_NEAR(row->Position().y, 0, 0.01f);
}

}  // namespace
}  // namespace toolkit
