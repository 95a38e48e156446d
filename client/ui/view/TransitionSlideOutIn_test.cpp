/*
 * Follows one page turn at a fixed step of 0.1 s, with two frames out, one of pause and two in,
 * and then destroys the widget during a second slide.
 */
#include "client/ui/view/TransitionSlideOutIn.h"

#include "engine/core/Time.h"
#include "toolkit/core/WidgetTest.h"

namespace ReactiveViewLayer {
namespace {

struct SlideOutInTest : toolkit::WidgetTest {
  float X() const { return widget->Owner().LocalPosition().x; }
  toolkit::Widget* widget = Make("Page", {50, 0}, {100, 100});
  const engine::time::FixedStep step{0.1f};
};

TEST_F(SlideOutInTest, ChangesPageWhileOutOfView) {
  TransitionSlideOutIn slide(
      widget, {.distance = 200, .durationOut = 0.2f, .alphaOut = 0, .durationPause = 0.1f, .durationIn = 0.2f});
  game.RunFrames(1);
  std::string log;
  // Runs at the pause, when the page is fully out: 50 - 200 = -150, with alpha 0.
  slide.Run(-1, [&] { log += std::to_string(static_cast<int>(X())) + " " + std::to_string(widget->Alpha()); });
  slide.Run(1, [&] { log += "again"; });
  // Run has already made the first step: 0.1 / 0.2 = 0.5, and 0.5 cubed is 0.125.
  EXPECT_FLOAT_EQ(X(), 50 - 200 * 0.125f) << "the page must start to move immediately";
  game.RunFrames(2);
  EXPECT_EQ(log, "-150 0.000000");
  game.RunFrames(1);
  EXPECT_FLOAT_EQ(X(), 50 + 200 * 0.125f) << "the page must come in from the other side";
  game.RunFrames(1);
  EXPECT_EQ(X(), 50);
  EXPECT_EQ(widget->Alpha(), 1);

  slide.Run(1);
  engine::DestroyNow(widget);
  game.RunFrames(5);  // must not touch the destroyed widget
}

}  // namespace
}  // namespace ReactiveViewLayer
