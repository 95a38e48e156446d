/*
 * Posts input events to a Gamepad component in a headless engine and checks what the pad reports
 * after the next frame. State is compared frame by frame, because a press counts as new for one
 * frame only.
 */
#include "client/ui/window/focus/Gamepad.h"

#include <gtest/gtest.h>

#include "engine/app/Driver.h"
#include "engine/input/Input.h"

namespace Hux {
namespace {

using Button = Gamepad::GAMEPAD_BUTTON;
using Kind = engine::input::Event::Kind;

struct GamepadTest : testing::Test {
  void Press(engine::Key key, bool isDown) {
    engine::input::Post({isDown ? Kind::KeyDown : Kind::KeyUp, static_cast<int>(key)});
    // The frame runs after the event is posted, so the pad has taken it in when Press returns.
    game.RunFrames(1);
  }

  // Must stay above `pad`: members are initialized in order, and the object needs a running
  // engine.
  engine::Headless game;
  Gamepad* pad = engine::SceneObject::Create("Pad")->Add<Gamepad>();
};

TEST_F(GamepadTest, KnowsAControllerByItsName) {
  int changes = 0;
  pad->OnControllerConnectionChanged += [&] { ++changes; };
  game.RunFrames(3);
  EXPECT_EQ(Gamepad::TheGamepadType(), Gamepad::GAMEPAD_TYPE::NONE);
  engine::input::SetJoystickNames({"Xbox 360 Controller", "basic"});
  game.RunFrames(1);
  // Two names set at once count as one change.
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(pad->GamepadType(), Gamepad::GAMEPAD_TYPE::EXTENDED_GAMEPAD);

  Press(engine::Key::Joystick0, /*isDown=*/true);
  EXPECT_TRUE(pad->ButtonDown(Button::BUTTON_A) && pad->ButtonPressed(Button::BUTTON_A));
  game.RunFrames(1);
  EXPECT_TRUE(pad->ButtonDown(Button::BUTTON_A) && !pad->ButtonPressed(Button::BUTTON_A));
  Press(engine::Key::Joystick0, /*isDown=*/false);
  EXPECT_TRUE(pad->ButtonReleased(Button::BUTTON_A));
  // The sign of axis 1 is flipped: -0.5 becomes y = 0.5.
  engine::input::Post({.kind = Kind::Axis, .which = 1, .amount = -0.5f});
  game.RunFrames(1);
  EXPECT_EQ(pad->LeftStick(), engine::Vector2(0, 0.5f));

  // Without controllers the stick reads zero, though no axis event reset it.
  engine::input::SetJoystickNames({});
  game.RunFrames(1);
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(pad->LeftStick(), engine::Vector2(0));
}

TEST_F(GamepadTest, KeysCanReplaceTheController) {
  pad->ToggleKeyboardGamepadType(true);
  Press(engine::Key::S, /*isDown=*/true);
  EXPECT_TRUE(pad->ButtonPressed(Button::BUTTON_A));
  Press(engine::Key::Left, /*isDown=*/true);
  EXPECT_EQ(pad->ButtonValue(Button::DPAD_X), -1);
  // Left is still held, so -1 and 1 cancel out, yet the button counts as down.
  Press(engine::Key::Right, /*isDown=*/true);
  EXPECT_EQ(pad->ButtonValue(Button::DPAD_X), 0);
  EXPECT_TRUE(pad->ButtonDown(Button::DPAD_X));
}

}  // namespace
}  // namespace Hux
