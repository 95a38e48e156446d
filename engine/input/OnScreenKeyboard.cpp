/*
 * Feeds the physical keyboard into the text of the keyboard that was opened last. Open makes a
 * keyboard current; HandleTypedText then hands it the typed text, the Ctrl shortcuts and the caret
 * keys, which act through the editing methods of TextEdit. This goes on until the status leaves
 * Visible.
 */
#include "engine/input/OnScreenKeyboard.h"

#include <utility>

#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

using input::WentDownOrRepeated;

// Weak, so it does not keep a keyboard alive: once its owners let go of it, input is ignored.
std::weak_ptr<OnScreenKeyboard> current;

bool IsShiftHeld() { return input::IsHeld(Key::LeftShift) || input::IsHeld(Key::RightShift); }
bool IsCtrlHeld() { return input::IsHeld(Key::LeftCtrl) || input::IsHeld(Key::RightCtrl); }

}  // namespace

std::shared_ptr<OnScreenKeyboard> OnScreenKeyboard::Open(std::string text, Options options) {
  // A keyboard that has already ended keeps its Done or Cancelled status.
  if (const auto before = current.lock(); before && before->IsActive()) before->status_ = Status::LostFocus;
  auto keyboard = std::make_shared<OnScreenKeyboard>();
  keyboard->SetText(std::move(text));
  keyboard->isMultiLine = options.isMultiLine;
  keyboard->options_ = std::move(options);
  current = keyboard;
  return keyboard;
}

void OnScreenKeyboard::Close() {
  if (IsActive()) status_ = Status::Cancelled;
}

void OnScreenKeyboard::HandleTypedText() {
  const auto keyboard = current.lock();
  if (!keyboard || !keyboard->IsActive()) return;
  keyboard->Type(input::TypedText());
  if (IsCtrlHeld()) keyboard->HandleShortcuts();
  keyboard->HandleCaretKeys();
  // If Type has just set Done, Close changes nothing, so Return wins over Escape within a frame.
  if (input::WentDown(Key::Escape)) keyboard->Close();
}

void OnScreenKeyboard::Type(std::string_view typed) {
  const bool isEnd = !isMultiLine || !IsShiftHeld();
  // Only the text before the first line break is entered: "ab\ncd" inserts "ab", finishes, and
  // drops "cd".
  const std::size_t end = isEnd ? typed.find('\n') : std::string_view::npos;
  Insert(typed.substr(0, end));
  if (end != std::string_view::npos) status_ = Status::Done;
}

void OnScreenKeyboard::HandleShortcuts() {
  if (WentDownOrRepeated(Key::A)) SelectAll();
  const bool isCut = WentDownOrRepeated(Key::X);
  if ((isCut || WentDownOrRepeated(Key::C)) && !Selected().empty() && !options_.isSecret) {
    clipboard::SetText(Selected());
    if (isCut) Erase(0);
  }
  if (WentDownOrRepeated(Key::V)) Insert(clipboard::Text());
}

void OnScreenKeyboard::HandleCaretKeys() {
  const bool selects = IsShiftHeld();
  for (const Key key : {Key::Left, Key::Right}) {
    if (!WentDownOrRepeated(key)) continue;
    // Right-to-left text swaps the keys: there, Left gives false != true, which is forwards.
    const bool forwards = (key == Key::Right) != IsRightToLeftText(Text());
    if (IsCtrlHeld()) {
      MoveCaretByWord(forwards, selects);
    } else {
      MoveCaret(forwards ? 1 : -1, selects);
    }
  }
  if (WentDownOrRepeated(Key::Home)) SetCaret(0, selects);
  if (WentDownOrRepeated(Key::End)) SetCaret(Text().size(), selects);
  if (WentDownOrRepeated(Key::Delete)) Erase(1);
}

}  // namespace engine
