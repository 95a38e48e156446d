#pragma once

#include <array>
#include <cstddef>

#include "client/core/runtime/Action.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace Hux {

// The state of the first controller, or of the keys that replace it. Controllers are recognized by their names; if the
// first one is unknown, nothing is ever pressed.
class Gamepad : public engine::Component {
 public:
  enum class GAMEPAD_TYPE { NONE, GAMEPAD, EXTENDED_GAMEPAD, KEYBOARD };  // only an extended one has sticks
  enum class GAMEPAD_BUTTON {
    DPAD_X,
    DPAD_Y,
    BUTTON_A,
    BUTTON_B,
    BUTTON_X,
    BUTTON_Y,
    LEFT_SHOULDER,
    RIGHT_SHOULDER,
    LEFT_THUMBSTICK_X,
    LEFT_THUMBSTICK_Y,
    RIGHT_THUMBSTICK_X,
    RIGHT_THUMBSTICK_Y,
    LEFT_TRIGGER,
    RIGHT_TRIGGER,
    BUTTON_PAUSE,
  };

  static Gamepad* Instance();  // the latest instance, or null
  static GAMEPAD_TYPE TheGamepadType() { return Instance() ? Instance()->GamepadType() : GAMEPAD_TYPE::NONE; }

  GAMEPAD_TYPE GamepadType() const { return mGamepadType; }
  void ToggleKeyboardGamepadType(bool enable) { mGamepadType = enable ? GAMEPAD_TYPE::KEYBOARD : GAMEPAD_TYPE::NONE; }
  Action<> OnControllerConnectionChanged;  // called when a controller is connected or disconnected

  // Reads only the controller, not the keyboard that can replace it. `framesBack` is 0, 1 or 2.
  float GetGamepadButtonValue(GAMEPAD_BUTTON button, int framesBack) const;
  bool GetGamepadButtonDown(GAMEPAD_BUTTON button) const { return GetGamepadButtonValue(button, 0) != 0; }

  bool ButtonDown(GAMEPAD_BUTTON button) const;
  bool ButtonPressed(GAMEPAD_BUTTON button) const;   // whether it went down in this frame, after two frames up
  bool ButtonReleased(GAMEPAD_BUTTON button) const;  // whether it went up in this frame
  float ButtonValue(GAMEPAD_BUTTON button) const;    // up and right are positive
  engine::Vector2 LeftStick() const;
  engine::Vector2 RightStick() const;
  engine::Vector2 DPad() const;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  static constexpr int SNAPSHOT_BUFFER_SIZE = 3;
  using Snapshot = std::array<float, 15>;  // by GAMEPAD_BUTTON

  void DetermineGamepad();

  std::array<Snapshot, SNAPSHOT_BUFFER_SIZE> mHuxGamepadData{};
  int mCurrentSnapshotIndex = 0;
  GAMEPAD_TYPE mGamepadType = GAMEPAD_TYPE::NONE;
  std::size_t _readPadIdx = 0, _gamepadCount = 0;
};

}  // namespace Hux
