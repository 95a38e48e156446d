#pragma once

#include <memory>
#include <string>

#include "engine/input/OnScreenKeyboard.h"

// The on-screen keyboard for messages and names. There is one for the whole game; open it and poll its status every
// frame:
//
//   ChatKeyboard::Open(draft);
//   ...
//   if (ChatKeyboard::status() == ChatKeyboard::Status::Done) Send(ChatKeyboard::text());
//
// It closes when the game is paused.
class ChatKeyboard {
 public:
  using Status = engine::OnScreenKeyboard::Status;
  using Layout = engine::OnScreenKeyboard::Layout;

  // Replaces the previous keyboard. A TextInput can show what is typed on it.
  static std::shared_ptr<engine::OnScreenKeyboard> Open(std::string text, Layout layout = Layout::Ascii);
  static void Hide();
  static std::string text();
  static void SetText(std::string text);
  static Status status();  // Cancelled if none was opened yet

  // The area of the screen that the keyboard covers.
  static engine::Rect area() { return engine::OnScreenKeyboard::CoveredArea(); }
};
