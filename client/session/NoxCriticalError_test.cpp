/*
 * Tests the message from request to answer: replacing, answering, dismissing with the back key,
 * and showing it during startup. The fixture waits for the open instance and finds its parts by
 * name, so the tests see what the player would. StartTest adds a startup that keeps running, which
 * makes the message appear without a window.
 */
#include "client/session/NoxCriticalError.h"

#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/startup/StartupSequencer.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "toolkit/core/Root.h"

namespace {

using WylApp::NoxCriticalError;

struct NoxCriticalErrorTest : KitTest {
  // The message is kept in statics, so one left open would carry over into the next test.
  ~NoxCriticalErrorTest() override { NoxCriticalError::Close(); }
  engine::SceneObject* Part(const char* name) {
    // The window opens over some frames, and Instance is null until its OnStart has run.
    EXPECT_TRUE(Until(NoxCriticalError::Instance));
    return Hux::Util::GetObjectExactMatch(&NoxCriticalError::Instance()->Owner(), name);
  }
  std::string TextOf(const char* part) { return Part(part)->GetInChildren<toolkit::Label>()->Text(); }
  void TapOnPart(const char* name) {
    Settle();
    TapOn(*Part(name));
  }
};

TEST_F(NoxCriticalErrorTest, LatestMessageReplacesOlderOnes) {
  NoxCriticalError::Close();
  NoxCriticalError::ShowError("no text that anybody wrote");
  // Asked for while the first message may still be opening. Either way there must be one window,
  // with the later text.
  NoxCriticalError::ShowError("^Water in the hold");
  EXPECT_EQ(TextOf("MessageText"), "Water in the hold");
  EXPECT_FALSE(Part("RightButton")->IsActive());
  NoxCriticalError::ShowQuitApp();
  EXPECT_TRUE(Part("RightButton")->IsActive());
  EXPECT_EQ(windows->GetStack(Layer("Critical")).size(), 1u);
  TapOnPart("RightButton");
  Settle();
  EXPECT_FALSE(NoxCriticalError::Instance());
  EXPECT_TRUE(windows->GetStack(Layer("Critical")).empty());
}

TEST_F(NoxCriticalErrorTest, AnswerThatOpensAnotherMessageLeavesItOpen) {
  int tries = 0;
  // A named std::function, because the callback calls it again. It is captured by reference and
  // has to outlive both taps.
  std::function<void()> openWindow = [&] {
    NoxCriticalError::ShowLoginRetry([&] {
      // The first tap makes `tries` 1 and shows the message again, so it stays open. The second
      // makes it 2 and shows nothing, so it closes.
      if (++tries < 2) openWindow();
    });
  };
  openWindow();
  TapOnPart("LeftButton");
  EXPECT_TRUE(NoxCriticalError::Instance());
  TapOnPart("LeftButton");
  EXPECT_EQ(tries, 2);
  EXPECT_FALSE(NoxCriticalError::Instance());
}

TEST_F(NoxCriticalErrorTest, BackKeyClosesOnlyMessagesThatNeedNoAnswer) {
  NoxCriticalError::ShowQuitApp();
  ASSERT_TRUE(Until(NoxCriticalError::Instance));
  Settle();
  EXPECT_TRUE(windows->CanPressBackButton());
  // Replaces the content of the same window, so the permission to go back must change with it.
  NoxCriticalError::ShowError();
  EXPECT_FALSE(windows->CanPressBackButton());
}

TEST_F(NoxCriticalErrorTest, MessageRemovesInputBlockers) {
  auto& blocker = Hux::BusyBlockerManager::Instance();
  blocker.AddBlocker(QueltBlockerFlag::BlockingCommunication());
  NoxCriticalError::ShowError();
  EXPECT_FALSE(blocker.HasAnyFlags());
}

// A startup that never ends.
struct StartTest : NoxCriticalErrorTest, WylCommon::ApparatusForTest {
  struct Endless : WylApp::IStartFrag {
    // Never done, so the sequence keeps running and Open chooses the stand-alone object.
    bool StartFrag_UpdateUntilDone(WylApp::StartupSequencer&, float) override { return false; }
  };
  StartTest() {
    // Makes this fixture the source of modules before the first tick, so that the sequencer can be
    // found through Apparatus_FindModule.
    SetLive(this);
    start.Cog_UpdateTickMain(cogs, 0);
  }
  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override {
    return id == WylApp::StartupSequencer::MOD_TAG() ? &start : nullptr;
  }

  WylCommon::CogManager cogs{*this};
  WylApp::StartupSequencer start{
      [](WylApp::StartupSequencer& it) { it.RegisterFragment(std::make_unique<Endless>()); }};
};

TEST_F(StartTest, MessageNeedsNoWindowsDuringStartup) {
  int tries = 0;
  NoxCriticalError::ShowLoginRetry([&] { ++tries; });
  engine::SceneObject* button = Part("LeftButton");
  // The button exists although the layer has no window, so the message must be the stand-alone
  // one.
  EXPECT_TRUE(windows->GetStack(Layer("Critical")).empty());
  game.RunFrames(3);
  EXPECT_TRUE(game.SavePicture("build/pictures/critical-start.png"));
  // The camera comes from the root above the button, since this message isn't part of the window
  // stack.
  game.Tap(engine::Vector2(button->GetInParents<toolkit::Root>()->camera->WorldToScreen(button->Position())));
  EXPECT_EQ(tries, 1);
  EXPECT_FALSE(NoxCriticalError::Instance());
}

}  // namespace
