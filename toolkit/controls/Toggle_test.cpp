/*
 * Checks single toggles, groups and the restoring of a remembered state. The toggles write to one
 * shared string, "+" for on and "-" for off, so a test can compare both the number and the order
 * of changes.
 */
#include "toolkit/controls/Toggle.h"

#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "toolkit/controls/ToggleGroup.h"
#include "toolkit/core/WidgetTest.h"

namespace toolkit {
namespace {

struct ToggleTest : WidgetTest {
  Toggle* Add(Vector2 at, SceneObject* parent) {
    Widget* widget = Make("Toggle", at, {80, 80}, parent);
    widget->Owner().Add<engine::BoxCollider>()->SetSize({80, 80, 1});
    auto* toggle = widget->Owner().Add<Toggle>();
    // Reads the toggle through Current(), which must therefore be set during the call.
    toggle->onChange += [this] { events += Toggle::Current()->Value() ? '+' : '-'; };
    return toggle;
  }
  std::string events;
};

TEST_F(ToggleTest, ClickChangesAndShowsValue) {
  Toggle* toggle = Add({0, 0}, &panel->Owner());
  toggle->on = SceneObject::Create("On", &toggle->Owner());
  toggle->off = SceneObject::Create("Off", &toggle->Owner());
  for (const bool value : {true, false}) {
    game.Tap(PixelAt({0, 0}));
    EXPECT_EQ(toggle->Value(), value);
    EXPECT_EQ(toggle->on->IsActive(), value);
    EXPECT_EQ(toggle->off->IsActive(), !value);
  }
  toggle->SetValue(true);
  toggle->SetValue(true);
  // The two taps gave "+-", and just the first of the two calls adds a "+".
  EXPECT_EQ(events, "+-+") << "setting the same value must not report a change";
  toggle->SetEnabled(false);
  game.Tap(PixelAt({0, 0}));
  EXPECT_TRUE(toggle->Value());
  // A disabled toggle has 0.4 of its usual alpha.
  EXPECT_LT(toggle->Owner().Get<Widget>()->Alpha(), 0.5f);
}

TEST_F(ToggleTest, GroupHasOneToggleOn) {
  auto* group = SceneObject::Create("Group", &panel->Owner())->Add<ToggleGroup>();
  Toggle* first = Add({0, 0}, &group->Owner());
  Toggle* second = Add({100, 0}, &group->Owner());
  EXPECT_EQ(group->Index(), -1);
  first->SetValue(true);
  events.clear();
  int changes = 0;
  group->onChange += [&] { ++changes; };
  game.Tap(PixelAt({100, 0}));
  EXPECT_EQ(group->Index(), 1);
  // The first toggle goes off before the second goes on, so listeners never see two on.
  EXPECT_EQ(events, "-+");
  EXPECT_EQ(changes, 1);
  game.Tap(PixelAt({100, 0}));
  EXPECT_EQ(group->Index(), 1) << "a tap must not switch off the only toggle that is on";
  group->canBeNone = true;
  game.Tap(PixelAt({100, 0}));
  EXPECT_EQ(group->Index(), -1);

  second->SetValue(true);
  // Switching to the first toggle switches this one off, and its listener then destroys the group
  // with both toggles while SetValue of the first is still running. The test passes if that call
  // returns without a crash.
  second->onChange = [&] { engine::DestroyNow(&group->Owner()); };
  group->SetIndex(0);
}

TEST_F(ToggleTest, ReusedToggleStaysOffIfAnotherIsOn) {
  auto* group = SceneObject::Create("Group", &panel->Owner())->Add<ToggleGroup>();
  Toggle* pooled = Add({0, 0}, &group->Owner());
  Toggle* other = Add({100, 0}, &group->Owner());
  pooled->SetValue(true);
  engine::InitialState initialState;
  pooled->Remember(initialState);
  // Takes the place of the toggle that was on when the state was remembered, so restoring must not
  // switch that one on as well.
  other->SetValue(true);
  initialState.Restore();
  EXPECT_FALSE(pooled->Value());
  // With no toggle on, restoring the same state again may bring back the remembered value.
  other->SetValue(false);
  initialState.Restore();
  EXPECT_TRUE(pooled->Value());
}

}  // namespace
}  // namespace toolkit
