/*
 * Reads the first controller in every update and answers questions about its buttons and sticks.
 * DetermineGamepad matches the controller's name to a layout, which says where each value comes
 * from. OnUpdate then stores the values in a ring of three snapshots, and the button methods
 * compare the newest with older ones to detect presses and releases. With the keyboard type, they
 * ask for the state of keys instead and ignore the snapshots.
 */
#include "client/ui/window/focus/Gamepad.h"

#include <algorithm>

#include "engine/core/NotifyAll.h"
#include "engine/core/Screen.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"

namespace Hux {

REGISTER_CLASS(Gamepad, engine::Component);

using engine::Key;
using engine::Vector2;

static engine::Ref<Gamepad> latestGamepad;

Gamepad* Gamepad::Instance() { return latestGamepad.Get(); }

// ---- Button layouts of known controllers

namespace {

// Where a value comes from: one button, two buttons for opposite directions, or an axis.
struct PadSource {
  // -1 means no button. A source with neither a button nor an axis is unknown, and OnUpdate skips
  // it.
  int button = -1, negativeButton = -1;
  std::string_view axis = {};
  bool isTrigger = false;  // the axis rests at -1
  float sign = 1;

  float Read() const {
    const auto isHeld = [](int number) {
      // Joystick keys are numbered in sequence, so button 3 is Joystick0 + 3. The check also makes
      // -1 count as not held.
      return number >= 0 && engine::input::IsHeld(static_cast<Key>(static_cast<int>(Key::Joystick0) + number));
    };
    if (axis.empty()) {
      // The negative button wins if both are held.
      if (isHeld(negativeButton)) return -1;
      return isHeld(button) ? 1 : 0;
    }
    const float value = engine::input::Axis(axis);
    // Maps -1..1 to 0..1: at rest -1 gives 0, 0.5 gives 0.75, and 1 stays 1.
    if (isTrigger) return value == 0 ? 0 : (value + 1) / 2;  // the axis reads 0 until it is first touched
    return value * sign;
  }
  bool IsKnown() const { return button >= 0 || !axis.empty(); }
};

constexpr PadSource Button(int button) { return {.button = button}; }
// The negative button comes first: Pair(7, 5) reads -1 while 7 is held and 1 while 5 is held.
constexpr PadSource Pair(int negativeButton, int positiveButton) {
  return {.button = positiveButton, .negativeButton = negativeButton};
}
constexpr PadSource Axis(std::string_view axis) { return {.axis = axis}; }
// Flips a vertical axis, so that up is positive as in the rest of the class.
constexpr PadSource Reverse(std::string_view axis) { return {.axis = axis, .sign = -1}; }
constexpr PadSource Trigger(std::string_view axis) { return {.axis = axis, .isTrigger = true}; }

using PadLayout = std::array<PadSource, 15>;  // by GAMEPAD_BUTTON
constexpr PadLayout kNullPad{};
// Entries must keep the order of GAMEPAD_BUTTON. This layout lists 14 of 15, so BUTTON_PAUSE has
// no source.
constexpr PadLayout kAndroidPad{Axis("5th axis"), Reverse("6th axis"), Button(0),        Button(1),
                                Button(2),        Button(3),           Button(4),        Button(5),
                                Axis("X axis"),   Reverse("Y axis"),   Axis("3rd axis"), Reverse("4th axis"),
                                Axis("7th axis"), Axis("8th axis")};
constexpr PadLayout k360Pad{Axis("7th axis"),    Reverse("8th axis"), Button(0),        Button(1),
                            Button(2),           Button(3),           Button(4),        Button(5),
                            Axis("X axis"),      Reverse("Y axis"),   Axis("4th axis"), Reverse("5th axis"),
                            Trigger("3rd axis"), Trigger("6th axis"), Button(7)};
constexpr PadLayout kExtendedPad{Pair(7, 5),       Pair(6, 4),          Button(14), Button(13),     Button(15),
                                 Button(12),       Button(8),           Button(9),  Axis("X axis"), Reverse("Y axis"),
                                 Axis("3rd axis"), Reverse("4th axis"), Button(10), Button(11),     Button(0)};
// The empty entries hold the places of the four stick axes, so that the triggers and pause keep
// their positions.
constexpr PadLayout kBasicPad{Axis("X axis"), Reverse("Y axis"), Button(14), Button(13), Button(15), Button(12),
                              Button(8),      Button(9),         {},         {},         {},         {},
                              Button(10),     Button(11),        Button(0)};

struct PadMapping {
  std::string_view identification;  // part of the controller's name
  const PadLayout& layout;
  Gamepad::GAMEPAD_TYPE type;
};
// The order matters, because the first entry whose text occurs in the name wins. The empty layout
// must stay first: _readPadIdx starts at 0, so nothing is read until a controller is recognized.
constexpr PadMapping kKnownPads[] = {
    {"null", kNullPad, Gamepad::GAMEPAD_TYPE::NONE},
    {"NVIDIA Corporation NVIDIA Controller v01", kAndroidPad, Gamepad::GAMEPAD_TYPE::EXTENDED_GAMEPAD},
    {"360", k360Pad, Gamepad::GAMEPAD_TYPE::EXTENDED_GAMEPAD},
    {"extended", kExtendedPad, Gamepad::GAMEPAD_TYPE::EXTENDED_GAMEPAD},
    {"basic", kBasicPad, Gamepad::GAMEPAD_TYPE::GAMEPAD},
    {"Broadcom Bluetooth HID", kAndroidPad, Gamepad::GAMEPAD_TYPE::EXTENDED_GAMEPAD},
};

// Keys by GAMEPAD_BUTTON. The directional pad uses the arrow keys instead.
constexpr std::array<Key, 15> kGamepadKeyboardMap{Key::None, Key::None, Key::S, Key::D,    Key::A,
                                                  Key::W,    Key::K,    Key::L, Key::None, Key::None,
                                                  Key::None, Key::None, Key::I, Key::O,    Key::P};

// The caller passes the question to ask, so one mapping serves held, pressed and released keys.
// For the directional pad, either key of an axis counts.
bool CheckKeyboard(Gamepad::GAMEPAD_BUTTON button, bool (*isInState)(Key)) {
  if (button == Gamepad::GAMEPAD_BUTTON::DPAD_X) return isInState(Key::Left) || isInState(Key::Right);
  if (button == Gamepad::GAMEPAD_BUTTON::DPAD_Y) return isInState(Key::Up) || isInState(Key::Down);
  const auto index = static_cast<std::size_t>(button);
  return index < kGamepadKeyboardMap.size() && isInState(kGamepadKeyboardMap[index]);
}

}  // namespace

// ---- Reading the controller

void Gamepad::OnCreate() {
  latestGamepad = this;
  DetermineGamepad();
  // Playing with a controller makes no touches, so the screen could otherwise go to sleep during
  // play.
  if (mGamepadType != GAMEPAD_TYPE::NONE) engine::screen::SetSleepTimeout(engine::screen::kNeverSleep);
}

void Gamepad::DetermineGamepad() {
  const auto& names = engine::input::JoystickNames();
  // Reset first, so that both early returns below leave the type at NONE. This also ends the
  // keyboard type.
  mGamepadType = GAMEPAD_TYPE::NONE;
  _gamepadCount = names.size();
  if (names.empty()) return;
  const auto knownPad = std::ranges::find_if(
      kKnownPads, [&](const PadMapping& pad) { return engine::ContainsText(names.front(), pad.identification); });
  if (knownPad == std::end(kKnownPads)) return;
  _readPadIdx = static_cast<std::size_t>(knownPad - std::begin(kKnownPads));
  mGamepadType = knownPad->type;
}

void Gamepad::OnUpdate() {
  if (engine::input::JoystickNames().size() != _gamepadCount) {
    // Runs before the notification, so that listeners already see the new type.
    DetermineGamepad();
    engine::NotifyAll("Gamepad.OnControllerConnectionChanged", OnControllerConnectionChanged);
  }
  // Moves on to the oldest snapshot and overwrites it: after index 2 comes (2 + 1) % 3 = 0.
  mCurrentSnapshotIndex = (mCurrentSnapshotIndex + 1) % SNAPSHOT_BUFFER_SIZE;
  Snapshot& snapshot = mHuxGamepadData[mCurrentSnapshotIndex];
  const PadLayout& layout = kKnownPads[_readPadIdx].layout;
  for (std::size_t button = 0; button < snapshot.size(); ++button) {
    if (layout[button].IsKnown()) snapshot[button] = layout[button].Read();
  }
}

// ---- Buttons and sticks

float Gamepad::GetGamepadButtonValue(GAMEPAD_BUTTON button, int framesBack) const {
  const auto index = static_cast<std::size_t>(button);
  if (mGamepadType == GAMEPAD_TYPE::NONE || index >= Snapshot().size()) return 0;
  if (framesBack < 0 || framesBack >= SNAPSHOT_BUFFER_SIZE) return 0;
  // Adding the size keeps the index from going negative: two frames back from 0 is (0 - 2 + 3) % 3
  // = 1.
  const int snapshotIndex = (mCurrentSnapshotIndex - framesBack + SNAPSHOT_BUFFER_SIZE) % SNAPSHOT_BUFFER_SIZE;
  return mHuxGamepadData[snapshotIndex][index];
}

bool Gamepad::ButtonDown(GAMEPAD_BUTTON button) const {
  if (mGamepadType == GAMEPAD_TYPE::KEYBOARD) return CheckKeyboard(button, engine::input::IsHeld);
  // Any value except 0 counts as down, so a directional pad at -1 does too.
  return GetGamepadButtonDown(button);
}

bool Gamepad::ButtonPressed(GAMEPAD_BUTTON button) const {
  if (mGamepadType == GAMEPAD_TYPE::KEYBOARD) return CheckKeyboard(button, engine::input::WentDown);
  // The values 0, 0, 1 are a press, but 1, 0, 1 are not, so a gap of one frame does not count as a
  // new press.
  return GetGamepadButtonValue(button, 2) == 0 && GetGamepadButtonValue(button, 1) == 0 && ButtonDown(button);
}

bool Gamepad::ButtonReleased(GAMEPAD_BUTTON button) const {
  if (mGamepadType == GAMEPAD_TYPE::KEYBOARD) return CheckKeyboard(button, engine::input::WentUp);
  // One earlier frame is enough here: 1 followed by 0 is a release at once.
  return GetGamepadButtonValue(button, 1) != 0 && !ButtonDown(button);
}

float Gamepad::ButtonValue(GAMEPAD_BUTTON button) const {
  if (mGamepadType != GAMEPAD_TYPE::KEYBOARD) return GetGamepadButtonValue(button, 0);
  // Opposite keys held together cancel out to 0, unlike a Pair of buttons.
  const auto directionOf = [](Key less, Key more) {
    return static_cast<float>(engine::input::IsHeld(more)) - static_cast<float>(engine::input::IsHeld(less));
  };
  if (button == GAMEPAD_BUTTON::DPAD_X) return directionOf(Key::Left, Key::Right);
  if (button == GAMEPAD_BUTTON::DPAD_Y) return directionOf(Key::Down, Key::Up);
  return ButtonDown(button) ? 1 : 0;
}

Vector2 Gamepad::LeftStick() const {
  // The keyboard type ends here too, since its map has no keys for the sticks.
  if (mGamepadType != GAMEPAD_TYPE::EXTENDED_GAMEPAD) return Vector2(0);
  return {ButtonValue(GAMEPAD_BUTTON::LEFT_THUMBSTICK_X), ButtonValue(GAMEPAD_BUTTON::LEFT_THUMBSTICK_Y)};
}

Vector2 Gamepad::RightStick() const {
  if (mGamepadType != GAMEPAD_TYPE::EXTENDED_GAMEPAD) return Vector2(0);
  return {ButtonValue(GAMEPAD_BUTTON::RIGHT_THUMBSTICK_X), ButtonValue(GAMEPAD_BUTTON::RIGHT_THUMBSTICK_Y)};
}

Vector2 Gamepad::DPad() const {
  // Arrow keys are reported by the button methods only, not by this vector.
  if (mGamepadType == GAMEPAD_TYPE::KEYBOARD) return Vector2(0);
  return {ButtonValue(GAMEPAD_BUTTON::DPAD_X), ButtonValue(GAMEPAD_BUTTON::DPAD_Y)};
}

}  // namespace Hux
