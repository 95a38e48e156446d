#pragma once

#include <memory>
#include <string>

#include "engine/input/OnScreenKeyboard.h"

// The keyboard for messages and names, one for the whole game. Who opens it asks each frame how it stands:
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

  // In place of the one before. A TextInput can show what is written on it.
  static std::shared_ptr<engine::OnScreenKeyboard> Open(std::string text, Layout layout = Layout::Ascii);
  static void Hide();
  static std::string text();
  static void SetText(std::string text);
  static Status status();  // Cancelled before the first one

  // What it covers of the screen.
  static engine::Rect area() { return engine::OnScreenKeyboard::CoveredArea(); }
};
