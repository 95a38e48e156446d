/*
 * Tests the input by posting events and running frames by hand, since posted events show only
 * after BeginFrame. Touches are compared as text, one string per frame; keys, axes and the pointer
 * are queried directly. The later tests follow typed text through BeginFrame into the on-screen
 * keyboard, and the last one edits a TextEdit without any input events.
 */
#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include "engine/core/Screen.h"
#include "engine/input/OnScreenKeyboard.h"

namespace engine {
namespace {

using input::Event;
using input::Touch;
using Kind = Event::Kind;

struct InputTest : testing::Test {
  InputTest() {
    // The input state is static, so keys and touches left by an earlier test would leak into this
    // one.
    input::Reset();
    screen::SetSize(1000, 500);
  }

  // Runs a frame and describes its touches: "0 began 10,20 by 0,0", separated by semicolons.
  static std::string Frame() {
    // Indexed by the phase, so the order must match Touch::Phase.
    static constexpr const char* kPhases[] = {"began", "moved", "stationary", "ended", "cancelled"};
    input::BeginFrame();
    std::string touches;
    for (const Touch& touch : input::Touches()) {
      touches += fmt::format("{}{} {} {},{} by {},{}", touches.empty() ? "" : "; ", touch.finger,
                             kPhases[static_cast<int>(touch.phase)], touch.position.x, touch.position.y, touch.delta.x,
                             touch.delta.y);
    }
    return touches;
  }

