/*
 * Checks two small pieces of army UI: a popup that ignores its first tap and reports its closing
 * once, and a counter that shows how many armies are out.
 */
#include "client/army/units/ArmyCountDisplay.h"
#include "client/army/units/NewArmyPopup.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

struct ArmyNewsTest : KitTest {};

TEST_F(ArmyNewsTest, FirstTapDoesNotCloseNewArmyPopup) {
  int closed = 0;
  const auto popup = NewArmyPopup::Open([&closed] { ++closed; });
  Settle();
  const auto tap = [&] { game.Tap({300, 300}); };
  tap();
  EXPECT_TRUE(IsOpen(popup)) << "a tap aimed at the previous screen must not close the popup";
  tap();
  Settle();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(windows->Peek(QueltWindowLayer::Modal()));
}

TEST_F(ArmyNewsTest, CountDisplayShowsArmiesThatAreOut) {
  using ReactiveViewLayer::ViewContext;
  engine::SceneObject* parent = Create("Parent");
  // The label sits below an object named "Count", the name passed to Bind, so rendering fills in
  // these existing objects.
  auto* label = Create("Label", Create("Count", parent))->Add<toolkit::Label>();
  ArmyCountDisplayProperties props;
  props.position = {3, 4, 5};
  props.availableArmyCount = 3;
  props.maxArmyCount = 5;
  ViewContext::RenderHierarchy(ViewContext::Bind<ArmyCountDisplay>("Count", props), parent);
  game.RunFrames(2);
  // The count is the maximum less the available armies: 5 - 3 = 2.
  EXPECT_EQ(label->Text(), "2/5");
  EXPECT_EQ(label->Owner().Position(), props.position);
}

}  // namespace
