#include "engine/input/OnScreenKeyboard.h"

#include <utility>

#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

using input::WasStruck;

std::weak_ptr<OnScreenKeyboard> current;

bool IsShiftHeld() { return input::IsHeld(Key::LeftShift) || input::IsHeld(Key::RightShift); }
bool IsCtrlHeld() { return input::IsHeld(Key::LeftCtrl) || input::IsHeld(Key::RightCtrl); }

}  // namespace

std::shared_ptr<OnScreenKeyboard> OnScreenKeyboard::Open(std::string text, Looks looks) {
  if (const auto before = current.lock(); before && before->IsActive()) before->status_ = Status::LostFocus;
  auto keyboard = std::make_shared<OnScreenKeyboard>();
  keyboard->SetText(std::move(text));
  keyboard->isMultiLine = looks.isMultiLine;
  keyboard->looks_ = std::move(looks);
  current = keyboard;
  return keyboard;
}

void OnScreenKeyboard::Close() {
  if (IsActive()) status_ = Status::Cancelled;
}

void OnScreenKeyboard::TakeTypedText() {
  const auto keyboard = current.lock();
  if (!keyboard || !keyboard->IsActive()) return;
  keyboard->Type(input::TypedText());
  if (IsCtrlHeld()) keyboard->TakeShortcuts();
  keyboard->MoveWithKeys();
  if (input::WentDown(Key::Escape)) keyboard->Close();
}

void OnScreenKeyboard::Type(std::string_view typed) {
  const bool isEnd = !isMultiLine || !IsShiftHeld();
  const std::size_t end = isEnd ? typed.find('\n') : std::string_view::npos;
  Enter(typed.substr(0, end));
  if (end != std::string_view::npos) status_ = Status::Done;
}

void OnScreenKeyboard::TakeShortcuts() {
  if (WasStruck(Key::A)) SelectAll();
  const bool isCut = WasStruck(Key::X);
  if ((isCut || WasStruck(Key::C)) && !Selected().empty() && !looks_.isSecret) {
    clipboard::SetText(Selected());
    if (isCut) Erase(0);
  }
  if (WasStruck(Key::V)) Enter(clipboard::Text());
}

void OnScreenKeyboard::MoveWithKeys() {
  const bool selects = IsShiftHeld();
  for (const Key key : {Key::Left, Key::Right}) {
    if (!WasStruck(key)) continue;
    const bool forwards = (key == Key::Right) != BeginsAtRight(Text());
    if (IsCtrlHeld()) {
      MoveCaretByWord(forwards, selects);
    } else {
      MoveCaret(forwards ? 1 : -1, selects);
    }
  }
  if (WasStruck(Key::Home)) PutCaret(0, selects);
  if (WasStruck(Key::End)) PutCaret(Text().size(), selects);
  if (WasStruck(Key::Delete)) Erase(1);
}

}  // namespace engine
