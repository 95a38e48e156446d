/*
 * Raises and drops flags through the manager and checks what the blocker window makes of them: the
 * state of its two modes, whether touches are stopped, and when callbacks arrive. Callbacks append
 * words to a log, so one comparison checks both their number and their order. Time advances by
 * RunFrames alone, which makes delays and fades countable in frames. The last test needs no window
 * and checks how the flag list is parsed.
 */
#include "client/ui/window/blockers/BusyBlocker.h"

#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/WindowTest.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/core/Widget.h"

namespace Hux::UI {
namespace {

using DisplayState = BlockingMode::DisplayState;

// Frames last a tenth of a second.
struct BusyBlockerTest : WindowTest {
  // The members below are constructed before this body runs, so the window has been requested and
  // the fixed step exists when Settle is called.
  BusyBlockerTest() { Settle(); }
  // The configuration is static, so a delay set by one test would otherwise slow down the next.
  ~BusyBlockerTest() override { BusyBlockerManager::Config = {}; }

  static const BlockerFlag* Flag(std::string_view name) { return BusyBlockerFlagManager::Instance()->GetByName(name); }
  // The window has two modes, one under "BlockingStateRoot" and one under "NonBlockingStateRoot",
  // and each has its own display state.
  DisplayState StateOfMode(std::string_view root) const {
    return Util::FindComponentUnder<BlockingMode>(info->screenObject, root)->CurrentDisplayState();
  }
  // The modal layer serves as the probe for whether touches reach the screens.
  bool StopsTouches() const { return windows->InputBlocker()->IsBlockingLayer(Layer("Modal")); }
  Action<> Note(std::string what) {
    return [this, what] { log += what + " "; };
  }

  // A singleton, so tests drop the flags they raise before they end.
  BusyBlockerManager& blocker = BusyBlockerManager::Instance();
  WindowInfoPtr info = windows->GetWindow(Layer("BusyBlocker"), "BusyBlocker");
  std::string log;
  const engine::time::FixedStep step{0.1f};
};

TEST_F(BusyBlockerTest, BlocksTouchesAtOnceAndShowsTheReasonAfterItsDelay) {
  EXPECT_EQ(info->window->GetState(), Window::State::Closed);
  EXPECT_FALSE(info->screenObject->IsActive());
  EXPECT_FALSE(StopsTouches());

  const BlockerFlag* flag = Flag("ServerCommunication");
  // The delay lasts 5 frames: after 4 frames (0.4 s) the mode is still waiting, and after 14
  // frames (1.4 s) it is fully shown.
  BusyBlockerManager::Config.DisplayDelayPerBlockerFlag = {{flag, 0.5f}};
  blocker.AddBlocker(flag, Note("up"));
  // Raising the flag again has no effect on the set, so the single removal below is enough to drop
  // it.
  blocker.AddBlocker(flag);
  EXPECT_TRUE(IsOpen(info));
  EXPECT_TRUE(StopsTouches());
  game.RunFrames(4);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::DelayingIntro);
  game.RunFrames(10);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::Showing);
  EXPECT_EQ(log, "up ");
  EXPECT_EQ(UIUtils::GetLabelContents(info->screenObject, "ReasonLabel"), "ID_UI_BLOCKING_REASON_SERVERCOMMUNICATION");
  // This flag comes later in the list than the one shown, so OnBlockerOpened covers it and its
  // callback does not wait for its own turn.
  blocker.AddBlocker(Flag("NonBlockingCommunication"), Note("later"));
  EXPECT_EQ(log, "up later ") << "a less important flag must call back while another one is shown";
  blocker.RemoveBlocker(Flag("NonBlockingCommunication"));

  blocker.RemoveBlocker(flag, Note("down"));
  EXPECT_FALSE(StopsTouches()) << "a blocker that is fading out must let touches through";
  // The removal callback waits for the fade to end, unlike the touches, which pass at once.
  EXPECT_EQ(log, "up later ");
  game.RunFrames(6);
  EXPECT_EQ(log, "up later down ");
  EXPECT_EQ(info->window->GetState(), Window::State::Closed);
  EXPECT_FALSE(info->screenObject->IsActive());

  // The flag is no longer raised, so there is no closing to wait for and the callback runs inside
  // the call.
  blocker.RemoveBlocker(flag, Note("never up"));
  EXPECT_EQ(log, "up later down never up ");
}

TEST_F(BusyBlockerTest, ReasonsDroppedDuringTheirDelayAreNeverVisible) {
  const BlockerFlag* flag = Flag("ServerTransaction");
  BusyBlockerManager::Config.DisplayDelayPerBlockerFlag = {{flag, 3.0f}};
  blocker.AddBlocker(flag);
  // Only 0.3 s of the 3 s delay have passed. Nothing is visible yet, so there is nothing to fade
  // out, and the window closes within RemoveBlocker.
  game.RunFrames(3);
  blocker.RemoveBlocker(flag, Note("down"));
  EXPECT_EQ(log, "down ");
  EXPECT_EQ(info->window->GetState(), Window::State::Closed);
}

