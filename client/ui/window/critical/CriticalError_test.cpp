/*
 * Opens errors in a running game, clicks their buttons by object name and collects the reported
 * indices. The answers are compared as a whole list, so a callback that is missing or called twice
 * fails the test as well.
 */
#include "client/ui/window/critical/CriticalError.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/WindowTest.h"
#include "toolkit/input/Listener.h"

namespace Hux {
namespace {

struct CriticalErrorTest : WindowTest {
  CriticalErrorTest() { Settle(); }

  void Press(const WindowInfoPtr& info, std::string_view button) {
    engine::SceneObject* object = Util::GetObjectExactMatch(info->screenObject, button);
    // A failed assertion leaves this helper but not the test that called it.
    ASSERT_TRUE(object && object->IsActiveInHierarchy());
    object->Send("OnClick");
  }
  Action<int> RecordAnswer() {
    return [this](int index) { answers.push_back(index); };
  }

  std::vector<int> answers;
};

TEST_F(CriticalErrorTest, ReportsThePressedButtonOnce) {
  const WindowInfoPtr info =
      CriticalError::Open("Oh", "The ship has sunk.", /*showCloseButton=*/false, {"OK", "Retry"}, RecordAnswer());
  ASSERT_TRUE(game.RunUntil([&] { return IsOpen(info); }));
  EXPECT_EQ(UIUtils::GetLabelContents(info->screenObject, "LabelTitle"), "Oh");
  EXPECT_EQ(UIUtils::GetLabelContents(info->screenObject, "LabelBody"), "The ship has sunk.");
  EXPECT_EQ(UIUtils::GetLabelContents(info->screenObject, "Button2"), "Retry");
  EXPECT_FALSE(Util::GetObjectExactMatch(info->screenObject, "Button3")->IsActive());
  EXPECT_FALSE(Util::GetObjectExactMatch(info->screenObject, "CloseButton")->IsActive());
  Press(info, "Button2");
  // The window is closing by now, so this press must not add a second answer.
  Press(info, "Button1");
  EXPECT_TRUE(game.RunUntil([&] { return !info->window; }));
  EXPECT_THAT(answers, testing::ElementsAre(1));
}

TEST_F(CriticalErrorTest, ShowsEveryErrorAndCallsBackEachCaller) {
  const WindowInfoPtr first =
      CriticalError::Open("Oh", "The ship has sunk.", /*showCloseButton=*/true, {"OK"}, RecordAnswer());
  // Same title but another body, while the first error is open, so it needs a window of its own.
  const WindowInfoPtr second =
      CriticalError::Open("Oh", "So has the harbor.", /*showCloseButton=*/true, {"OK"}, RecordAnswer());
  // An exact repeat shares the window of the second error, but its callback still counts.
  EXPECT_EQ(CriticalError::Open("Oh", "So has the harbor.", true, {"OK"}, RecordAnswer()), second);
  ASSERT_TRUE(game.RunUntil([&] { return IsOpen(second); }));
  // One press answers both callers of the shared window, which gives the two zeros below.
  Press(second, "Button1");
  ASSERT_TRUE(game.RunUntil([&] { return IsOpen(first); }));
  // Closes the first error without a press, so its caller gets -1.
  windows->CloseAll(Layer("Critical"));
  game.RunUntil([&] { return !first->window; });
  EXPECT_THAT(answers, testing::ElementsAre(0, 0, -1)) << "an error that closes without an answer must report -1";

  // Opened by name, without an InitInfo, so the default texts appear.
  const WindowInfoPtr bare = Open("Critical", "CriticalError");
  ASSERT_TRUE(game.RunUntil([&] { return IsOpen(bare); }));
  EXPECT_EQ(UIUtils::GetLabelContents(bare->screenObject, "LabelTitle"), "Missing");
}

}  // namespace
}  // namespace Hux
