/*
 * Drives the cog as the game does: the tests dispatch actions, let simulated time pass and check
 * which overlays and windows are there. The waits are chosen around the one second of each splash
 * screen, the length of the fades and the 0.4 seconds in which a screen dissolves. The last tests
 * cover neighboring parts: the screen between modes, the choice of tips and the connection code.
 */
#include "client/startup/ProgressCog.h"

#include <fmt/format.h>

#include <set>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/startup/AccountSelectBox.h"
#include "client/startup/LoadingBarScreen.h"
#include "client/startup/LoadingScreen.h"
#include "client/startup/StartupTest.h"

namespace WylApp {
namespace {

using Fade = ProgressFadeAction::Type;
using Hux::Util::FindComponent;

struct ProgressCogTest : StartupTest {
  ProgressCogTest() { engine::time::SetTargetFrameRate(20); }  // matches the frames of FixedStep
  ~ProgressCogTest() override { engine::time::SetTargetFrameRate(-1); }

  // Returns 0 both without a fade and with one that is fully clear; tests that care about the
  // difference check Shown("ScreenFade").
  static float Black() {
    engine::SceneObject* fade = Shown("ScreenFade");
    return fade ? FindComponent<toolkit::Widget>(fade, "Fill")->Alpha() : 0;
  }
  // Needs the logo screen to be shown.
  static float Bar() {
    return FindComponent<toolkit::ProgressBar>(Shown("SplashScreenLogo"), "accountSelectBox_pre")->Value();
  }
};

TEST_F(ProgressCogTest, TheSplashScreensFollowEachOther) {
  bool isOver = false;
  const Hux::Action<const ProgressShowSplashScreensDone&> done = [&](const auto&) { isOver = true; };
  ProgressCog::GetInstance()->onSplashscreensDone += done;
  Dispatch(ProgressShowSplashScreensAction());
  // Just short of the one second that the first screen stays.
  game.RunSeconds(0.9f);
  EXPECT_TRUE(Shown("SplashScreenA"));
  // Now at 1.6 seconds. The fade began at about 1, so the wide tolerance just asks for a screen
  // that is neither clear nor black.
  game.RunSeconds(0.7f);
  EXPECT_NEAR(Black(), 0.5f, 0.4f);  // the first one is fading to black
  // Now at 2.2 seconds: the fade ended at about 2, and ShowSecondSplash has swapped the screens.
  game.RunSeconds(0.6f);
  EXPECT_FALSE(Shown("SplashScreenA"));
  EXPECT_TRUE(Shown("SplashScreenB"));
  EXPECT_FALSE(isOver);
  // Now at 3.2 seconds: the second screen has had its second, and the fade from black is over too.
  game.RunSeconds(1);
  EXPECT_TRUE(isOver);
  EXPECT_FALSE(Shown("ScreenFade"));
  Dispatch(ProgressHideSplashScreensAction());
  game.RunSeconds(0.5f);
  EXPECT_FALSE(Shown("SplashScreenB"));
}

TEST_F(ProgressCogTest, LogoBarShowsTheStartupProgress) {
  Dispatch(ProgressShowSplashLogo());
  Dispatch(MarkDownloadProgressComplete{ProgressFlags::GooglePlayGames});
  Dispatch(MarkDownloadProgressComplete{ProgressFlags::ZentroLogin});  // the bar jumps to where this step began
  game.RunFrames(1);
  // The logo sets the target to 0.05 and GooglePlayGames raises it to 0.55. ZentroLogin moves the
  // bar there and the target to 0.60, and one frame adds 1% of the difference, 0.0005.
  EXPECT_NEAR(Bar(), 0.55f, 0.01f);
  Dispatch(MarkDownloadProgressComplete{ProgressFlags::PreloadPrefabs});
  game.RunFrames(1);
  // The bar has jumped to its target of 0.60, which this step does not raise, so the tolerance can
  // be tight.
  EXPECT_NEAR(Bar(), 0.6f, 0.001f);
  Dispatch(ProgressShowSplashLogo());
  game.RunFrames(1);
  // Showing the logo again starts the bar over from 0.
  EXPECT_LT(Bar(), 0.05f);
  Dispatch(ProgressHideSplashLogo());
  game.RunSeconds(0.5f);
  EXPECT_FALSE(Shown("SplashScreenLogo"));
}

TEST_F(ProgressCogTest, ABlackScreenStaysUntilTheNextFade) {
  int ended = 0;
  Dispatch(ProgressFadeAction{Fade::OutAndStick, [&] { ++ended; }});
  // Far longer than the fade, to show that the black stays and the callback is not repeated.
  game.RunSeconds(3);
  EXPECT_EQ(Black(), 1);
  EXPECT_EQ(ended, 1);
  Dispatch(ProgressFadeAction{Fade::In, [&] { ++ended; }});
  game.RunFrames(1);
  EXPECT_GT(Black(), 0.9f);
  game.RunSeconds(1.1f);
  EXPECT_FALSE(Shown("ScreenFade"));
  EXPECT_EQ(ended, 2);
}

TEST_F(ProgressCogTest, LoadingScreenOpensAndCloses) {
  Dispatch(ProgressShowLoadingBarScreen());
  // Arrives while the first window is still opening; the size of the stack below shows that no
  // second one was added.
  Dispatch(ProgressShowLoadingBarScreen());
  Dispatch(ProgressBarUpdateAction{0.25f});
  Settle();
  game.RunSeconds(1.5f);
  const Hux::WindowInfoPtr screen = windows->Peek(Layer("Popup"));
  ASSERT_TRUE(screen && IsOpen(screen));
  EXPECT_EQ(windows->GetStack(Layer("Popup")).size(), 1u);
  EXPECT_EQ(FindComponent<toolkit::ProgressBar>(screen->screenObject, "accountSelectBox_pre")->Value(), 0.25f);
  EXPECT_FALSE(windows->GetWindow(Layer("Background"), "BlackLoadingBackground"));

  // The screen is already open, so this goes through Reopen, which must hide the account box for a
  // new user.
  Dispatch(ProgressShowLoadingBarScreen{.isNewUser = true});
  game.RunSeconds(0.5f);
  EXPECT_FALSE(Hux::Util::GetObjectExactMatch(screen->screenObject, "accountSelectBox_pre")->IsActive());
  Dispatch(ProgressHideLoadingBarScreen{.fadeDuration = 0.4f});
  // Still within the fade of 0.4 seconds, so the window must be there; the next wait goes past its
  // end.
  game.RunSeconds(0.35f);
  EXPECT_TRUE(windows->Peek(Layer("Popup")));
  game.RunSeconds(0.5f);
  EXPECT_FALSE(windows->Peek(Layer("Popup")));
}

TEST_F(ProgressCogTest, LoadingScreenThatIsStillOpeningCloses) {
  Dispatch(ProgressShowLoadingBarScreen{.isNewUser = true});
  // There is no window to dissolve yet, so the cog has to close it through the window manager.
  Dispatch(ProgressHideLoadingBarScreen{.fadeDuration = 0.1f});
  Settle();
  game.RunSeconds(0.5f);
  EXPECT_FALSE(windows->Peek(Layer("Popup")));
  EXPECT_FALSE(windows->Peek(Layer("Background")));
}

TEST_F(ProgressCogTest, LoadingScreenThatIsStillOpeningOffersNoOtherAccountOnceTheGameBegins) {
  const auto offersOther = [&] {
    return windows->Peek(Layer("Popup"))->screenObject->Find("accountSelectBox_pre/Button")->IsActive();
  };
  Dispatch(ProgressShowLoadingBarScreen());
  // Cannot reach the window, which is still opening, so canSwitchAccounts has to carry the choice
  // to it.
  Dispatch(ProgressDisableRebootSelector());
  Settle();
  game.RunSeconds(1);
  EXPECT_FALSE(offersOther());
  Dispatch(ProgressShowLoadingBarScreen());  // the next startup
  game.RunSeconds(1);
  EXPECT_TRUE(offersOther());
}

TEST_F(ProgressCogTest, CoveredLoadingScreenDoesNotReappear) {
  AddWindow("Popup", "Mail");
  Dispatch(ProgressShowLoadingBarScreen());
  Settle();
  Dispatch(ProgressHideLoadingBarScreen{.fadeDuration = 1});
  // Covers the loading screen during its fade of one second. After 1.2 seconds Mail closes, and
  // the loading screen must not come back from beneath it.
  Open("Popup", "Mail");
  Settle();
  game.RunSeconds(1.2f);
  windows->CloseTop(Layer("Popup"));
  Settle();
  EXPECT_FALSE(windows->Peek(Layer("Popup")));
}

TEST_F(ProgressCogTest, TheScreenBetweenModesFadesInRealTime) {
  Hux::LoadingScreen& screen = *Hux::LoadingScreen::Instance();
  using State = Hux::LoadingScreen::State;
  windows->ShowLoadingScreen(/*show=*/true, "test");
  screen.FadeIn(0.3f);
  game.RunSeconds(0.2f);
  // If this restarted the fade, only 0.12 of 0.3 seconds would have passed at the next check. As
  // it is, 0.2 + 0.12 = 0.32 seconds complete it.
  screen.FadeIn(0.3f);  // has no effect during the fade
  EXPECT_EQ(screen.FadeState(), State::FadeIn);
  game.RunSeconds(0.12f);
  EXPECT_EQ(screen.FadeState(), State::FadeInComplete);
  screen.FadeOut(0.1f);
  game.RunSeconds(0.12f);
  EXPECT_EQ(screen.FadeState(), State::None);
}

TEST_F(ProgressCogTest, ChoosesAmongAllTipsButTheLast) {
  const auto tip = [](int number) { return fmt::format("ID_LOADINGSCREEN_{:02}", number); };
  std::set<std::string> expected, chosen;
  // The tips are numbered from 01 without gaps, so the first missing text ends the list.
  for (int i = 1; Hux::Localizer::HasString(tip(i)); ++i) expected.insert(tip(i));
  // Two digits make the order of the set match the numbers up to 99, so its last element is the
  // tip with the highest number.
  expected.erase(std::prev(expected.end()));
  // Enough draws for each expected tip to turn up; the comparison also fails if the last tip is
  // ever chosen.
  for (int i = 0; i < 1000; ++i) chosen.insert(LoadingBarScreen::ChooseTip());
  EXPECT_EQ(chosen, expected);
}

TEST(AccountSelectBox, ConnectionCodeEncodesDisconnectedSubsystems) {
  EXPECT_EQ(AccountSelectBox::ConnectionCode({true, false, true, true, false}), "E:48");
}

}  // namespace
}  // namespace WylApp