  static void Press(Key key) { input::Post({Kind::KeyDown, static_cast<int>(key)}); }
  static void Release(Key key) { input::Post({Kind::KeyUp, static_cast<int>(key)}); }
};

TEST_F(InputTest, ReportsTouchesFrameByFrame) {
  input::Post({Kind::TouchDown, 0, {10, 20}});
  EXPECT_EQ(Frame(), "0 began 10,20 by 0,0");
  EXPECT_TRUE(input::WentDown(Key::Mouse0));
  // Both moves fit in one frame and add up: 3,0 and 2,6 make 5,6.
  input::Post({Kind::TouchMove, 0, {13, 20}});
  input::Post({Kind::TouchMove, 0, {15, 26}});
  input::Post({Kind::TouchDown, 1, {500, 1}});
  EXPECT_EQ(Frame(), "0 moved 15,26 by 5,6; 1 began 500,1 by 0,0");
  EXPECT_EQ(Frame(), "0 stationary 15,26 by 0,0; 1 stationary 500,1 by 0,0");
  // Lifting the finger elsewhere than its last position still counts as movement, hence "by 1,0"
  // along with "ended".
  input::Post({Kind::TouchUp, 0, {16, 26}});
  input::Post({Kind::TouchCancel, 1, {500, 1}});
  EXPECT_EQ(Frame(), "0 ended 16,26 by 1,0; 1 cancelled 500,1 by 0,0");
  EXPECT_TRUE(input::WentUp(Key::Mouse0));
  EXPECT_EQ(Frame(), "");
  EXPECT_EQ(input::PointerPosition(), Vector2(16, 26));
}

TEST_F(InputTest, QuickTapsAndKeysAreSpreadOverFrames) {
  // Everything is queued at once, yet the two taps take four frames. The move to 3,1 and the
  // release at 2,1 share a frame, so the delta is 2 - 1 = 1.
  for (int tap = 0; tap < 2; ++tap) {
    input::Post({Kind::TouchDown, 0, {1, 1}});
    input::Post({Kind::TouchMove, 0, {3, 1}});
    input::Post({Kind::TouchUp, 0, {2, 1}});
  }
  EXPECT_EQ(Frame(), "0 began 1,1 by 0,0");
  EXPECT_EQ(Frame(), "0 ended 2,1 by 1,0");
  EXPECT_EQ(Frame(), "0 began 1,1 by 0,0");
  EXPECT_EQ(Frame(), "0 ended 2,1 by 1,0");

  Press(Key::Escape);
  // Waits for the second frame, because the key already went down in the first.
  Release(Key::Escape);
  Frame();
  EXPECT_TRUE(input::WentDown(Key::Escape) && input::IsHeld(Key::Escape));
  Frame();
  EXPECT_TRUE(input::WentUp(Key::Escape) && !input::IsHeld(Key::Escape) && !input::WentDown(Key::Escape));
}

TEST_F(InputTest, CtrlMakesTheMousePinch) {
  input::Post({Kind::TouchDown, 0, {400, 200}});
  Frame();
  Press(Key::LeftCtrl);
  // The mirror image is at 1000 - 400, 500 - 200.
  EXPECT_EQ(Frame(), "0 stationary 400,200 by 0,0; 1 began 600,300 by 0,0");
  input::Post({Kind::TouchMove, 0, {300, 200}});
  EXPECT_EQ(Frame(), "0 moved 300,200 by -100,0; 1 moved 700,300 by 100,0");
  input::Post({Kind::TouchUp, 0, {300, 200}});
  // Both fingers end together, though only finger 0 got an event.
  EXPECT_EQ(Frame(), "0 ended 300,200 by 0,0; 1 ended 700,300 by 0,0");
  EXPECT_EQ(Frame(), "");
}

TEST_F(InputTest, FindsButtonsAxesAndKeysByName) {
  Press(input::FindButton("joystick button 19"));
  input::Post({.kind = Kind::Axis, .which = 2, .amount = 0.5f});
  input::Post({.kind = Kind::Wheel, .amount = -2});
  Frame();
  EXPECT_TRUE(input::IsHeld(Key::Joystick19));
  EXPECT_EQ(input::Axis("3rd axis"), 0.5f);
  EXPECT_FLOAT_EQ(input::Axis("Mouse ScrollWheel"), -0.2f);
  // 20 is one past the last button, the second name has no number and the third matches nothing,
  // so all of them give Key::None.
  for (const char* unknown : {"joystick button 20", "joystick button ", "fire"}) {
    EXPECT_FALSE(input::IsHeld(input::FindButton(unknown))) << unknown;
  }
  // 11 is above the ten axes, and " axis" has no number and falls back to 0, which is below the
  // first.
  for (const char* unknown : {"11th axis", " axis", "Horizontal", ""}) EXPECT_EQ(input::Axis(unknown), 0) << unknown;
  EXPECT_EQ(FindKey("left ctrl"), Key::LeftCtrl);
  EXPECT_EQ(FindKey("7"), Key::Digit7);
  EXPECT_EQ(FindKey("."), Key::Period);
  EXPECT_EQ(FindKey("Mouse2"), Key::Mouse2);
  EXPECT_EQ(FindKey("Left Crtl"), Key::None);
}

TEST_F(InputTest, KeyboardTypesIntoTheOnScreenKeyboard) {
  const auto keyboard = OnScreenKeyboard::Open("hé", {.isMultiLine = true});
  // The typed text becomes "ß!\b\n": the backspace deletes the exclamation mark, and Return with
  // Shift held adds a line.
  input::Post({.kind = Kind::Text, .text = "ß!"});
  Press(Key::Backspace);
  Press(Key::LeftShift);
  Press(Key::Return);
  Frame();
  EXPECT_EQ(keyboard->Text(), "héß\n");
  Release(Key::LeftShift);
  Release(Key::Return);
  Frame();
  // Without Shift, Return finishes the input instead of adding a line.
  Press(Key::Return);
  Frame();
  EXPECT_EQ(keyboard->Text(), "héß\n");
  EXPECT_EQ(keyboard->GetStatus(), OnScreenKeyboard::Status::Done);
}

TEST_F(InputTest, KeysMoveTheCaretSelectAndPaste) {
  const auto keyboard = OnScreenKeyboard::Open("two words", {});
  // Different keys can go down in the same frame, so a shortcut takes one frame and its release
  // the next. Each step thus begins with no key held.
  const auto typeKeys = [](std::initializer_list<Key> keys) {
    for (const Key key : keys) Press(key);
    Frame();
    for (const Key key : keys) Release(key);
    Frame();
  };
  // The steps build on each other: each starts with the text and caret that the last one left.
  // Shift and Home select "two x", which the accented letter then replaces; the cut "awords"
  // returns two steps later by pasting.
  const struct {
    std::initializer_list<Key> keys;
    const char* typed;
    const char* text;
  } steps[] = {
      {{Key::LeftCtrl, Key::Left}, "x", "two xwords"},
      {{Key::LeftShift, Key::Home}, "e\u0301", "e\u0301words"},
      {{Key::Left}, "a", "ae\u0301words"},  // the caret moves by whole graphemes, including their accents
      {{Key::Delete}, "", "awords"},
      {{Key::LeftCtrl, Key::A}, "", "awords"},
      {{Key::LeftCtrl, Key::X}, "<", "<"},
      {{Key::LeftCtrl, Key::V}, ">", "<awords>"},
      {{Key::Backspace}, "", "<awords"},
  };
  for (const auto& step : steps) {
    typeKeys(step.keys);
    input::Post({.kind = Kind::Text, .text = step.typed});
    Frame();
    EXPECT_EQ(keyboard->Text(), step.text);
  }
}

TEST_F(InputTest, ArrowKeysWorkInRightToLeftText) {
  // Each of the two letters takes two bytes in UTF-8. The caret starts at the end, at byte 4,
  // which is on the left in this script, so Right moves it back to 2.
  const auto keyboard = OnScreenKeyboard::Open("\u0627\u0628", {});
  Press(Key::Right);
  Frame();
  EXPECT_EQ(keyboard->Caret(), 2u);
}

TEST_F(InputTest, ValidatorChecksEachCharacter) {
  TextEdit edit;
  edit.characterLimit = 4;
  edit.validator = [](const std::string& before, char32_t character) {
    // 0 rejects a character. The first accepted one is made a capital: 'h' - 'a' + 'A' is 'H'.
    return character == '-' ? 0 : before.empty() ? character - 'a' + 'A' : character;
  };
  edit.Insert("-h-é-\n--");
  EXPECT_EQ(edit.Text(), "Hé");
  // Only "ll" fits. The limit counts characters, not bytes: "Héll" has four characters but five
  // bytes.
  edit.Insert("llo");
  EXPECT_EQ(edit.Text(), "Héll");
  edit.SelectAll();
  edit.Insert("-");
  EXPECT_EQ(edit.Text(), "Héll") << "rejected text must not replace the selection";
  // The selection is replaced this time, and the validator sees nothing before the letter, so it
  // becomes a capital.
  edit.Insert("o");
  EXPECT_EQ(edit.Text(), "O");
}

}  // namespace
}  // namespace engine
