#include "engine/input/OnScreenKeyboard.h"

#include <utility>

#include "engine/input/Input.h"

namespace engine {
namespace {

std::weak_ptr<OnScreenKeyboard> current;

void RemoveLastLetter(std::string& text) {
  while (!text.empty() && (text.back() & 0xC0) == 0x80) text.pop_back();  // what follows a letter's first byte
  if (!text.empty()) text.pop_back();
}

}  // namespace

std::shared_ptr<OnScreenKeyboard> OnScreenKeyboard::Open(std::string text, Looks looks) {
  if (const auto before = current.lock(); before && before->IsActive()) before->status_ = Status::LostFocus;
  auto keyboard = std::make_shared<OnScreenKeyboard>();
  keyboard->text = std::move(text);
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
  if (input::WentDown(Key::Escape)) keyboard->Close();
}

void OnScreenKeyboard::Type(std::string_view typed) {
  const bool isNewLine = looks_.isMultiLine && (input::IsHeld(Key::LeftShift) || input::IsHeld(Key::RightShift));
  for (const char letter : typed) {
    if (letter == '\b') {
      RemoveLastLetter(text);
    } else if (letter != '\n' || isNewLine) {
      text += letter;
    } else {
      status_ = Status::Done;
      return;
    }
  }
}

}  // namespace engine
