/*
 * Checks the updaters and the click handler at a fixed step of 0.01 s, so frame counts translate
 * into time: about 40 frames make a long press. Provider lambdas capture local variables by
 * reference, so a test can change a value and run a frame to see it arrive. Touches are recorded
 * in a string, which shows the order of the calls as well.
 */
#include "client/ui/view/Updaters.h"

#include "client/ui/view/SelectionUpdater.h"
#include "client/ui/view/TouchHandlers.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

namespace ReactiveViewLayer {
namespace {

using engine::SceneObject;
using engine::Vector3;

struct UpdatersTest : toolkit::WidgetTest {
  const engine::time::FixedStep step{0.01f};
};

TEST_F(UpdatersTest, ObjectsFollowTheirProviders) {
  SceneObject* parent = SceneObject::Create("Parent");
  parent->SetPosition({0, 0, 7});
  SceneObject* follower = SceneObject::Create("Follower", parent);
  Vector3 position{1, 2, 3};
  auto* updater = follower->Add<PositionUpdater>();
  updater->SetPositionProvider([&] { return position; }, PositionUpdaterOptions::ForceZeroLocalZ);
  EXPECT_EQ(follower->Position(), Vector3(1, 2, 7)) << "the follower must be in place before the first frame";
  position.x = 5;
  game.RunFrames(1);
  EXPECT_EQ(follower->Position(), Vector3(5, 2, 7));
  // Replaces both provider and option; world z becomes 0 at once, without another frame.
  updater->SetPositionProvider([&] { return position; }, PositionUpdaterOptions::ForceZeroZ);
  EXPECT_EQ(follower->Position(), Vector3(5, 2, 0));
}

TEST_F(UpdatersTest, HealthIsShownInWholeNumbers) {
  auto* bar = Make<toolkit::Sprite>("Bar", {0, 0}, {100, 10});
  auto* label = Make<toolkit::Label>("Label", {0, 0}, {100, 10});
  // Rounding gives 50, where cutting off the decimals would give 49; 49.5 / 99 is exactly 0.5.
  float health = 49.5f;
  bar->Owner().Add<HealthUpdater>()->SetHealthProvider([&] { return health; }, 99, bar, label);
  EXPECT_EQ(label->Text(), "50");
  EXPECT_EQ(bar->FillAmount(), 0.5f);
  health = 0;
  game.RunFrames(1);
  EXPECT_EQ(label->Text(), "");
}

TEST_F(UpdatersTest, SelectedObjectGrowsBriefly) {
  SceneObject* object = SceneObject::Create("Chosen");
  // A scale other than 1 shows that the object's own scale is restored, not a fixed 1.
  object->SetLocalScale(Vector3(2));
  auto* updater = object->Add<SelectionUpdater>();
  updater->SetSelectionUpdater(SelectionTypes::GROW);
  game.RunFrames(4);
  EXPECT_NEAR(object->LocalScale().x, 1.1, 1e-5);
  // The object is at 1.1 here, so an updater that took the current scale as the original would end
  // there.
  updater->SetSelectionUpdater(SelectionTypes::GROW);  // must still end at the original scale
  game.RunFrames(8);
  EXPECT_EQ(object->LocalScale(), Vector3(2));
}

TEST_F(UpdatersTest, LongPressIsNotAClick) {
  auto* widget = Make("Touched", {0, 0}, {100, 100});
  widget->Owner().Add<engine::BoxCollider>()->SetSize({100, 100, 1});
  auto* handler = widget->Owner().Add<ClickEventHandler>();
  std::string calls;
  handler->onPressed = [&] { calls += "+"; };
  handler->onReleased = [&] { calls += "-"; };
  handler->onClick = [&] { calls += "click"; };
  handler->onLongPress = [&] { calls += "long"; };

  // Plays one touch and returns the calls it caused. The two frames before the move also count
  // towards the long press.
  const auto press = [&](int frames, engine::Vector2 moveTo) {
    calls.clear();
    game.Press(PixelAt({0, 0}));
    game.RunFrames(2);
    game.Move(PixelAt(moveTo));
    game.RunFrames(frames);
    game.Release(PixelAt(moveTo));
    game.RunFrames(1);
    return calls;
  };
  // 32 frames are about 0.32 s, below the default longPressTime of 0.4 s.
  EXPECT_EQ(press(30, {0, 0}), "+-click");
  EXPECT_EQ(press(100, {0, 0}), "+long-");
  EXPECT_EQ(press(100, {200, 0}), "+-") << "a drag must be neither a click nor a long press";
  // The earlier long press must not suppress later clicks.
  EXPECT_EQ(press(10, {0, 0}), "+-click");
}

}  // namespace
}  // namespace ReactiveViewLayer
