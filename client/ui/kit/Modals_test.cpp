/*
 * Opens the dialogs, answers them with simulated taps and keys, and checks which callbacks ran, in
 * what order and how often. Callbacks append to strings or count in locals of the test, so a
 * missing, doubled or misplaced call changes the result. The fixture's helpers settle the windows
 * before they look at the Modal layer. Tests that loop over cases share one fixture, so each case
 * must leave that layer empty for the next.
 */
#include "client/ui/kit/GenericInputModal.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/GenericStatDisplayModal.h"
#include "client/ui/kit/GenericTriButtonModal.h"
#include "client/ui/kit/InputPopup.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/kit/ReactModalLite.h"

namespace {

struct ModalTest : KitTest {
  // Needs an open modal, because the result of Peek is dereferenced; IsNoneOpen is the check for
  // an empty layer.
  engine::SceneObject& Top() {
    Settle();
    return *windows->Peek(Layer("Modal"))->screenObject;
  }
  bool IsNoneOpen() {
    Settle();
    return !windows->Peek(Layer("Modal"));
  }
  // Index 0 is the left button in the dialogs with two buttons, and 2 the third one in the dialog
  // with three.
  void TapButton(std::size_t index) { TapOn(*Hux::Util::FindAllComponents<CTAButton>(&Top())[index]); }
  // This overload hides the TapOn functions of KitTest within this class, so calls to those must
  // name the base class.
  void TapOn(const CTAButton& button) { KitTest::TapOn(button.Owner()); }
  // The offset lies outside the dialog's frame, so the tap lands on the background.
  void TapBeside() { KitTest::TapOn(Top(), {-660, -370}); }
};

TEST_F(ModalTest, QuestionReportsOnlyActualAnswers) {
  struct Case {
    const char* name;
    std::function<void(ModalTest&)> act;
    const char* answer;
  };
  // The expected text is the two flags as digits: the left button gives "10", a tap beside gives
  // "00". An empty text means that the callback never ran, as with the back key and CloseAll.
  // Cases without TapButton or TapBeside call Top first, so that the window has settled before it
  // is closed.
  const Case cases[] = {{"left button", [](ModalTest& it) { it.TapButton(0); }, "10"},
                        {"right button", [](ModalTest& it) { it.TapButton(1); }, "01"},
                        {"tap beside", [](ModalTest& it) { it.TapBeside(); }, "00"},
                        {"back key", [](ModalTest& it) { it.Top(), it.game.Tap(engine::Key::Escape); }, ""},
                        {"closed with answer", [](ModalTest& it) { it.Top(), GenericModal::Close(true); }, "10"},
                        {"all closed", [](ModalTest& it) { it.Top(), it.windows->CloseAll(Layer("Modal")); }, ""}};
  for (const auto& [name, act, expected] : cases) {
    // The callback refers to this iteration's string, so the modal must be gone before the
    // iteration ends.
    std::string answer;
    GenericModal::OpenWithTwoButtons(
        {.title = "Sell", .msg = "Are you sure?", .leftButtonText = "Yes", .rightButtonText = "No"},
        [&](bool left, bool right) { answer += std::to_string(left) + std::to_string(right); });
    act(*this);
    EXPECT_TRUE(IsNoneOpen()) << name;
    EXPECT_EQ(answer, expected) << name;
  }
}

TEST_F(ModalTest, TwoQuestionsAtOnceAreBothAsked) {
  std::string answers;
  // The callback captures the question by value, because the loop variable changes before either
  // question is answered.
  for (const char* question : {"A", "B"}) {
    GenericModal::Open({.title = question, .msg = "", .leftButtonText = "Yes"},
                       [&, question](bool) { answers += question; });
  }
  // B was opened last and lies on top, so it is answered first.
  TapButton(0);
  Settle();
  EXPECT_EQ(answers, "B");
  game.Tap(engine::Key::Escape);  // closes A without an answer; the answer to B must not count for it
  EXPECT_TRUE(IsNoneOpen());
  EXPECT_EQ(answers, "B");
}

TEST_F(ModalTest, ThreeButtonsShareWidthAndOutsideTapsCanBeIgnored) {
  std::string received;
  GenericTriButtonModal::Open({.title = "Leave",
                               .msg = "And then?",
                               .leftButtonText = "A",
                               .rightButtonText = "B",
                               .thirdButtonText = "C",
                               .onThirdTapped = [&] { received += "third "; },
                               .closeOnBGTap = false,
                               .onTeardownWindow = [&] { received += "end"; }});
  const auto buttons = Hux::Util::FindAllComponents<CTAButton>(&Top());
  ASSERT_EQ(buttons.size(), 3u);
  // All three buttons must have the same width.
  for (const CTAButton* button : buttons) EXPECT_EQ(button->Owner().Get<toolkit::Widget>()->Width(), 299);
  TapBeside();
  // With closeOnBGTap off, the tap beside must leave the dialog open and report nothing.
  EXPECT_FALSE(IsNoneOpen());
  TapButton(2);
  EXPECT_TRUE(IsNoneOpen());
  // The button's callback must run before the one for the teardown.
  EXPECT_EQ(received, "third end");
}

// Opens a second dialog of the same kind from the callback of the first, for each kind in the
// table. The closing of the first must neither remove the second nor answer it.
TEST_F(ModalTest, AnswerCanOpenNextQuestion) {
  // Reduces closeCB to a callback without arguments, so that this dialog fits the same table as
  // the others.
  const auto askName = [](const Hux::Action<>& onClosed) {
    GenericInputModalProperties props;
    props.closeCB = [onClosed](bool, const std::string&) { onClosed(); };
    ReactModal::Open<GenericInputModal>("", "", "UI/SharedComponents/UI01/GenericInputModal", props);
  };
  const struct {
    const char* name;
    std::function<void(const Hux::Action<>&)> open;
    bool isDismissed = false;  // closed by a tap beside the window
  } cases[] = {
      {"three buttons",
       [](const auto& cb) { GenericTriButtonModal::Open({.leftButtonText = "A", .onLeftTapped = cb}); }},
      {"number",
       [](const auto& cb) {
         GenericStatDisplayModal::Open({.cb = [cb](const engine::Value&) { cb(); }, .buttonText = "ID_UI_OK"});
       }},
      {"input", askName},
      {"text", [](const auto& cb) { InputPopup::Show("", "", [cb](const std::string&) { cb(); }); }},
      {"no text", [](const auto& cb) { InputPopup::Show("", "", {}, cb); }, true},
  };
  for (const auto& [name, open, isDismissed] : cases) {
    int answers = 0;
    Hux::WindowInfoPtr second;
    // The outer callback counts the first answer and opens the second dialog, whose own callback
    // only counts. So the count must be 1 after the first answer and 2 after the second.
    open([&] {
      ++answers;
      open([&] { ++answers; });
      // Taken inside the callback, before the first dialog has finished closing; the check below
      // compares it with the window that remains.
      second = windows->Peek(Layer("Modal"));
    });
    if (isDismissed) {
      TapBeside();
    } else {
      TapButton(0);
    }
    Settle();
    EXPECT_EQ(answers, 1) << name;
    EXPECT_EQ(windows->GetStack(Layer("Modal")).size(), 1u) << name;
    EXPECT_EQ(windows->Peek(Layer("Modal")), second) << name;
    if (isDismissed) {
      TapBeside();
    } else {
      TapButton(0);
    }
    EXPECT_TRUE(IsNoneOpen()) << name;
    EXPECT_EQ(answers, 2) << name;
  }
}

TEST_F(ModalTest, FrameFitsSizeOfView) {
  int cancelled = 0;
  std::string typed;
  // Opens the dialog and returns the top offset of its inner frame, which depends on the texts
  // above it: 24 without any, 46 with a subtitle only, 88 with title and subtitle. The callbacks
  // refer to the test's locals, not the helper's, and so stay valid after it returns.
  const auto open = [&](const char* title, const char* subtitle) {
    GenericInputModalProperties props;
    props.defaultText = "Nobody";
    props.closeCB = [&](bool isConfirmed, const std::string& text) { typed = isConfirmed ? text : "cancelled"; };
    ReactModal::Open<GenericInputModal>(title, subtitle, "UI/SharedComponents/UI01/GenericInputModal", props,
                                        [&] { ++cancelled; });
    const auto* frame = Top().Find("ModalContentFrame");
    EXPECT_EQ(frame->Get<toolkit::Widget>()->Width(), 640);
    return frame->Find("ModalFrame")->Get<toolkit::Widget>()->topAnchor.absolute;
  };
  EXPECT_EQ(open("", ""), 24);
  TapBeside();
  EXPECT_TRUE(IsNoneOpen());
  EXPECT_EQ(cancelled, 1);
  EXPECT_EQ(open("Name", "Please"), 88);
  TapButton(0);
  EXPECT_TRUE(IsNoneOpen());
  // The default text counts as the input when it is confirmed unchanged.
  EXPECT_EQ(typed, "Nobody");
  EXPECT_EQ(open("", "Please"), 46);
  TapButton(1);
  EXPECT_TRUE(IsNoneOpen());
  EXPECT_EQ(typed, "cancelled");
  // The second button reports through closeCB with false and leaves the other callback alone, so
  // the count is still 1 from the tap beside.
  EXPECT_EQ(cancelled, 1);
}

TEST_F(ModalTest, ReturnConfirmsTextAndOutsideTapCancels) {
  std::string received;
  const auto openPopup = [&] {
    InputPopup::Show(
        "Name", "Ann", [&](const std::string& name) { received += name; }, [&] { received += "-"; });
    Top();
  };
  openPopup();
  TapBeside();
  EXPECT_TRUE(IsNoneOpen());
  openPopup();
  Tap("Modal", "Body/InputField");
  game.Type("a");
  game.Tap(engine::Key::Return);
  EXPECT_TRUE(IsNoneOpen());
  // The first popup was cancelled and gives "-". In the second, "a" is typed after the preset
  // "Ann", and Return confirms "Anna".
  EXPECT_EQ(received, "-Anna");
}

TEST_F(ModalTest, StatModalHasButtonOnlyWithCallback) {
  std::string received;
  GenericStatDisplayModal::Open({.title = "Grain", .infoText = "For bread", .buttonText = "ID_UI_OK", .count = 3});
  // The button still exists in the template when no callback is given, but its object is inactive.
  EXPECT_FALSE(Hux::Util::FindComponentUnder<CTAButton>(&Top(), "CTAContainer")->Owner().IsActive());
  TapBeside();
  EXPECT_TRUE(IsNoneOpen());
  GenericStatDisplayModal::Open({.data = std::string("grain"),
                                 .cb = [&](const engine::Value& data) { received = data.As<std::string>(); },
                                 .buttonText = "ID_UI_OK"});
  TapOn(*Hux::Util::FindComponentUnder<CTAButton>(&Top(), "CTAContainer"));
  EXPECT_TRUE(IsNoneOpen());
  // The value passed as data comes back to the callback unchanged.
  EXPECT_EQ(received, "grain");
}

}  // namespace
