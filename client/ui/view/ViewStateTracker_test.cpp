/*
 * Checks how the tracker adds, removes and replaces states, and when it allows pointing at
 * objects. The fixture counts the change events in `changes`.
 */
#include "client/ui/view/ViewStateTracker.h"

#include <gtest/gtest.h>

#include "client/modes/world/WorldMode.h"
#include "engine/scene/World.h"

namespace ReactiveViewLayer {
namespace {

using GameMode = ViewState::GameMode;
using ViewMode = ViewState::ViewMode;

struct ViewStateTrackerTest : testing::Test {
  ViewStateTrackerTest() {
    tracker.OnViewStateChange = [this] { ++changes; };
  }
  std::string Now() const { return tracker.CurrentState().ToString(); }

  // Must come before `tracker`, whose initializer creates an object; members are initialized in
  // this order.
  engine::World world;
  ViewStateTracker& tracker = *engine::SceneObject::Create("Tracker")->Add<ViewStateTracker>();
  int changes = 0;
};

TEST_F(ViewStateTrackerTest, InterfacesCloseInAnyOrder) {
  EXPECT_EQ(Now(), "None.Idle");
  tracker.Push(GameMode::Region);
  const auto build = tracker.Push(ViewMode::BuildingUI);
  EXPECT_TRUE(tracker.CanPointAtRegionObjects());
  const auto quest = tracker.Push(ViewMode::QuestUI);
  tracker.Pop(build);
  EXPECT_EQ(Now(), "Region.QuestUI");
  EXPECT_EQ(tracker.States().size(), 2u);
  EXPECT_FALSE(tracker.CanPointAtObjects());

  tracker.Push(GameMode::World);
  tracker.Pop(quest);
  EXPECT_EQ(Now(), "World.Idle") << "a new game mode must close all interfaces of the one before";
  // Four pushes and two pops. The pop of `quest` counts too, although the push of World had
  // already removed that state.
  EXPECT_EQ(changes, 6);
}

TEST_F(ViewStateTrackerTest, CanPointAtObjectsOnceModeIsReady) {
  tracker.Push(GameMode::World);
  EXPECT_TRUE(tracker.AtWorld());
  EXPECT_FALSE(tracker.CanPointAtWorldObjects());
  WylGameplay::WorldMode::Ready = true;
  EXPECT_TRUE(tracker.CanPointAtWorldObjects());
  // The flag is static and would otherwise still be set in later tests.
  WylGameplay::WorldMode::Ready = false;
}

}  // namespace
}  // namespace ReactiveViewLayer
