/*
 * Runs fades in frames of fixed length and compares the alpha, the window state and the letters
 * logged by callbacks. Sums of float steps are not exact, so alphas in mid-fade are compared with
 * a tolerance.
 */
#include "client/ui/window/blockers/FullScreenBlocker.h"

#include "client/core/runtime/Util.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/Time.h"

namespace Hux {
namespace {

// Frames last a tenth of a second.
struct FullScreenBlockerTest : WindowTest {
  FullScreenBlockerTest() { Settle(); }
  // Undoes the pause of the second test, even if that test stops early.
  ~FullScreenBlockerTest() override { engine::time::SetScale(1); }
  float Alpha() const { return Util::FindComponent<toolkit::Widget>(info->screenObject)->Alpha(); }
  Action<> Note(std::string what) {
    return [this, what] { log += what; };
  }

  WindowInfoPtr info = windows->GetWindow(Layer("BusyBlocker"), "FullScreenBlocker");
  std::string log;
  const engine::time::FixedStep step{0.1f};
};

TEST_F(FullScreenBlockerTest, CoversTheScreenImmediatelyUnlessGivenAFadeTime) {
  EXPECT_EQ(Alpha(), 0);
  EXPECT_EQ(info->window->GetState(), Window::State::Closed);
  FullScreenBlocker::Show(Note("a"));
  EXPECT_EQ(log, "a");
  EXPECT_EQ(Alpha(), 1);
  EXPECT_TRUE(IsOpen(info));
  EXPECT_TRUE(windows->InputBlocker()->IsBlockingLayer(Layer("Modal")));

  FullScreenBlocker::Hide(0.5f, Note("b"));
  game.RunFrames(3);
  // A fade of 0.5 s moves 0.2 per frame: 1 - 3 * 0.2 = 0.4.
  EXPECT_NEAR(Alpha(), 0.4f, 0.01f);
  EXPECT_TRUE(IsOpen(info));
  game.RunFrames(3);
  EXPECT_EQ(log, "ab");
  EXPECT_EQ(info->window->GetState(), Window::State::Closed);

  // The callback hides the blocker while Show is still running, and Show must not open it again
  // afterwards.
  FullScreenBlocker::Show([] { FullScreenBlocker::Hide(); });
  EXPECT_EQ(info->window->GetState(), Window::State::Closed);
}

TEST_F(FullScreenBlockerTest, ReversesFadesAndPausesWithTheGame) {
  FullScreenBlocker::Show(1, Note("lost"));
  game.RunFrames(5);
  engine::time::SetScale(0);
  game.RunFrames(5);
  EXPECT_NEAR(Alpha(), 0.5f, 0.01f);
  engine::time::SetScale(1);
  // Replaces the callback "lost" before its fade has ended.
  FullScreenBlocker::Hide(1, Note("a"));
  game.RunFrames(2);
  // Starts at 0.5 - 2 * 0.1 = 0.3, so seven of the ten frames complete the fade.
  FullScreenBlocker::Show(1);
  game.RunFrames(10);
  EXPECT_EQ(log, "a") << "the pending callback must be called at the end of the reversed fade";
  EXPECT_EQ(Alpha(), 1);
}

}  // namespace
}  // namespace Hux
