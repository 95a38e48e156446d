/*
 * Checks that an unfinished move of the base puts a HUD panel behind the selection while the world
 * map is open, and that the panel returns to the depth of its outer panel in the town.
 */
#include "client/world/map/BehindSelection.h"

#include "client/region/relocation/BaseMoveStore.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowTest.h"
#include "toolkit/core/Panel.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;

using BehindSelectionTest = Hux::WindowTest;

TEST_F(BehindSelectionTest, AMoveOfTheBaseOnlyMovesPanelsOnTheMap) {
  auto& tracker = *SceneObject::Create("Tracker")->Add<ViewStateTracker>();
  SceneObject* hud = SceneObject::Create("HUD");
  hud->Add<toolkit::Panel>()->depth = 500;
  auto& line = *SceneObject::Create("Line", hud)->Add<toolkit::Panel>();
  // The test selects no hex, entity or line, so the move alone decides the depth.
  Dispatcher::Dispatch(SetBaseMoveHex{"home", {7, 8}});

  tracker.Push(ViewStateTracker::GameMode::World);
  PutBehindSelection(line);
  EXPECT_LT(line.depth, 500);
  tracker.Push(ViewStateTracker::GameMode::Region);
  PutBehindSelection(line);
  EXPECT_EQ(line.depth, 500) << "the line must not be behind the bubbles of the town";
  // The store is reached through a global instance, so the move is ended here.
  Dispatcher::Dispatch(StopBaseMove());
}

}  // namespace
