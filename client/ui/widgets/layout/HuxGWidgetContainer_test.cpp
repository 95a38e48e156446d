/*
 * Checks the size, position and change reports of a block built from two small widgets, through
 * activation, nesting, scaling, centering and destruction. The fixture places the widgets, runs
 * one frame to settle the first layout and then clears its counter, so `changes` counts only what
 * a test causes. Some tests read the size right after a change, which must work without a frame,
 * while those that count reports run a frame first.
 */
#include "client/ui/widgets/layout/HuxGWidgetContainer.h"

#include "client/ui/widgets/layout/ExcludeFromHuxGWidgetContainer.h"
#include "engine/core/CountAllocations.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux {
namespace {

using engine::SceneObject;
using engine::Vector3;
using toolkit::Widget;

// Left covers x from -60 to -40 and y from -5 to 5, and Right x from 40 to 60 and y from 15 to 25.
// Together they are 120 by 30 around (0, 10), which the container shifts by 100 in x.
struct HuxGWidgetContainerTest : toolkit::WidgetTest {
  HuxGWidgetContainerTest() {
    container = Block("Container", {100, 0}, &panel->Owner());
    left = Make("Left", {-50, 0}, {20, 10}, &container->Owner());
    right = Make("Right", {50, 20}, {20, 10}, &container->Owner());
    container->onChange += [this] { ++changes; };
    game.RunFrames(1);
    changes = 0;
  }
  static HuxGWidgetContainer* Block(std::string name, engine::Vector2 at, SceneObject* parent) {
    SceneObject* object = SceneObject::Create(std::move(name), parent);
    object->SetLocalPosition({at, 0});
    return object->Add<HuxGWidgetContainer>();
  }

  HuxGWidgetContainer* container;
  Widget *left, *right;
  int changes = 0;
};

TEST_F(HuxGWidgetContainerTest, IncludesActiveWidgetsBelowIt) {
  EXPECT_EQ(container->Width(), 120);
  EXPECT_EQ(container->Height(), 30);
  EXPECT_EQ(container->BoundsIn(nullptr).center, Vector3(100, 10, 0));

  right->Owner().SetActive(false);
  EXPECT_EQ(container->Width(), 20);
  left->SetEnabled(false);
  EXPECT_EQ(container->Width(), 0);
  EXPECT_FALSE(container->HasAnyBounds());
  // Without active widgets the box is a point at the container's origin.
  EXPECT_EQ(container->BoundsIn(nullptr).center, Vector3(100, 0, 0));
  EXPECT_FALSE(container->IsEmpty());

  // Only the widget Left is disabled, not its object, so a widget below that object still counts.
  Widget* more = Make("More", {0, 0}, {300, 10}, &left->Owner());
  EXPECT_EQ(container->Width(), 300);
  more->Owner().Add<ExcludeFromHuxGWidgetContainer>();
  EXPECT_EQ(container->Width(), 0);
}

TEST_F(HuxGWidgetContainerTest, ReportsChangesOncePerFrame) {
  left->SetWidth(40);
  right->Owner().SetLocalPosition({60, 20, 0});
  game.RunFrames(1);
  EXPECT_EQ(changes, 1);
  // Left now starts at -70 and Right ends at 70.
  EXPECT_EQ(container->Width(), 140);
  right->Owner().SetActive(false);
  game.RunFrames(1);
  EXPECT_EQ(changes, 2);

  panel->Owner().SetLocalPosition({0, 50, 0});  // moves the whole block, like a scrolling list
  game.RunFrames(1);
  // Moving an ancestor changes no element inside the block, so it must cause no report, yet
  // BoundsIn must give the new position.
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(container->BoundsIn(nullptr).center.y, 50);
  EXPECT_EQ(engine::CountAllocations([] { toolkit::Panel::RefreshAll(); }), 0);
}

TEST_F(HuxGWidgetContainerTest, NestedContainersCountAsOneBlock) {
  HuxGWidgetContainer* inner = Block("Inner", {0, 100}, &container->Owner());
  inner->Owner().SetLocalScale({2, 2, 1});
  Widget* high = Make("High", {0, 0}, {10, 20}, &inner->Owner());
  game.RunFrames(1);
  // The scale of 2 makes the inner widget 40 high, from 80 to 120, so the block reaches from -5 to
  // 120. With a height of 40 it covers 60 to 140, which gives 145.
  EXPECT_EQ(container->Height(), 125);
  changes = 0;
  high->SetHeight(40);
  game.RunFrames(1);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(container->Height(), 145);
  high->Owner().SetActive(false);
  EXPECT_EQ(container->Height(), 30) << "an empty block must take no room";
}

TEST_F(HuxGWidgetContainerTest, KeepsItsSizeWhileTheWindowIsScaledToNothing) {
  // A scale of 0 cannot be inverted, so the size must not depend on a way through world space.
  // Left from -70 and Right to 60 give 130.
  panel->Owner().SetLocalScale(Vector3(0));
  left->SetWidth(40);
  EXPECT_EQ(container->Width(), 130);
}

TEST_F(HuxGWidgetContainerTest, CentersOnItsContentWithoutMovingIt) {
  // Lies below Left and moves along with it, so it would end up in the wrong place if it were also
  // shifted itself.
  Widget* onLeft = Make("OnLeft", {3, 4}, {5, 5}, &left->Owner());
  const Vector3 before[] = {left->Owner().Position(), right->Owner().Position(), onLeft->Owner().Position()};
  container->CenterActiveElements();
  EXPECT_EQ(container->Owner().Position(), Vector3(100, 10, 0));
  EXPECT_EQ(left->Owner().Position(), before[0]);
  EXPECT_EQ(right->Owner().Position(), before[1]);
  EXPECT_EQ(onLeft->Owner().Position(), before[2]);
}

TEST_F(HuxGWidgetContainerTest, HasNoSizeOnceItIsEmpty) {
  engine::DestroyNow(&left->Owner());
  engine::DestroyNow(&right->Owner());
  EXPECT_EQ(container->Width(), 0);
  // Without bounds there is no center to move to, so the container must stay where it is.
  container->CenterActiveElements();
  EXPECT_EQ(container->Owner().Position(), Vector3(100, 0, 0));
}

TEST_F(HuxGWidgetContainerTest, ListenersMayDestroyTheContainer) {
  container->onChange += [object = engine::Ref<SceneObject>(&container->Owner())] { engine::DestroyNow(object); };
  left->SetWidth(100);
  // The second frame checks that nothing still uses the destroyed container.
  game.RunFrames(2);
  EXPECT_EQ(panel->Owner().ChildCount(), 0u);
}

}  // namespace
}  // namespace Hux
