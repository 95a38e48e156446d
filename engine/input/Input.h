#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/input/Key.h"

// The player's input. It is constant within a frame. Positions are in pixels from the screen's bottom left corner. Main
// thread only.
namespace engine::input {

struct Touch {
  enum class Phase : std::uint8_t { Began, Moved, Stationary, Ended, Cancelled };
  int finger = 0;  // 0: the first finger, or the mouse's left button
  Phase phase = Phase::Began;
  Vector2 position{0};
  Vector2 delta{0};  // since the last frame
  bool IsOver() const { return phase >= Phase::Ended; }
};
// Includes the touches that ended in this frame. While Ctrl is held, a second finger mirrors the first about the middle
// of the screen, so that a mouse can pinch.
std::span<const Touch> Touches();

Vector2 PointerPosition();               // of the mouse, or the first finger
std::optional<Vector2> HoverPosition();  // of the mouse while nothing is touched; fingers do not hover

bool IsHeld(Key key);
bool WentDown(Key key);  // in this frame
bool WentUp(Key key);
bool WentDownOrRepeated(Key key);  // keys that type repeat while they are held
std::string_view TypedText();      // in this frame; a backspace deletes a character, a line feed begins a new line

// Finds a button by name: "Fire1", "Fire2", "joystick button 0" to "joystick button 19". Unknown ones are never held.
Key FindButton(std::string_view name);
// Names: "Mouse ScrollWheel" (0.1 per notch, positive away from the player), "X axis", "Y axis", "3rd axis" to "10th
// axis". Unknown axes are 0.
float Axis(std::string_view name);
const std::vector<std::string>& JoystickNames();

// ---- For sources of input, such as the window or a script
struct Event {
  enum class Kind : std::uint8_t {
    TouchDown,
    TouchMove,
    TouchUp,
    TouchCancel,  // in all touch events, `which` is the finger and `at` its position
    Hover,        // the mouse moves to `at` with no button held
    KeyDown,
    KeyUp,  // in both key events, `which` is a Key; a repeated KeyDown types again
    Text,   // types `text`
    Wheel,  // `amount` is in notches
    Axis,   // `which` is a joystick axis, `amount` its position from -1 to 1
  };
  Kind kind;
  int which = 0;
  Vector2 at{0};
  float amount = 0;
  std::string text = {};
};
void Post(Event event);  // takes effect in the next frame
void SetJoystickNames(std::vector<std::string> names);
void BeginFrame();
void Reset();  // releases everything and drops pending events

}  // namespace engine::input
