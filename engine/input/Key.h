#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// Keys, and the buttons of the mouse and a joystick.
enum class Key : std::uint8_t {
  None,
  A,
  B,
  C,
  D,
  E,
  F,
  G,
  H,
  I,
  J,
  K,
  L,
  M,
  N,
  O,
  P,
  Q,
  R,
  S,
  T,
  U,
  V,
  W,
  X,
  Y,
  Z,
  Digit0,
  Digit1,
  Digit2,
  Digit3,
  Digit4,
  Digit5,
  Digit6,
  Digit7,
  Digit8,
  Digit9,
  F1,
  F2,
  F3,
  F4,
  F5,
  F6,
  F7,
  F8,
  F9,
  F10,
  F11,
  F12,
  Up,
  Down,
  Left,
  Right,
  Return,
  Escape,
  Backspace,
  Tab,
  Space,
  Period,
  Insert,
  Delete,
  Home,
  End,
  PageUp,
  PageDown,
  LeftShift,
  RightShift,
  LeftCtrl,
  RightCtrl,
  LeftAlt,
  RightAlt,
  Mouse0,  // the left button, or the first finger
  Mouse1,  // the right button
  Mouse2,  // the middle button
  Joystick0,
  Joystick19 = Joystick0 + 19,
  Count,
};

// Finds a key by the name of its enumerator, or by its character if that is a digit or a period. Letter case and blanks
// do not matter. None if it is unknown.
Key FindKey(std::string_view name);

}  // namespace engine
