/*
 * Plays transitions on the overlay by advancing the game clock, then checks which parts are active
 * and how often the callback ran. The fixture opens the overlay before each test, so the tests can
 * use the instance without a null check. Most checks fall shortly before or after the moment when
 * a state should change.
 */
#include "client/ui/kit/TransitionOverlay.h"

#include "client/ui/kit/KitTest.h"

namespace {

struct TransitionOverlayTest : KitTest {
  TransitionOverlayTest() {
    TransitionOverlay::Initialize();
    Settle();
  }
  std::string VisibleParts() {
    std::string names;
    for (const char* part :
         {"ForegroundFill", "WipeFill", "BgBlurred", "BgCapture", "Top/TopBar", "FullScreenInputBlocker"}) {
      // Each active part adds its path and a space, so expected texts such as "Top/TopBar " end
      // with a space. The input blocker is listed too, so an empty result also means that input is
      // no longer blocked.
      if (overlay().Owner().Find(part)->IsActive()) names += std::string(part) + " ";
    }
    return names;
  }
  static TransitionOverlay& overlay() { return *TransitionOverlay::Instance(); }
  int covered = 0;
  const Hux::Action<> onCovered = [this] { ++covered; };
  const engine::Color white{1, 1, 1, 1};
};

TEST_F(TransitionOverlayTest, CoversThenCallsBackThenUncovers) {
  const std::function<void()> transitions[] = {
      [this] { overlay().TransitionInOut(0.8f, 0.5f, 1, white, /*disableInput=*/true, onCovered); },
      [this] { overlay().TransitionWipeInOut(0.8f, 0.5f, 1, white, 1, 1, /*disableInput=*/true, onCovered); },
      [this] {
        overlay().TransitionTextureInOut(0.8f, 0.5f, 1, white, engine::Vector3(1), engine::Vector3(2),
                                         /*disableInput=*/true, onCovered);
      }};
  for (const auto& begin : transitions) {
    covered = 0;
    begin();
    // The checks come at 0.7, 0.9, 2.2 and 2.5 seconds. The screen is covered at 0.8, and the
    // transition ends at 0.8 + 0.5 + 1 = 2.3.
    game.RunSeconds(0.7f);
    EXPECT_EQ(covered, 0);
    game.RunSeconds(0.2f);
    EXPECT_EQ(covered, 1);
    game.RunSeconds(1.3f);
    EXPECT_NE(VisibleParts(), "");
    game.RunSeconds(0.3f);
    EXPECT_EQ(VisibleParts(), "");
    EXPECT_EQ(covered, 1);
  }
}

TEST_F(TransitionOverlayTest, NewTransitionReplacesPreviousOne) {
  // With all durations at 0 the call does nothing, so even the callback is left out. The count of
  // 0 at the end of the test covers this call as well.
  overlay().TransitionInOut(0, 0, 0, white, /*disableInput=*/true, onCovered);
  EXPECT_EQ(VisibleParts(), "");
  overlay().TransitionTextureInOut(1, 1, 1, white, engine::Vector3(1), engine::Vector3(2), /*disableInput=*/true,
                                   onCovered);
  game.RunSeconds(0.5f);
  // Comes after 0.5 of the 1 second needed to cover the screen, so the canceled callback has not
  // run yet and must not run later.
  overlay().TransitionSquint();
  game.RunSeconds(3);
  EXPECT_EQ(VisibleParts(), "Top/TopBar ");
  EXPECT_EQ(overlay().Owner().Find("Top/TopBar")->LocalPosition().y, TransitionOverlay::TOP_BAR_ON);
  EXPECT_EQ(covered, 0);
  overlay().TransitionUnSquint();
  game.RunSeconds(1.1f);
  EXPECT_EQ(VisibleParts(), "");
}

TEST_F(TransitionOverlayTest, StaysCoveredUntilUncovered) {
  const auto alpha = [] { return overlay().Owner().Find("ForegroundFill")->Get<toolkit::Widget>()->Alpha(); };
  overlay().TransitionFadeIn(0);
  overlay().TransitionFadeOut(0.5f, white);
  game.RunSeconds(0.2f);
  overlay().TransitionFadeOut(0, white);  // ignored, because the first one is still running
  // After 0.2 of 0.5 seconds the fade is still under way. Had the second call taken effect, its
  // duration of 0 would have made the fill opaque.
  EXPECT_LT(alpha(), 0.9f);
  game.RunSeconds(1);
  EXPECT_EQ(alpha(), 1);
  overlay().TransitionSquintThenFadeIn(0.5f);
  game.RunSeconds(0.6f);
  // The fill left by the fade-out must be gone after 0.5 seconds, while the bars stay.
  EXPECT_EQ(VisibleParts(), "Top/TopBar ");
  overlay().TransitionWipeOut(0, white);
  game.RunSeconds(0.1f);
  EXPECT_EQ(VisibleParts(), "WipeFill ");
  overlay().TransitionWipeIn(0);
  // No time passes before this check, so a duration of 0 has to uncover the screen within the
  // call.
  EXPECT_EQ(VisibleParts(), "");
  overlay().TransitionCloudFadeThenSquint();
  game.RunSeconds(1.2f);
  EXPECT_EQ(VisibleParts(), "Top/TopBar ");
}

}  // namespace