TEST_F(BusyBlockerTest, ReasonsCanBlockInvisiblyOrShowWithoutBlocking) {
  // An invisible reason has no intro to wait for: the callback arrives and touches stop without a
  // single frame.
  blocker.AddBlocker(Flag("Tutorial"), Note("up"));
  EXPECT_EQ(log, "up ");
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::Invisible);
  EXPECT_TRUE(StopsTouches());
  blocker.RemoveBlocker(Flag("Tutorial"));

  blocker.AddBlocker(Flag("NonBlockingCommunication"));
  game.RunFrames(6);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::Hidden);
  EXPECT_EQ(StateOfMode("NonBlockingStateRoot"), DisplayState::Showing);
  EXPECT_FALSE(StopsTouches());

  blocker.AddBlocker(Flag("FileLoad"));  // takes precedence over the other flag
  // Six frames are enough for one mode to fade out while the other fades in.
  game.RunFrames(6);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::Showing);
  EXPECT_EQ(StateOfMode("NonBlockingStateRoot"), DisplayState::Hidden);
  // Two flags are raised at this point, and one call has to drop both for the window to close.
  blocker.RemoveAllBlockers();
  game.RunFrames(6);
  EXPECT_FALSE(IsOpen(info));
}

TEST_F(BusyBlockerTest, ReversesTransitionsWhenFlagsChange) {
  const BlockerFlag* flag = Flag("FileLoad");
  blocker.AddBlocker(flag);
  // One frame starts the intro without finishing it, so the removal has to turn around a mode that
  // is half shown. No delay is configured here.
  game.RunFrames(1);
  blocker.RemoveBlocker(flag);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::AnimatingOut);
  blocker.AddBlocker(flag);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::AnimatingIn);
  game.RunFrames(6);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::Showing);

  // The callback may raise the next flag immediately.
  blocker.RemoveBlocker(flag, [&] { blocker.AddBlocker(Flag("NonBlockingCommunication")); });
  // The second flag is raised when the first mode has gone, so the two fades run one after the
  // other and need twice the usual six frames.
  game.RunFrames(12);
  EXPECT_EQ(StateOfMode("BlockingStateRoot"), DisplayState::Hidden);
  EXPECT_EQ(StateOfMode("NonBlockingStateRoot"), DisplayState::Showing);
  blocker.RemoveAllBlockers();
}

TEST_F(BusyBlockerTest, AWrappedCallbackDropsItsFlag) {
  const BlockerFlag* flag = Flag("FileLoad");
  auto* owner = engine::SceneObject::Create("Owner")->Add<toolkit::Widget>();
  const Action<int> count = [this](int by) { log += std::to_string(by); };
  // Wrap raises the flag immediately, before the returned callback is ever called. The second Wrap
  // finds it raised already.
  const auto first = BlockingUiAction::Wrap(owner, flag, count);
  const auto second = BlockingUiAction::Wrap(owner, flag, count);
  EXPECT_TRUE(blocker.HasFlag(flag));
  first(7);
  EXPECT_FALSE(blocker.HasFlag(flag)) << "one removal must drop a flag that was added twice";
  EXPECT_EQ(log, "7");
  engine::DestroyNow(owner);
  // Raised again so that the call below has something to drop. The flag must go even though the
  // owner, and with it the inner callback, is gone.
  blocker.AddBlocker(flag);
  second(8);
  EXPECT_FALSE(blocker.HasFlag(flag));
  EXPECT_EQ(log, "7") << "a wrapped callback must not outlive its owner";
}

TEST(BusyBlockerFlagManagerTest, ReadsFlagsInTheirOrder) {
  // Covers loose input: 0 and the text "false" both read as false, and the null entry becomes an
  // unnamed flag at index 1, which leaves "B" at index 2.
  BusyBlockerFlagManager::Initialize(R"([{"Name": "A", "Visual": 0}, null, {"Name": "B", "Blocking": "false"}])");
  const auto* flags = BusyBlockerFlagManager::Instance();
  ASSERT_EQ(flags->BlockerFlags().size(), 3);
  EXPECT_FALSE(flags->GetByName("A")->Visual);
  EXPECT_EQ(flags->GetByValue(1)->Name, "UNNAMED");
  EXPECT_EQ(static_cast<int>(*flags->GetByName("B")), 2);
  EXPECT_FALSE(flags->GetByName("B")->Blocking);
  // Names are compared with their case.
  EXPECT_EQ(flags->GetByName("b"), nullptr);
  EXPECT_EQ(flags->GetByValue(3), nullptr);
  // Text that is no list must leave an empty list behind, not the three flags from before.
  BusyBlockerFlagManager::Initialize("no list");
  EXPECT_TRUE(BusyBlockerFlagManager::Instance()->BlockerFlags().empty());
}

}  // namespace
}  // namespace Hux::UI
