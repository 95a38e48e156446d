/*
 * Runs tweens in a small world with frames of 0.1 seconds, so a motion of one second takes ten
 * frames, and checks the properties in between. Settings are changed after Begin, since Begin
 * resets them. Values reached by adding up frames are compared with a tolerance, while ends are
 * often compared exactly, as a finished tween is set to its end.
 */
#include "engine/core/CountAllocations.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"
#include "toolkit/motion/Tweens.h"

namespace toolkit {
namespace {

struct TweenTest : testing::Test {
  // The time scale is global and would otherwise stay at 0 for later tests.
  ~TweenTest() override { engine::time::SetScale(1); }
  float X() const { return object->LocalPosition().x; }

  engine::World world;
  SceneObject* object = SceneObject::Create("Card");
  const engine::time::FixedStep step{0.1f};
};

TEST_F(TweenTest, StartsAtTheCurrentValueAndFinishesOnce) {
  object->SetLocalPosition({10, 0, 0});
  int ends = 0;
  PositionTween* tween = PositionTween::Begin(*object, 1, {20, 0, 0});
  tween->onFinished += [&] { ++ends; };
  tween->delay = 0.2f;
  world.RunFrames(2);
  EXPECT_NEAR(X(), 10, 1e-4) << "the object must not move during the delay";
  // The delay has used up two frames, so five more lead halfway from 10 to 20.
  world.RunFrames(5);
  EXPECT_NEAR(X(), 15, 1e-4);
  world.RunFrames(10);
  EXPECT_EQ(X(), 20);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(tween->IsEnabled());

  // Back from 1 to 0.5 in five frames. Toggle then turns round, and the end is reached a second
  // time.
  tween->PlayReverse();
  world.RunFrames(5);
  EXPECT_NEAR(X(), 15, 1e-4);
  tween->Toggle();
  world.RunFrames(10);
  EXPECT_EQ(X(), 20);
  EXPECT_EQ(ends, 2);

  EXPECT_EQ(PositionTween::Begin(*object, 1, {}), tween) << "a second Begin must reuse the tween";
  world.RunFrames(12);
  EXPECT_EQ(ends, 2) << "a listener of an earlier motion must not be notified of this one";
}

TEST_F(TweenTest, ZeroDurationSetsTheValueAtOnceAndFinishesLater) {
  bool isOver = false;
  ScaleTween::Begin(*object, 0, {2, 2, 2})->onFinished += [&] { isOver = true; };
  EXPECT_EQ(object->LocalScale(), Vector3(2));
  EXPECT_FALSE(isOver);
  world.RunFrames(1);
  EXPECT_TRUE(isOver);
}

// The factor goes to 1.3 and wraps to 0.3. With PingPong it reaches 1.3 again, which is 0.7 on the
// way back, then turns at 0 and comes to 0.3. The long frame leads to 2.7, which is one full cycle
// and 0.7.
TEST_F(TweenTest, LoopAndPingPongRepeat) {
  PositionTween* tween = PositionTween::Begin(*object, 1, {10, 0, 0});
  tween->style = Tween::Style::Loop;
  world.RunFrames(13);
  EXPECT_NEAR(X(), 3, 1e-3);
  tween->style = Tween::Style::PingPong;
  world.RunFrames(10);
  EXPECT_NEAR(X(), 7, 1e-3);
  world.RunFrames(10);
  EXPECT_NEAR(X(), 3, 1e-3);
  const engine::time::FixedStep step{2.4f};
  world.RunFrames(1);
  EXPECT_NEAR(X(), 7, 1e-3) << "a long frame must be able to cover several cycles";
}

TEST_F(TweenTest, CanBeResetToItsEndAndPlayedBack) {
  auto* tween = object->Add<PositionTween>();
  tween->to = {10, 0, 0};
  tween->SetEnabled(false);
  // Sets the direction, but the factor is already 0, so the tween finishes and stays disabled.
  // Resetting then moves it to 10 without enabling it, and the three frames change nothing. Only
  // the second PlayReverse starts the motion.
  tween->PlayReverse();
  tween->ResetToBeginning();
  world.RunFrames(3);
  EXPECT_EQ(X(), 10);
  tween->PlayReverse();
  world.RunFrames(5);
  EXPECT_NEAR(X(), 5, 1e-3);
}

TEST_F(TweenTest, CurveIsAppliedToTheResultOfTheMethod) {
  auto* tween = object->Add<PositionTween>();
  tween->to = {10, 0, 0};
  tween->method = Tween::Method::EaseOut;
  // The sine of a third of a right angle is 0.5, which gives 5. The curve then triples 0.5 to 1.5,
  // which gives 15.
  tween->Sample(1.0f / 3);
  EXPECT_NEAR(X(), 5, 1e-3);
  tween->curve = engine::Curve::Linear(0, 0, 1, 3);
  tween->Sample(1.0f / 3);
  EXPECT_NEAR(X(), 15, 1e-3) << "a curve must be able to lead beyond the end";
}

TEST_F(TweenTest, FollowsGameTimeOrRealTime) {
  SceneObject* other = SceneObject::Create("Other");
  PositionTween::Begin(*object, 1, {10, 0, 0})->ignoreTimeScale = false;
  PositionTween::Begin(*other, 1, {10, 0, 0});
  engine::time::SetScale(0);
  world.RunFrames(5);
  EXPECT_EQ(X(), 0);
  EXPECT_NEAR(other->LocalPosition().x, 5, 1e-3);
}

TEST_F(TweenTest, FadesWidgetsAndPanelsAndTurnsTheShortWay) {
  auto* widget = object->Add<Widget>();
  SceneObject* window = SceneObject::Create("Window");
  auto* panel = window->Add<Panel>();
  AlphaTween::Begin(*object, 1, 0);
  AlphaTween::Begin(*window, 1, 0);
  ColorTween::Begin(*object, 0, {1, 0, 0, 1});
  object->SetLocalRotation(engine::FromEuler({0, 0, 350}));
  // From 350 to 10 degrees the short way leads through 0, which is expected at half time. The long
  // way would be at 180.
  RotationTween::Begin(*object, 1, {0, 0, 10});
  world.RunFrames(5);
  EXPECT_NEAR(widget->Alpha(), 0.5f, 1e-3);
  EXPECT_EQ(widget->GetColor().g, 0);
  EXPECT_NEAR(panel->alpha, 0.5f, 1e-3);
  EXPECT_TRUE(engine::Near(object->LocalRotation(), engine::kNoRotation));
}

TEST_F(TweenTest, AllocatesNothingAndListenersMayDestroyTheObject) {
  AlphaTween* fade = AlphaTween::Begin(*object, 10, 0);
  fade->method = Tween::Method::BounceOut;
  fade->curve = engine::Curve::EaseInOut(0, 0, 1, 1);
  PositionTween::Begin(*object, 1, {10, 0, 0})->onFinished += [this] { engine::DestroyNow(object); };
  // These frames run before counting starts. The motion ends after ten frames, so the listener
  // destroys the object in the last run, while the fade of 10 seconds is still going on.
  world.RunFrames(2);
  EXPECT_EQ(engine::CountAllocations([this] { world.RunFrames(3); }), 0);
  world.RunFrames(10);
  EXPECT_TRUE(world.AllObjects().empty());
}

}  // namespace
}  // namespace toolkit
